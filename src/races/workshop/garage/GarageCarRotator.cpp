/*
 * Turns the garage car by itself until a finger drags on the touch zone, then follows the drag and
 * spins again after a pause. The zone stores just a flag, which the rotator reads in its frame
 * step beside the finger state of `InputManager`. Touching stops the spin, a release starts a
 * countdown, and the end of that countdown restarts the spin.
 */
#include <cmath>

#include "core/util/Singleton.h"
#include "platform/data/Registry.h"
#include "platform/math/Angles.h"
#include "platform/motion/Tween.h"
#include "platform/time/Clock.h"
#include "platform/ui/Pointer.h"
#include "races/rival/scene/InputManager.h"

namespace RaceMechanics::Scripts::Garage {

/// The part of the screen on which a finger turns the car.
class CarRotatorInputHandler final : public Extensions::Singleton<CarRotatorInputHandler>,
                                     public PressHandler {
public:
    bool PointerIn = false;

private:
    void OnPointerDown(const PointerEvent& /*event*/) override { PointerIn = true; }
    void OnPointerUp(const PointerEvent& /*event*/) override { PointerIn = false; }
};
REGISTER(CarRotatorInputHandler)

/// Turns the garage's car slowly, or as the finger says.
class GarageCarRotator final : public Component {
public:
    float inputRotateSpeed = -40;  // degrees for each unit of `InputVector`
    float idleRotateSpeed = 12;    // degrees a second
    float delayAfterNoInput = 2;   // seconds
    FIELDS(inputRotateSpeed, idleRotateSpeed, delayAfterNoInput)

private:
    void OnFrame() override;
    float Heading() const;

    float _yGoal = 0;       // degrees
    float _delayTimer = 0;  // until it turns by itself again
    bool _idleRotate = true;
    bool _startTimer = false;
};
REGISTER(GarageCarRotator)

float GarageCarRotator::Heading() const {
    const float angle = DegreesOf(Place().Rotation()).y;
    // Moves negative angles into 0 to 360, so -30 becomes 330.
    return angle < 0 ? angle + 360 : angle;
}

void GarageCarRotator::OnFrame() {
    const auto* finger = Managers::InputManager::Instance();
    const auto* area = CarRotatorInputHandler::Instance();
    const bool isOnCar = area && area->PointerIn;
    // `_startTimer` stays set after the countdown has run out, so further releases don't restart
    // it until a touch on the car clears it.
    if (finger && finger->TouchUp && !_startTimer) {
        _startTimer = true;
        _delayTimer = delayAfterNoInput;
    }
    if (finger && finger->Touching && isOnCar) {
        _idleRotate = _startTimer = false;
        _yGoal = Heading();
    }
    if (finger && isOnCar && std::hypot(finger->InputVector.x, finger->InputVector.y) >= 1e-5f) {
        // At a heading of 350, an x of 0.5 gives 350 - 20 = 330, which becomes -30 below.
        _yGoal = std::fmod(_yGoal + finger->InputVector.x * inputRotateSpeed, 360.0f);
        if (_yGoal > 180) _yGoal -= 360;
        // The previous turn has to end first, or two tweens would pull at the same rotation.
        Tween::KillAll(this);
        Tween::Rotation(this, RotationFrom({0, _yGoal, 0}), 0.2f).Ease(Ease::OutBack);
    }
    if (_startTimer && _delayTimer > 0) {
        _delayTimer -= Clock::Delta();
        if (_delayTimer <= 0) _idleRotate = true;
    }
    if (_idleRotate)
        Place().SetLocalRotation(Place().LocalRotation() *
                                 RotationFrom({0, Clock::Delta() * idleRotateSpeed, 0}));
}

}  // namespace RaceMechanics::Scripts::Garage
