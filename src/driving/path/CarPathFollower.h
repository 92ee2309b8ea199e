#pragma once
#include "driving/path/PathFollower.h"

namespace Mechanic::Path {

/// Carries a car, as fast as its engine says and slower while it drifts.
class CarPathFollower : public PathFollower {
protected:
    explicit CarPathFollower(bool player);
    void StopCars() override;
    void ForceIdleSpeed() override;

    bool IsDriving() const;
    /// This frame's part of the road.
    void Drive();

    Inject<Car::ICarContext> carContext;
    Inject<GenericParameter<float>> speed;        // km/h
    Inject<GenericParameter<float>> targetSpeed;  // km/h
    Inject<GenericParameter<float>> driftAngle;   // degrees

private:
    void SetSpeed(float kmh);
    float _speedMultiplier = 1;  // for drifting
};

}  // namespace Mechanic::Path
