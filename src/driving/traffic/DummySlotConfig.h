#pragma once
#include <optional>

#include "driving/traffic/TrafficSlot.h"

struct SafeSlotData;

namespace Mechanic::Traffic {

/// Where more cars may drive between a slot ahead and the next one: mostly in the lane that the pattern keeps
/// safe there, but also close before and behind the slot.
class DummySlotConfig {
public:
    struct Place {
        double distance = 0;  // metres with all laps
        LaneType lane{};
    };

    /// `spacing` is the distance to the next slot.
    DummySlotConfig(TrafficSlot& slot, float spacing, const SafeSlotData& step);

    /// Takes the next place; none when there is no more.
    std::optional<Place> AddNpc();
    int TotalCarCount() const { return safeLaneCars + sideCars; }
    TrafficSlot* GetSlot() const { return slot; }

private:
    Ref<TrafficSlot> slot;
    float spacing;
    LaneType safeLane;
    int safeLaneMaxNpc;
    float safeLaneOffset;  // from the slot
    float safeLaneInterval;
    float sideOffset;  // before the slot and behind it
    int safeLaneCars = 0;
    int sideCars = 0;
};

}  // namespace Mechanic::Traffic
