#pragma once

namespace Mechanic::Drift {

/// A swing of a car's body from one yaw to another, in degrees, while something goes from 0 to 1: the car's
/// way to its target, or its loss of speed.
struct DriftProperties {
    enum class Curve { Smooth, LoopShort, LoopLong, Release };

    float startAngle = 0;
    float endAngle = 0;
    // The part of the way over which it goes.
    float movementLinearDpnMin = 0;
    float movementLinearDpnMax = 1;
    Curve curve = Curve::Smooth;
    float driftLinearDpnMin = 0;  // the place on the curve where it begins

    float GetEuler(float linearDpn) const;
};

}  // namespace Mechanic::Drift
