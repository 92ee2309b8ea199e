#pragma once
#include <vector>

#include "driving/traffic/TrafficSlot.h"

namespace Mechanic::Traffic {

/// Slots in the order of the road, the one nearest to the player's car first.
class NpcGroup {
public:
    std::vector<Ref<TrafficSlot>> AllSlots;

    TrafficSlot* FirstSlot() const;
    TrafficSlot* LeadSlot() const;
};

}  // namespace Mechanic::Traffic
