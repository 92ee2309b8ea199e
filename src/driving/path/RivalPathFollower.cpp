/*
 * Drives a car and then moves its two target points each frame, and puts the car on the road in
 * the late frame.
 */
#include "driving/path/RivalPathFollower.h"

#include "driving/ICarContext.h"
#include "platform/data/Registry.h"

namespace Mechanic::Path {

REGISTER(RivalPathFollower)

void RivalPathFollower::OnFrame() {
    if (!IsDriving()) return;
    Drive();
    carContext->TargetPathFollower->Tick();
    carContext->SpeedTargetPathFollower->Tick();
}

void RivalPathFollower::OnLateFrame() {
    if (IsDriving()) SplineManualUpdate();
}

}  // namespace Mechanic::Path
