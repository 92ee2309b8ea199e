/*
 * Computes drift angles and traffic gaps from distance and speed, and flips two-way choices,
 * without keeping any state.
 */
#include "driving/DriftUtils.h"

#include <algorithm>
#include <cmath>

#include "platform/math/Normalize.h"

namespace Mechanic::Drift {

DriftDirection DriftUtils::SwitchDirection(DriftDirection direction) {
    return direction == DriftDirection::Left2Right ? DriftDirection::Right2Left : DriftDirection::Left2Right;
}

DriftHorizontalPosition DriftUtils::SwitchHorizontalPosition(DriftHorizontalPosition position) {
    return position == DriftHorizontalPosition::In ? DriftHorizontalPosition::Out
                                                   : DriftHorizontalPosition::In;
}

float DriftUtils::GetReachableMaxDriftAngle(float distance, float targetSpeed) {
    const float d = std::clamp(distance, 10.0f, 50.0f);
    // At 10 m and 150 km/h both speed terms are 0, which leaves 0.07 - 3.29 + 40, about 36.8
    // degrees.
    return 0.00072455f * d * d - 0.329f * d + 40 + Normalize(targetSpeed, 150, 300, 0, 10) +
           Normalize(targetSpeed, 100, 150, 12, 0);
}

float DriftUtils::CalculateDistanceFromSpeed(float targetSpeed) {
    // A car needs 0.01175 d² + 1.29 d + 72 km/h for d metres.
    const float speed = std::clamp(targetSpeed, 100.0f, 300.0f);
    // The positive root of that equation. At 100 km/h it is about 18.6 m, and the margin below
    // adds 5; the clamp keeps the speed above 72, where the root would reach 0.
    const float metres = (std::sqrt(1.29f * 1.29f + 4 * 0.01175f * (speed - 72)) - 1.29f) / (2 * 0.01175f);
    return metres + Normalize(speed, 100, 300, 5, 20);
}

}  // namespace Mechanic::Drift
