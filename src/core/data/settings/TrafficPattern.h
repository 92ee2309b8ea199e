#pragma once
#include <vector>

#include "core/vocabulary/Driving.h"
#include "platform/data/Fields.h"

struct TrafficSlotData {
    LaneType laneType{};
    int slotIndex = 0;  // a label for designers
    FIELDS(laneType, slotIndex)
};

/// The way from one slot to the next.
struct SafeSlotData {
    LaneType safeLaneType{};  // more cars may stand here
    int slotBeginIndex = 0;
    int slotEndIndex = 0;
    bool longTransition = false;
    FIELDS(safeLaneType, slotBeginIndex, slotEndIndex, longTransition)
};

/// In which lanes the traffic drives, slot after slot, over and over.
struct TrafficPattern {
    LaneType playerStartLane{};
    std::vector<TrafficSlotData> laneTypes;
    std::vector<SafeSlotData> safeLaneTypes;
    FIELDS(playerStartLane, laneTypes, safeLaneTypes)
};
