#pragma once
#include <cmath>

namespace Mechanic::Drift {

/// A swing of a car's body from one yaw to another, in degrees, over a part of its way to the target (from 0
/// to 1), or over the metres in which it slows down.
struct DriftProperties {
    enum class Curve { Smooth, LoopShort, LoopLong, Release };

    float startAngle = 0;
    float endAngle = 0;
    // Where it begins and ends.
    float movementLinearDpnMin = 0;
    float movementLinearDpnMax = 1;
    Curve curve = Curve::Smooth;
    float driftLinearDpnMin = 0;  // the place on the curve where it begins

    float GetEuler(float linearDpn) const;
    /// How far it has turned since it began.
    float GetDeltaAngle(float linearDpn) const {  // spare
        return std::abs(GetEuler(linearDpn) - startAngle);
    }
    /// Whether it is over.
    bool IsDeltaThresholdReached(float linearDpn) const { return linearDpn >= movementLinearDpnMax; }
};

}  // namespace Mechanic::Drift
