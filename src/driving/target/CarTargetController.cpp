/*
 * Keeps two points for a car to chase: one tied to the next traffic slot, one where a planned
 * speed is reached. Both are placed through TargetSlot, whose follower drives on when ticked, so
 * distances are taken anew from the total metres of point and car. CreateFirstSlotTarget sets up a
 * target and UpdateFrontGroup uses it up, so that one target moves the traffic on no more than
 * once.
 */
#include "driving/target/CarTargetController.h"

#include <utility>

#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Races.h"
#include "driving/DriftUtils.h"
#include "driving/ICarContext.h"
#include "driving/target/TargetSlot.h"
#include "driving/traffic/ICarTrafficView.h"
#include "driving/traffic/NpcGroup.h"
#include "platform/data/Registry.h"
#include "platform/random/Random.h"

namespace Mechanic::Target {

REGISTER(CarTargetController)

void CarTargetController::CreateFirstSlotTarget() {
    const Path::PathFollower& follower = *car->CarContext->PathFollower;
    Path::TargetProperties target{.speed = levelSettings->GetIdleSpeed()};
    if (const auto slot = car->CarTrafficView->GetFirstSlotPathProperties()) {
        target.pathProperties = *slot;
        target.xPosition = gameSettings->GetLanePosition(car->ProgressLane->Value());
        target.xPositionOffset = GetSideOffset();
    } else {
        target.pathProperties = follower.GetPathProperties();
        target.xPosition = follower.GetOffsetRadius();
        // With nobody ahead there is no car to pass, so reaching this target must not move the
        // front group.
        target.staticTarget = true;
    }
    targetSlot->ApplyTargetProperties(target);
    // Measured after the target is applied, since that moves the follower it reads.
    car->DeltaPosition->SetValue(GetTargetDistance());
}

float CarTargetController::GetTargetDistance(bool includeOffset) const {
    const Path::PathFollower& target = *targetSlot->pathFollower;
    const double place =
        includeOffset ? target.GetTotalDistanceTravelled() : target.GetTargetDistanceTravelled();
    // Doubles are subtracted before the cast, which keeps short gaps precise after many laps. Car
    // at 1200, slot at 1250, offset 2: 52 with the offset, 50 without.
    return static_cast<float>(place - car->CarContext->PathFollower->GetTotalDistanceTravelled());
}

bool CarTargetController::UpdateFrontGroup() {
    // The exchange marks the target as used, so a second call moves nothing until a new target is
    // applied.
    if (!std::exchange(targetSlot->target.staticTarget, true)) car->CarTrafficView->UpdateFrontGroup();
    return car->CarTrafficView->FrontGroup().FirstSlot();
}

float CarTargetController::GetSideOffset() {
    const bool toTheRight = car->DriftDirection->Value() == DriftDirection::Left2Right;
    if (raceActive->Value() && raceMode->Value() == RaceMode::Rivalry) {
        // Rivals keep to one side of the lane, and change it at every target.
        const DriftHorizontalPosition side = car->DriftHorizontalPosition;
        // The car gets the new side while the old one is used below, so a second call for the same
        // target would upset the alternation.
        car->DriftHorizontalPosition = Drift::DriftUtils::SwitchHorizontalPosition(side);
        const float offset =
            side == DriftHorizontalPosition::Out ? random->Range(-2.0f, -1.78f) : random->Range(1.3f, 1.5f);
        return toTheRight ? -offset : offset;
    }
    if (car->ProgressLane->Value() != LaneType::Lane2) return random->Range(-1.0f, 1.0f);
    // In the middle it stays on the side from which it comes.
    return toTheRight ? random->Range(-1.0f, -0.3f) : random->Range(0.3f, 1.0f);
}

void CarTargetController::ConfigureSpeedSlot(float metersToReachSpeed, float slotSpeed) {
    Path::TargetProperties target{.pathProperties = car->CarContext->PathFollower->GetPathProperties(),
                                  .speed = slotSpeed};
    target.pathProperties.absolutePositionOffset = metersToReachSpeed;
    speedTargetSlot->ApplyTargetProperties(target);
    _metersToSpeed = metersToReachSpeed;
}

void CarTargetController::OnShifting(bool shifting) {
    Path::PathFollower& point = *speedTargetSlot->pathFollower;
    const double metres =
        point.GetTotalDistanceTravelled() - car->CarContext->PathFollower->GetTotalDistanceTravelled();
    // With 80 m to go at the start of a shift and 55 at its end, the point moves 25 m on, so that
    // 80 remain again.
    if (shifting)
        _metersToSpeed = metres;
    else
        point.AddDeltaPosition(_metersToSpeed - metres);
}

}  // namespace Mechanic::Target
