/*
 * Puts a path follower at a target's place, side and speed, and measures how far a car has closed
 * in on it. The follower must be initialized before a target is applied.
 */
#include "driving/target/TargetSlot.h"

#include <algorithm>

#include "platform/data/Registry.h"

namespace Mechanic::Target {

REGISTER(TargetSlot)

void TargetSlot::ApplyTargetProperties(const Path::TargetProperties& newTarget) {
    target = newTarget;
    UpdatePathProperties();
    pathFollower->SetOffsetRadius(target.GetXPosition());
    ApplyTargetSpeed();
}

float TargetSlot::GetProgress(double carDistance) const {
    const float distance = target.pathProperties.absolutePositionOffset;
    // No distance to cover counts as arrived, and is kept out of the division. A point placed 100
    // m ahead with 40 left gives 0.6.
    if (distance <= 0) return 1;
    const auto remaining = static_cast<float>(pathFollower->GetTotalDistanceTravelled() - carDistance);
    return std::clamp(1 - remaining / distance, 0.0f, 1.0f);
}

}  // namespace Mechanic::Target
