/*
 * Picks the next lane from the car ahead, the present lane and the one before it. Turn stores the
 * result as ProgressLane, together with the direction and the number of lanes to cross, which the
 * drift and the sideways move read. UpdateProgressLane makes that lane the current one and turns
 * again, so the front group has to be up to date before it is called.
 */
#include "driving/drift/LaneManager.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <vector>

#include "core/data/settings/TrafficPattern.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "driving/DriftUtils.h"
#include "driving/ICarContext.h"
#include "driving/path/PathFollower.h"
#include "driving/traffic/ICarTrafficView.h"
#include "driving/traffic/ITrafficSettingsProvider.h"
#include "driving/traffic/NpcGroup.h"
#include "platform/data/Registry.h"
#include "platform/random/Random.h"

namespace Mechanic::Drift {

REGISTER(LaneManager)

void LaneManager::Initialize() {
    if (const TrafficPattern* pattern = trafficSettings->TrafficPattern)
        car->CurrentLane->SetValue(pattern->playerStartLane);
    // Equal lanes mean that the car came from nowhere, which lets GetProgressLane toss a coin in
    // the middle lane.
    _previousLane = car->CurrentLane->Value();
    Turn();
}

void LaneManager::UpdateProgressLane() {
    // Saved before the next line overwrites it.
    _previousLane = car->CurrentLane->Value();
    car->CurrentLane->SetValue(car->ProgressLane->Value());
    Turn();
}

void LaneManager::Turn() {
    const LaneType lane = car->CurrentLane->Value();
    const Traffic::TrafficSlot* ahead = car->CarTrafficView->FrontGroup().FirstSlot();
    const LaneType next =
        ahead ? GetProgressLane(ahead->GetLaneType(), lane, _previousLane) : LaneType::Lane1;
    const int lanes = static_cast<int>(next) - static_cast<int>(lane);
    car->ProgressLane->SetValue(next);
    // With no lane to cross the direction still flips, so the car swings back to the other side.
    car->DriftDirection->SetValue(lanes == 0  ? DriftUtils::SwitchDirection(car->DriftDirection->Value())
                                  : lanes > 0 ? DriftDirection::Left2Right
                                              : DriftDirection::Right2Left);
    car->DriftDirectionMagnitude->SetValue(std::abs(lanes));
}

// The sum at the end needs two different lanes of the road: lane 0 with 2 taken gives 1, the
// middle. The checks before it deal with a start beside the road and with equal lanes.
LaneType LaneManager::GetProgressLane(LaneType taken, LaneType lane, LaneType previous) {
    using enum LaneType;
    // From beside the road as far across as there is room.
    if (lane == OutOfLaneLeft || lane == OutOfLaneRight)
        return GetEmptyLane(lane, taken, lane == OutOfLaneRight);
    // Behind the other car: out of its lane, from the middle to where it came from.
    if (lane == taken) {
        if (lane != Lane2) return Lane2;
        return NpcPlayerSameLane(lane, previous == lane ? random->Range(0, 2) == 1 : previous < lane);
    }
    // Else to the third lane, where neither of them is. Their numbers are 0, 1 and 2.
    return static_cast<LaneType>(3 - static_cast<int>(lane) - static_cast<int>(taken));
}

// Without outOfLane the result stays on the road, so a step left from Lane1 remains Lane1. When
// forced, neither the lane nor outOfLane matters.
LaneType LaneManager::NpcPlayerSameLane(LaneType lane, bool left, bool outOfLane, bool forced) {
    using enum LaneType;
    if (forced) return left ? OutOfLaneLeft : OutOfLaneRight;
    const auto next = static_cast<LaneType>(static_cast<int>(lane) + (left ? -1 : 1));
    return outOfLane ? std::clamp(next, OutOfLaneLeft, OutOfLaneRight) : std::clamp(next, Lane1, Lane3);
}

LaneType LaneManager::GetEmptyLane(LaneType lane, LaneType taken, bool left, bool outOfLane, bool forced) {
    using enum LaneType;
    if (forced) return left ? OutOfLaneLeft : OutOfLaneRight;
    std::vector<LaneType> empty;  // the leftmost first
    for (const LaneType each : {OutOfLaneLeft, Lane1, Lane2, Lane3, OutOfLaneRight}) {
        const bool isBeside = each == OutOfLaneLeft || each == OutOfLaneRight;
        // The strict comparison leaves out the lane the car is in, as well as those on the other
        // side.
        if (each != taken && (left ? each < lane : each > lane) && (outOfLane || !isBeside))
            empty.push_back(each);
    }
    // Going left from Lane1 without outOfLane finds nothing, for example; the picks below need at
    // least one entry.
    if (empty.empty()) return Lane1;
    if (lane == OutOfLaneLeft) return empty.back();
    // From the right side the leftmost entry is the farthest: Lane1, or Lane2 if Lane1 is taken.
    return lane == OutOfLaneRight ? empty.front() : random->Pick(empty);
}

LaneType LaneManager::GetClosestLane() {
    using enum LaneType;
    const float place = car->CarContext->PathFollower->GetOffsetRadius();
    // Compares the distances to both sides; at equal distances the right one wins. The call also
    // sets the drift direction, so it is more than a query.
    const bool left = place - gameSettings->GetLanePosition(OutOfLaneLeft) <
                      gameSettings->GetLanePosition(OutOfLaneRight) - place;
    car->DriftDirection->SetValue(left ? DriftDirection::Right2Left : DriftDirection::Left2Right);
    return left ? OutOfLaneLeft : OutOfLaneRight;
}

}  // namespace Mechanic::Drift
