/*
 * Moves slots between the groups ahead of and behind the player's car, and decides which of them
 * carry cars. When the car passes a slot, UpdateFrontGroup puts it behind, may bring the farthest
 * one from behind to the far end ahead, and then tells the listeners. Lanes come from the pattern
 * through a counter in each group, which has to step back whenever a lead is taken out. The
 * rival's view holds the same slots, so changes to the road are passed on to it. Tick separately
 * reports how near the next car is.
 */
#include "driving/traffic/TrafficSettings.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "core/data/settings/TrafficPattern.h"
#include "core/hub/events/Driving.h"
#include "core/parameters/GenericParameter.h"
#include "driving/ICarContext.h"
#include "driving/path/PathFollower.h"
#include "driving/traffic/ICarTrafficView.h"
#include "platform/random/Random.h"

namespace Hub = Managers::EventManager;

namespace Mechanic::Traffic {

NpcGroup& TrafficSettings::FrontGroup() { return carTrafficView->FrontGroup(); }
NpcGroup& TrafficSettings::BackGroup() { return carTrafficView->BackGroup(); }

bool TrafficSettings::IsRivalRace() const {
    return raceActive->Value() && raceMode->Value() == RaceMode::Rivalry;
}

double TrafficSettings::PlayerDistance() const {
    return carContext->PathFollower->GetTotalDistanceTravelled();
}

// Throws for an empty pattern before its length could become a divisor in RegisterNewSlot.
int TrafficSettings::PatternLength() const {
    if (!TrafficPattern || TrafficPattern->laneTypes.empty())
        throw std::runtime_error("The traffic has no pattern of lanes");
    return static_cast<int>(TrafficPattern->laneTypes.size());
}

double TrafficSettings::GetLeadSlotDistance(WayType way) { return carTrafficView->GetLeadSlotDistance(way); }

double TrafficSettings::GetPlayerToLeadSlotDistance(WayType way) {
    return carTrafficView->GetPlayerToLeadSlotDistance(way);
}

// With a view of 400 m and a spacing of 60 m, the lead must be at least 430 m ahead.
bool TrafficSettings::IsCovered() {
    return GetPlayerToLeadSlotDistance(WayType::Front) >= FieldOfView + DistanceBetweenSlots / 2;
}

void TrafficSettings::RegisterNewSlot(TrafficSlot& slot, WayType way, bool first, bool initial) {
    NpcGroup& group = way == WayType::Front ? FrontGroup() : BackGroup();
    // A slot that has just been passed comes in as `first`: it keeps its lane and does not count.
    // For the others, in a pattern of 8, ids 0, 1 and 2 give places 0, 1 and 2 ahead, but 7, 6 and
    // 5 behind.
    if (!first) {
        // The pattern runs forward ahead of the player's car and backward behind it.
        const int length = PatternLength();
        const int index = group.GetSlotId() % length;
        slot.slotIndex = way == WayType::Front ? index : length - 1 - index;
        slot.SetLaneType(TrafficPattern->laneTypes[slot.slotIndex].laneType);
        group.IncreaseSlotId(1);
    }
    carTrafficView->RegisterNewSlot(slot, way, first);
    if (initial) rivalView->RegisterNewSlot(slot, way, first);
}

TrafficSlot* TrafficSettings::UnregisterLeadSlot() {
    TrafficSlot* lead = FrontGroup().PopLeadSlot();
    if (!lead) return nullptr;
    FrontGroup().DecreaseSlotId(1, PatternLength());  // the next one takes its lane
    // A slot ahead of the player may be on either side of the rival, so both groups are tried. The
    // caller now has to return the slot to the pool.
    rivalView->FrontGroup().RemoveSlot(*lead);
    rivalView->BackGroup().RemoveSlot(*lead);
    return lead;
}

void TrafficSettings::UpdateFrontGroup() {
    TrafficSlot* passed = FrontGroup().PopFirstSlot();
    if (!passed) return;
    // Slots for faster cars stand farther apart: then fewer reach as far.
    TrafficSlot* recycled = IsCovered() ? nullptr : BackGroup().PopLeadSlot();
    RegisterNewSlot(*passed, WayType::Back, true, false);
    if (recycled) {
        BackGroup().DecreaseSlotId(1, PatternLength());
        // Placed before it is registered, because its distance is measured from the lead that it
        // is about to follow.
        recycled->Initialize(WayType::Front, false);
        RegisterNewSlot(*recycled, WayType::Front, false, false);
        KeepDensity(*recycled);
        rivalView->ShiftTrafficSlots();
    }
    // `recycled` is null when the road was covered or nothing was left behind. In the second case
    // TrafficController::CoverRoad adds new slots on this event.
    Hub::OnFrontStackUpdated(recycled, passed);
    TellOvertake(*passed);
}

void TrafficSettings::ConfigureBackGroup() {
    // Each slot is placed from the one before it, the first at half the distance: for 60 m they
    // end up 30, 90 and 150 m behind.
    double from = PlayerDistance();
    for (TrafficSlot* slot : BackGroup().AllSlots) {
        slot->ConfigureDistance(from, WayType::Back, slot == BackGroup().FirstSlot());
        from = slot->GetTotalDistanceTravelled();
    }
}

void TrafficSettings::UpdateDummyGroup(TrafficSlot& passed) { TellOvertake(passed); }

void TrafficSettings::TellOvertake(TrafficSlot& passed) {
    if (passed.IsNpcSlot() && passed.GetTotalDistanceTravelled() < PlayerDistance()) Hub::OnOvertake(&passed);
}

// Changes one car at most, and the count is taken before that. A lead that already fits the need
// stays as it is.
void TrafficSettings::KeepDensity(TrafficSlot& lead) {
    const int count = FrontGroup().NpcCount();
    if (count < TrafficDensity) lead.SpawnNpcAtSlot(true);
    if (count > TrafficDensity) lead.RemoveNpcFromSlot();
}

void TrafficSettings::OpenRandomNpcByDensity() {
    const auto& slots = FrontGroup().AllSlots;
    const size_t wanted = std::min(static_cast<size_t>(std::max(TrafficDensity, 0)), slots.size());
    if (wanted == 0) return;
    // Rounded up, so the cars spread over the whole stretch but may be too few. With 8 slots and 3
    // wanted, the step is 3: slots 2 and 5 get cars, and the third goes to a random empty slot
    // below.
    const size_t step = (slots.size() + wanted - 1) / wanted;
    for (size_t i = step - 1; i < slots.size() && FrontGroup().NpcCount() < TrafficDensity; i += step)
        slots[i]->SpawnNpcAtSlot(true);
    TrafficDensityUpdated();
}

void TrafficSettings::TrafficDensityUpdated() {
    std::vector<TrafficSlot*> empty;
    for (TrafficSlot* slot : FrontGroup().AllSlots) {
        if (!slot->IsNpcSlot()) empty.push_back(slot);
    }
    random->Shuffle(empty);
    for (TrafficSlot* slot : empty) {
        // Counted anew each time, since SpawnNpcAtSlot can fail; the next empty slot then gets its
        // chance. Surplus cars are not removed here.
        if (FrontGroup().NpcCount() >= TrafficDensity) return;
        slot->SpawnNpcAtSlot(true);
    }
}

// Walks the slots up to the nearest car between them. If that is at 50 m, an empty slot at 30 m is
// skipped and the slot at 90 m ends the search, so the car at 50 m is returned.
TrafficSlot* TrafficSettings::GetOvertakeSlot() {
    TrafficSlot* dummy = dummyGroup.OvertakeSlot();
    for (TrafficSlot* slot : FrontGroup().AllSlots) {
        if (dummy && dummy->GetTotalDistanceTravelled() < slot->GetTotalDistanceTravelled()) break;
        if (slot->IsNpcSlot()) return slot;
    }
    return dummy;
}

void TrafficSettings::Tick() {
    TrafficSlot* nearest = GetOvertakeSlot();
    const double distance = nearest ? nearest->GetTotalDistanceTravelled() - PlayerDistance() : 0;
    if (nearest != overtakeSlot) {
        overtakeSlot = nearest;
        overtakeDistance = distance;
    }
    // A car first picked at 80 m gives 0 there and 0.75 when 20 m are left. The check avoids
    // dividing by zero, and the clamp keeps the value at 0 when the car draws away beyond the
    // first distance.
    const double left = overtakeDistance > 0 ? std::clamp(distance / overtakeDistance, 0.0, 1.0) : 0.0;
    overtakePositionNormalization->SetValue(nearest ? static_cast<float>(1 - left) : 0.0f);
}

void TrafficSettings::PathUpdate() {
    for (TrafficSlot* slot : FrontGroup().AllSlots) slot->PathUpdate();
    for (TrafficSlot* slot : BackGroup().AllSlots) slot->PathUpdate();
}

// Leaves dummyGroup alone: ClearAsync empties its list before calling this.
void TrafficSettings::Reset() {
    rivalView->Reset();
    carTrafficView->Reset();
    overtakeSlot = nullptr;
    overtakePositionNormalization->SetValue(0);
}

}  // namespace Mechanic::Traffic
