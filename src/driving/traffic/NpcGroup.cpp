/*
 * Takes slots out of an ordered list, sorts it, and answers questions about the slots in it.
 * Taking a slot out does not return it to the pool: the caller has to do that or register it
 * again.
 */
#include "driving/traffic/NpcGroup.h"

#include <algorithm>

namespace Mechanic::Traffic {

TrafficSlot* NpcGroup::PopFirstSlot() {
    TrafficSlot* slot = FirstSlot();
    if (!AllSlots.empty()) AllSlots.erase(AllSlots.begin());
    return slot;
}

TrafficSlot* NpcGroup::PopLeadSlot() {
    TrafficSlot* slot = LeadSlot();
    if (!AllSlots.empty()) AllSlots.pop_back();
    return slot;
}

// Does nothing when the slot is not in the group, so UnregisterLeadSlot can try both groups of the
// rival.
void NpcGroup::RemoveSlot(TrafficSlot& slot) { std::erase(AllSlots, &slot); }

void NpcGroup::ReOrderAllNpc() {
    std::stable_sort(AllSlots.begin(), AllSlots.end(), [](const auto& a, const auto& b) {
        return a->GetTotalDistanceTravelled() < b->GetTotalDistanceTravelled();
    });
}

// Goes by list order, so the result is the nearest one only while the list is sorted.
TrafficSlot* NpcGroup::OvertakeSlot() const {
    for (TrafficSlot* slot : AllSlots) {
        if (!slot->overtake) return slot;
    }
    return nullptr;
}

int NpcGroup::NpcCount() const {
    return static_cast<int>(
        std::count_if(AllSlots.begin(), AllSlots.end(), [](const auto& slot) { return slot->IsNpcSlot(); }));
}

double NpcGroup::GetSecondSlotDistance() const {
    const TrafficSlot* second = SecondSlot();
    return second ? second->GetTotalDistanceTravelled() - FirstSlot()->GetTotalDistanceTravelled() : -1;
}

void NpcGroup::SetNpcGroupSpeed(float kmh) {
    for (TrafficSlot* slot : AllSlots) slot->SetSpeed(kmh);
}

// Adds `mod` once, so `value` must not exceed the current id plus `mod`. In a pattern of 8, id 0
// less 1 becomes 7.
void NpcGroup::DecreaseSlotId(int value, int mod) {
    _slotId -= value;
    if (_slotId < 0) _slotId += mod;
}

}  // namespace Mechanic::Traffic
