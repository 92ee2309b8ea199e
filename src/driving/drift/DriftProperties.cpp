/*
 * Turns progress or metres into a yaw by way of an easing curve that may be entered partway.
 */
#include "driving/drift/DriftProperties.h"

#include <cmath>

#include "core/util/Easings.h"
#include "platform/math/Normalize.h"

using Utilities::Easings;

namespace Mechanic::Drift {

namespace {
float Ease(DriftProperties::Curve curve, float x) {
    switch (curve) {
        case DriftProperties::Curve::Smooth:
            return Easings::EaseDriftSmooth(x);
        case DriftProperties::Curve::LoopShort:
            return Easings::EaseDriftLoop(false, x);
        case DriftProperties::Curve::LoopLong:
            return Easings::EaseDriftLoop(true, x);
        case DriftProperties::Curve::Release:
            return Easings::EaseReleaseCurve(x);
    }
    return x;
}
}  // namespace

float DriftProperties::GetEuler(float linearDpn) const {
    const float x = Normalize(linearDpn, movementLinearDpnMin, movementLinearDpnMax, driftLinearDpnMin, 1);
    // Rescales the part of the curve still ahead, so the swing starts exactly at startAngle.
    // Beginning at 0.5 on the curve and 0.25 of the way, progress 0.625 reads the curve at 0.75.
    const float share = Normalize(Ease(curve, x), Ease(curve, driftLinearDpnMin), 1, 0, 1);
    return std::lerp(startAngle, endAngle, share);
}

}  // namespace Mechanic::Drift
