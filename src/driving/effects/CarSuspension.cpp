/*
 * Moves two objects: this one rolls with the drift angle and nods on a shift, while its parent
 * rocks with throttle, brake and upgrades. The two have separate tweens, so they add up without
 * disturbing each other. At each step of the parent, the wheels are turned the opposite way.
 * Pausing levels everything, and the handlers then ignore their events until the game resumes.
 */
#include "driving/effects/CarSuspension.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/hub/events/Driving.h"
#include "core/hub/events/Pause.h"
#include "core/hub/events/Upgrades.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "platform/data/Registry.h"
#include "platform/math/Angles.h"
#include "platform/math/Normalize.h"
#include "platform/motion/Sequence.h"
#include "platform/time/Clock.h"

namespace Hub = Managers::EventManager;

REGISTER(CarSuspension)

namespace {
// Degrees.
constexpr float steepestRoll = 10;
// Has the sign of the tilt for gathering speed, `-rock`, but is much smaller.
constexpr float nod = -0.85f;
constexpr float rock = 2.5f;
constexpr float brakeRock = 3;
constexpr float secondsBack = 3;
}  // namespace

void CarSuspension::OnEnabled() {
    CarEffect::OnEnabled();
    Listen(Hub::OnGearShiftUp, &CarSuspension::OnShiftUp);
    Listen(Hub::PauseGame, &CarSuspension::Pause);
    Listen(Hub::ResumeGame, &CarSuspension::Resume);
    Listen(Hub::RestartGame, &CarSuspension::ResetSuspensions);
    Listen(Hub::OnCarBrake, &CarSuspension::OnBrake);
    Listen(Hub::OnUpgraded, &CarSuspension::OnUpgraded);
}

void CarSuspension::Follow() {
    Listen(car->ThrottleInput->OnValueChanged, &CarSuspension::OnThrottle);
    Listen(car->DriftAngle->OnValueChanged, &CarSuspension::OnDriftAngle);
}

void CarSuspension::OnDriftAngle(float angle) {
    if (_paused) return;
    // The size is scaled without its sign, which `copysign` puts back: with a limit of 40, an
    // angle of -20 gives a roll of -5 degrees.
    const float roll = Normalize(std::abs(angle), 0, gameSettings->GetDriftAngleLimit(), 0, steepestRoll);
    // The nod reaches the body here, so it is applied as the drift angle changes.
    const glm::quat wanted = RotationFrom({_shiftUpNorm * nod, 0, std::copysign(roll, angle)});
    // At 60 frames a second this covers a fifth of the remaining way. The cap keeps a frame longer
    // than a twelfth of a second from overshooting.
    const float share = std::min(12 * Clock::Delta(), 1.0f);
    Place().SetLocalRotation(glm::slerp(Place().LocalRotation(), wanted, share));
}

void CarSuspension::OnShiftUp() {
    if (_paused) return;
    // A second shift during a nod starts over from level, instead of two tweens writing the same
    // value.
    _shiftUpTween.Kill();
    _shiftUpNorm = 0;
    _shiftUpTween =
        Sequence()
            .Append(Tween::Value(this, &CarSuspension::_shiftUpNorm, 1, 0.3f).Ease(Ease::InQuad))
            .Append(Tween::Value(this, &CarSuspension::_shiftUpNorm, 0, 0.25f).Ease(Ease::OutQuad));
}

void CarSuspension::OnThrottle(bool held) {
    // While the brake is held, its own tilt has priority over the throttle.
    if (_paused || _brake) return;
    if (held) {
        BumperAnimation(-rock, 0.66f);
    } else {
        // Letting go during a rock only brings the car back to level; from rest it tips the other
        // way first.
        BumperAnimation(_bumperAnimationRunning ? 0 : rock, 0.5f);
    }
}

void CarSuspension::OnBrake(bool brake) {
    if (_paused) return;
    _brake = brake;
    _bumperTween.Kill();
    _bumperAnimationRunning = true;
    // The tilt is held for as long as the brake is, and the release takes three seconds back to
    // level.
    _bumperTween = TurnBumper(brake ? brakeRock : 0, brake ? 0.75f : secondsBack);
    // Stays true after the tilt is reached if the brake is held, and becomes false once the car is
    // level again.
    _bumperTween.OnComplete(this, [this, brake] { _bumperAnimationRunning = brake; });
}

void CarSuspension::OnUpgraded() {
    // The nod for an upgrade would replace the tilt of throttle or brake, so it plays only when
    // neither is in use.
    if (_paused || _brake || car->ThrottleInput->Value()) return;
    _bumperTween.Kill();
    _bumperAnimationRunning = false;
    _bumperTween = Sequence().Append(TurnBumper(rock, 0.1f)).Append(TurnBumper(0, 0.4f));
}

void CarSuspension::BumperAnimation(float endXEuler, float seconds) {
    _bumperTween.Kill();
    // Covers the delay, the tilt and the way back: 0.15 + 0.66 + 3 = 3.81 seconds after the
    // throttle is pressed.
    _bumperAnimationRunning = true;
    _bumperTween = Sequence()
                       .Append(TurnBumper(endXEuler, seconds).Delay(0.15f))
                       .Append(TurnBumper(0, secondsBack))
                       .OnComplete(this, [this] { _bumperAnimationRunning = false; });
}

Tween CarSuspension::TurnBumper(float xEuler, float seconds) const {
    SceneObject* bumper = Object().Parent();
    return Tween::LocalRotation(bumper, RotationFrom({xEuler, 0, 0}), seconds)
        .Ease(Ease::OutSine)
        .OnUpdate(this, [this, bumper] {
            // If the parent tilts by -2.5 degrees, the wheels turn by +2.5, and the two cancel
            // out.
            if (wheels) wheels->transform.SetLocalRotation(glm::inverse(bumper->transform.LocalRotation()));
        });
}

void CarSuspension::ResetSuspensions() {
    // The tweens have to end first, or their next step would tilt the objects again.
    _bumperTween.Kill();
    _shiftUpTween.Kill();
    _shiftUpNorm = 0;
    _bumperAnimationRunning = false;
    for (const Ref<SceneObject> turned : {Object().Parent(), &Object(), wheels.Get()}) {
        // The quaternion for no rotation, with w first.
        if (turned) turned->transform.SetLocalRotation({1, 0, 0, 0});
    }
}

void CarSuspension::Pause() {
    _paused = true;
    ResetSuspensions();
}
