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
    /// Goes where its target says, also after that was changed.
    void UpdatePathProperties() { pathFollower->ApplyPathProperties(target.pathProperties); }
    /// The same for its speed.
    void ApplyTargetSpeed() { pathFollower->SetIdleSpeed(target.speed); }
    /// How far a car has come toward it since it was placed, from 0 to 1.
    float GetProgress(double carDistance) const;

    Path::TargetProperties target;  // as it was placed last
};

}  // namespace Mechanic::Target
