#pragma once
#include <vector>

#include "driving/traffic/TrafficSlot.h"

namespace Mechanic::Traffic {

/// Slots on one side of a car, the nearest first, the farthest in the lead. Cars between the slots are in the
/// order of the road.
class NpcGroup {
public:
    std::vector<Ref<TrafficSlot>> AllSlots;

    // None when the group is empty.
    TrafficSlot* FirstSlot() const { return AllSlots.empty() ? nullptr : AllSlots.front().Get(); }
    TrafficSlot* SecondSlot() const { return AllSlots.size() < 2 ? nullptr : AllSlots[1].Get(); }
    TrafficSlot* LeadSlot() const { return AllSlots.empty() ? nullptr : AllSlots.back().Get(); }
    TrafficSlot* PopFirstSlot();
    TrafficSlot* PopLeadSlot();
    void RegisterNewFirstSlot(TrafficSlot& slot) { AllSlots.insert(AllSlots.begin(), &slot); }
    void RegisterNewLeadSlot(TrafficSlot& slot) { AllSlots.push_back(&slot); }
    void RemoveSlot(TrafficSlot& slot);
    void ReOrderAllNpc();
    /// The first that the player's car has still to pass; only for cars between the slots.
    TrafficSlot* OvertakeSlot() const;
    /// How many slots carry a car.
    int NpcCount() const;
    /// Metres along the road from the first slot to the second; -1 without a second one.
    double GetSecondSlotDistance() const;  // spare
    /// Until they join the traffic ahead anew: then they drive as the level wants it.
    void SetNpcGroupSpeed(float kmh);  // spare

    // How many leads the group has had: tells which place of the pattern the next one takes.

    int GetSlotId() const { return _slotId; }
    void IncreaseSlotId(int value) { _slotId += value; }
    /// Below 0 it goes on from the end of a pattern of `mod` places.
    void DecreaseSlotId(int value, int mod);
    void Reset() { _slotId = 0; }

private:
    int _slotId = 0;
};

}  // namespace Mechanic::Traffic
