#pragma once
#include "core/vocabulary/Driving.h"
#include "driving/Forward.h"
#include "platform/motion/SplineFollower.h"
#include "platform/motion/Tween.h"

namespace Mechanic::Path {

/// Carries its object along the road, lap after lap, at a speed and beside the middle. It moves only when its
/// owner ticks it.
class PathFollower : public Component {
public:
    /// From km/h to m/s, as the road counts it.
    static constexpr float metersPerSecond = 0.277f;

    /// Takes the road as it is now, and the idle speed of the level. Place and laps stay.
    virtual void Initialize();
    /// One frame's step at its speed.
    void Tick();
    void AddDeltaPosition(double metres) { SetAbsolutePosition(GetAbsolutePosition() + metres); }
    /// Places its object now. While a new road comes, there is no place for it.
    void SplineManualUpdate() {
        if (_splineController->path) _splineController->Follow();
    }

    /// Metres from the start of the road. Beyond either end it counts the lap.
    void SetAbsolutePosition(double position);
    double GetAbsolutePosition() const { return _splineController->distance; }
    void ApplyPathProperties(const PathProperties& properties);
    /// Where it is, for others to be placed by.
    PathProperties GetPathProperties() const;
    int GetLoopId() const { return _loopId; }
    void SetLoopId(int loopId) { _loopId = loopId; }
    /// With all laps.
    double GetTotalDistanceTravelled() const;
    /// The same without the offset at which it was last placed.
    double GetTargetDistanceTravelled() const { return GetTotalDistanceTravelled() - _targetOffset; }

    /// Metres to the right of the middle of the road.
    void SetOffsetRadius(float radius) { _splineController->offset = radius; }
    float GetOffsetRadius() const { return _splineController->offset; }
    void SetLanePosition(LaneType lane);
    LaneType GetLaneType() const { return _laneType; }

    /// Its own speed, to which it returns after a stop.
    void SetIdleSpeed(float kmh);
    float GetSpeedKmh() const { return _idleSpeed; }
    float GetSpeedMetersPerSecond() const { return _speedMetersPerSecond; }

    /// Rolls out.
    virtual void StopCars();
    /// Back to its own speed at once.
    virtual void ForceIdleSpeed();
    void KillAllTweens() { _stopTween.Kill(); }

protected:
    void OnEnabled() override;
    void OnStarted() override;
    void OnDisabled() override { KillAllTweens(); }

    Inject<Interfaces::IPathSettingsProvider> pathSettings{this};
    Inject<Interfaces::ILevelSettingsProvider> levelSettings{this};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};

    bool _initialized = false;
    bool _paused = false;
    float _idleSpeed = 0;  // km/h
    float _speedMetersPerSecond = 0;
    Tween _stopTween;

private:
    void OnPause() { _paused = true; }
    void OnResume();

    Ref<SplineFollower> _splineController;  // on the same object
    int _loopId = 0;
    float _targetOffset = 0;
    LaneType _laneType{};
};

}  // namespace Mechanic::Path
