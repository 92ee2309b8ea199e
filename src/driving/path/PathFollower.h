#pragma once
#include "core/vocabulary/Driving.h"
#include "driving/Forward.h"
#include "platform/motion/Tween.h"
#include "platform/objects/Component.h"

class SplineFollower;

namespace Mechanic::Path {

/// Carries its object along the road, lap after lap, at a speed and beside the middle. It moves only when its
/// owner ticks it.
class PathFollower : public Component {
public:
    /// From km/h to m/s, as the road counts it.
    static constexpr float metersPerSecond = 0.277f;

    PathFollower();

    /// Takes the road as it is now, and the idle speed of the level. Place and laps stay.
    virtual void Initialize();
    /// One frame's step at its speed.
    void Tick();
    void AddDeltaPosition(double metres);
    /// Places its object now.
    void SplineManualUpdate();

    /// Metres from the start of the road. Beyond either end it counts a lap.
    void SetAbsolutePosition(double position);
    double GetAbsolutePosition() const;
    void ApplyPathProperties(const PathProperties& properties);
    int GetLoopId() const { return _loopId; }
    void SetLoopId(int loopId) { _loopId = loopId; }
    /// With all laps.
    double GetTotalDistanceTravelled() const;
    /// The same without the offset at which it was last placed.
    double GetTargetDistanceTravelled() const { return GetTotalDistanceTravelled() - _targetOffset; }

    /// Metres to the right of the middle of the road.
    virtual void SetOffsetRadius(float radius);
    float GetOffsetRadius() const;
    void SetLanePosition(LaneType lane);
    LaneType GetLaneType() const { return _laneType; }

    /// Its own speed, at which it goes on after a stop.
    void SetIdleSpeed(float kmh);
    float GetSpeedKmh() const { return _idleSpeed; }
    float GetSpeedMetersPerSecond() const { return _speedMetersPerSecond; }

    /// Rolls out.
    virtual void StopCars();
    /// Back to its own speed at once.
    virtual void ForceIdleSpeed();
    void KillAllTweens() { _stopTween.Kill(); }

protected:
    LaneType _laneType{};
    SplineFollower* _splineController = nullptr;  // on the same object
    bool _paused = false;
    float _speedMetersPerSecond = 0;
    bool _initialized = false;
    float _idleSpeed = 0;  // km/h
    int _loopId = 0;
    bool _stopCar = false;
    Tween _stopTween;
    float _targetOffset = 0;
};

}  // namespace Mechanic::Path
