#pragma once
#include "driving/CarPart.h"
#include "driving/drift/DriftProperties.h"

namespace Mechanic::Drift {

/// Turns the body of a car while it moves to the side. It goes from target to target with its nose in the
/// next bend: at each target the yaw has its largest value, on the side to which the car will turn back.
class DriftManager : public Car::CarPart {
public:
    Ref<Target::TargetSlot> speedTarget;
    FIELDS(speedTarget)

    /// Straight ahead, with the curves as the library has them now.
    void Initialize();
    /// The car has a new target.
    void TargetReached();
    /// The throttle was pressed or released, or, when not `fresh`, is still held at a new target. After a
    /// release the car is straight again over the metres in which it slows down: plan these first.
    void SetUserInputInfo(bool input, bool fresh);

private:
    void OnEnabled() override;
    void UpdateDrift();
    void SetDriftAngles(bool fresh, bool driftEntry);
    void SetAngle(float angle);

    DriftProperties _driftProperties;
    float _actualAngle = 0;        // the largest of this move
    bool _driftEntryAnim = false;  // it turns toward where it goes first
    double _releaseDistance = 0;   // at which the throttle was let go
};

}  // namespace Mechanic::Drift
