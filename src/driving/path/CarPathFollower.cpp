/*
 * Turns the speed parameters of the player's or the rival's car into movement along the path.
 * Drive advances the car by a smoothed multiple of its speed, while StopCars and ForceIdleSpeed
 * set the speed directly.
 */
#include "driving/path/CarPathFollower.h"

#include <algorithm>
#include <cmath>

#include "core/hub/events/GameFlow.h"
#include "core/parameters/GenericParameter.h"
#include "driving/ICarContext.h"
#include "driving/path/IPathSettingsProvider.h"
#include "platform/math/Normalize.h"
#include "platform/time/Clock.h"

namespace Mechanic::Path {

CarPathFollower::CarPathFollower(bool player)
    : carContext(this, player ? "Player" : "Rival"),
      speed(this, player ? "Speed" : "RivalSpeed"),
      targetSpeed(this, player ? "TargetSpeed" : "RivalTargetSpeed"),
      driftAngle(this, player ? "PlayerCurrentDriftAngle" : "RivalDriftAngle") {}

bool CarPathFollower::IsDriving() const {
    const bool hasRoad = pathSettings->GetActiveSpline();  // a race against a rival takes it away
    return Managers::EventManager::GameStarted && _initialized && !_paused && hasRoad;
}

void CarPathFollower::Drive() {
    const float slowest = Normalize(targetSpeed->Value(), 80, 200, 1, 0.55f);
    // Drifting slows the car, the more so the faster it should go: at a target speed of 140
    // slowest is 0.775, and a drift of 25 degrees gives 0.8875.
    const float goal = Normalize(std::abs(driftAngle->Value()), 0, 50, 1, slowest);
    // Capped at 1 so that a long frame lands on the goal instead of overshooting.
    _speedMultiplier += (goal - _speedMultiplier) * std::min(5 * Clock::Delta(), 1.0f);
    _speedMetersPerSecond = speed->Value() * metersPerSecond * _speedMultiplier;
    AddDeltaPosition(_speedMetersPerSecond * Clock::Delta());
}

void CarPathFollower::SetSpeed(float kmh) {
    speed->SetValue(kmh);
    _speedMetersPerSecond = kmh * metersPerSecond;
}

void CarPathFollower::StopCars() {
    KillAllTweens();
    _stopTween = Tween::Value(this, &CarPathFollower::SetSpeed, speed->Value(), 0, 2).Ease(Ease::OutCubic);
}

void CarPathFollower::ForceIdleSpeed() {
    // A stop still under way would overwrite the idle speed.
    KillAllTweens();
    SetSpeed(_idleSpeed);
}

}  // namespace Mechanic::Path
