/*
 * Turns a wheel about its x axis, frame by frame, once the race has started and while it is not
 * locked; RotateAnimation is a tween of one second that asks for neither.
 */
#include "races/rival/car/WheelRotatorMechanics.h"

#include <cmath>

#include "core/hub/RaceEventManager.h"
#include "platform/data/Registry.h"
#include "platform/math/Angles.h"
#include "platform/time/Clock.h"

namespace RaceMechanics::Scripts::Car {

REGISTER(WheelRotatorMechanics)

void WheelRotatorMechanics::OnEnabled() {
    Listen(Managers::EventManager::RaceStarted, [this] { _raceStarted = true; });
}

void WheelRotatorMechanics::OnFrame() {
    if (_locked || !_raceStarted) return;
    // The angle stays below 360 and so keeps its precision: 350 plus 1500 * 0.02 is 380, which
    // becomes 20.
    _xRot = std::fmod(_xRot + rotateSpeed * Clock::Delta(), 360.0f);
    const glm::quat turned = RotationFrom({_xRot, 0, zRot});
    frontWheel ? Place().SetRotation(turned) : Place().SetLocalRotation(turned);
}

void WheelRotatorMechanics::RotateAnimation() {
    // One degree short of a full turn; the end closes the gap by setting x back to 0.
    Tween::Turn(this, {1, 0, 0}, zRot == 0 ? 359 : -359, 1).OnComplete(this, [this] {
        Place().SetLocalRotation(RotationFrom({0, 0, zRot}));
    });
}

}  // namespace RaceMechanics::Scripts::Car
