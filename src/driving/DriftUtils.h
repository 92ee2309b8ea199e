#pragma once
#include "core/vocabulary/Driving.h"

namespace Mechanic::Drift {

/// Formulas that the cars and the traffic share.
class DriftUtils {
public:
    static DriftDirection SwitchDirection(DriftDirection direction);
    static DriftHorizontalPosition SwitchHorizontalPosition(DriftHorizontalPosition position);
    /// The largest yaw in degrees of a move over so many metres, at a speed in km/h that the car can reach.
    static float GetReachableMaxDriftAngle(float distance, float targetSpeed);
    /// Metres between two slots of the traffic, by the speed in km/h that the player's car can reach.
    static float CalculateDistanceFromSpeed(float targetSpeed);
};

}  // namespace Mechanic::Drift
