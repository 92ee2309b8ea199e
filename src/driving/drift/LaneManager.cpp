#include "driving/drift/LaneManager.h"

#include <cmath>
#include <cstdlib>

#include "core/data/settings/TrafficPattern.h"
#include "core/parameters/GenericParameter.h"
#include "driving/DriftUtils.h"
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
    _previousLane = car->CurrentLane->Value();
    Turn();
}

void LaneManager::UpdateProgressLane() {
    _previousLane = car->CurrentLane->Value();
    car->CurrentLane->SetValue(car->ProgressLane->Value());
    Turn();
}

void LaneManager::Turn() {
    const LaneType lane = car->CurrentLane->Value();
    const Traffic::TrafficSlot* ahead = car->CarTrafficView->FrontGroup().FirstSlot();
    const LaneType next = ahead ? GetProgressLane(ahead->GetLaneType(), lane, _previousLane) : lane;
    const int lanes = static_cast<int>(next) - static_cast<int>(lane);
    car->ProgressLane->SetValue(next);
    car->DriftDirection->SetValue(lanes == 0  ? DriftUtils::SwitchDirection(car->DriftDirection->Value())
                                  : lanes > 0 ? DriftDirection::Left2Right
                                              : DriftDirection::Right2Left);
    car->DriftDirectionMagnitude->SetValue(std::abs(lanes));
}

LaneType LaneManager::GetProgressLane(LaneType taken, LaneType lane, LaneType previous) {
    using enum LaneType;
    // From beside the road as far across as there is room.
    if (lane == OutOfLaneLeft) return taken == Lane3 ? Lane2 : Lane3;
    if (lane == OutOfLaneRight) return taken == Lane1 ? Lane2 : Lane1;
    // Behind the other car: out of its lane, from the middle to where it came from.
    if (lane == taken) {
        if (lane != Lane2) return Lane2;
        const bool left = previous == lane ? random->Range(0, 2) == 1 : previous < lane;
        return left ? Lane1 : Lane3;
    }
    // Else to the third lane, where neither of them is. Their numbers are 0, 1 and 2.
    return static_cast<LaneType>(3 - static_cast<int>(lane) - static_cast<int>(taken));
}

}  // namespace Mechanic::Drift
