#pragma once
#include <optional>

#include "driving/Forward.h"
#include "driving/path/PathProperties.h"

namespace Mechanic::Traffic {

/// The traffic as one car sees it, the player's ("Player") or the rival's ("Rival"): what is ahead of it and
/// what it has passed.
class ICarTrafficView {
public:
    virtual ~ICarTrafficView() = default;

    virtual NpcGroup& FrontGroup() = 0;
    virtual NpcGroup& BackGroup() = 0;
    /// The car has reached its target at the first slot ahead.
    virtual void UpdateFrontGroup() = 0;
    /// Where its next target lies, just ahead of the first slot; none without traffic.
    virtual std::optional<Path::PathProperties> GetFirstSlotPathProperties() = 0;

    /// Where the farthest slot of a side is, or the car when the side is empty: metres with all laps.
    virtual double GetLeadSlotDistance(WayType way) = 0;

    // Metres from the car to the slots of a side; 0 when it is empty.

    virtual double GetFirstTrafficSlotDistance(WayType way) = 0;  // spare
    virtual double GetPlayerToLeadSlotDistance(WayType way) = 0;

    virtual void RegisterNewSlot(TrafficSlot& slot, WayType way, bool first) = 0;
    virtual void Reset() = 0;
    /// The slot farthest behind goes to the far end ahead.
    virtual void ShiftTrafficSlots() = 0;
};

}  // namespace Mechanic::Traffic
