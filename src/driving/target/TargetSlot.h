#pragma once
#include "driving/path/PathFollower.h"
#include "driving/path/PathProperties.h"

namespace Mechanic::Target {

/// An invisible point on the road that a car chases.
class TargetSlot : public Component {
public:
    Ref<Path::PathFollower> pathFollower;
    FIELDS(pathFollower)

    void Initialize() { pathFollower->Initialize(); }
    void ApplyTargetProperties(const Path::TargetProperties& newTarget);
    /// How far a car has come toward it since it was placed, from 0 to 1.
    float GetProgress(double carDistance) const;

    Path::TargetProperties target;  // as it was placed last
};

}  // namespace Mechanic::Target
