/*
 * Moves an object along a road that it treats as a loop. Its place is a lap count plus the metres
 * within the lap, which the spline controller holds; a tick adds speed times frame time and then
 * places the object. Initialize fetches that controller, so it must run before the place is read
 * or set. Stops and resumes fade the speed with one shared tween, which is killed before another
 * takes over.
 */
#include "driving/path/PathFollower.h"

#include <cmath>

#include "core/hub/events/Driving.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Pause.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "driving/path/IPathSettingsProvider.h"
#include "driving/path/PathProperties.h"
#include "platform/data/Registry.h"
#include "platform/time/Clock.h"

namespace Hub = Managers::EventManager;

namespace Mechanic::Path {

REGISTER(PathFollower)

void PathFollower::OnEnabled() {
    Listen(Hub::StartGame, &PathFollower::Initialize);
    Listen(Hub::PauseGame, &PathFollower::OnPause);
    Listen(Hub::ResumeGame, &PathFollower::OnResume);
    Listen(Hub::StopAllCars, &PathFollower::StopCars);
}

void PathFollower::OnStarted() {
    // When the game is already running, StartGame has gone by, so it initializes here.
    if (Hub::GameStarted) Initialize();
}

void PathFollower::OnResume() {
    KillAllTweens();
    _paused = false;
    // After a stop it gathers its own speed again. Cars have that from their engine.
    const float own = _idleSpeed * metersPerSecond;
    if (_speedMetersPerSecond != own)
        _stopTween = Tween::Value(this, &PathFollower::_speedMetersPerSecond, own, 2);
}

void PathFollower::Initialize() {
    // A stop that is still fading would write over the speed set below.
    KillAllTweens();
    _splineController = GetComponent<SplineFollower>();
    _splineController->path = pathSettings->GetActiveSpline();
    _splineController->offsetAngle = gameSettings->GetSplineOffsetAngle();
    Place().NoteJump();
    SetIdleSpeed(levelSettings->GetIdleSpeed());
    _initialized = true;
}

void PathFollower::Tick() {
    if (!_initialized) return;
    AddDeltaPosition(_speedMetersPerSecond * Clock::Delta());
    SplineManualUpdate();
}

void PathFollower::SetAbsolutePosition(double position) {
    const double length = pathSettings->GetLength();
    const double laps = std::floor(position / length);
    // Floor also handles driving backwards: on a 1000 m road, -10 takes off one lap and leaves
    // 990, while 2500 adds two and leaves 500.
    _loopId += static_cast<int>(laps);
    _splineController->distance = position - laps * length;
}

void PathFollower::ApplyPathProperties(const PathProperties& properties) {
    if (!_initialized) return;
    // Set before the position, since SetAbsolutePosition adds to it the laps by which position
    // plus offset overshoots.
    _loopId = properties.loopId;
    _targetOffset = properties.absolutePositionOffset;
    SetAbsolutePosition(properties.GetAbsolutePosition());
    Place().NoteJump();
}

PathProperties PathFollower::GetPathProperties() const {
    return {.absolutePosition = GetAbsolutePosition(), .loopId = _loopId};
}

double PathFollower::GetTotalDistanceTravelled() const {
    return _loopId * pathSettings->GetLength() + GetAbsolutePosition();
}

void PathFollower::SetLanePosition(LaneType lane) {
    _laneType = lane;
    SetOffsetRadius(gameSettings->GetLanePosition(lane));
}

void PathFollower::SetIdleSpeed(float kmh) {
    _idleSpeed = kmh;
    _speedMetersPerSecond = kmh * metersPerSecond;
}

void PathFollower::StopCars() {
    KillAllTweens();
    // _idleSpeed is left as it is, so that OnResume knows what to return to.
    _stopTween = Tween::Value(this, &PathFollower::_speedMetersPerSecond, 0, 3).Ease(Ease::OutCubic);
}

void PathFollower::ForceIdleSpeed() {
    KillAllTweens();
    SetIdleSpeed(_idleSpeed);
}

}  // namespace Mechanic::Path
