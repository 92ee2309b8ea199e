/*
 * Keeps the traffic slots around one car in two groups, ahead and behind, and measures the
 * distances to their ends. The first slot of a group is the one next to the car, the lead slot the
 * farthest. A passed slot goes from the head of the front group to the head of the back group, and
 * ShiftTrafficSlots makes the farthest behind the farthest ahead. The player's view hands the
 * passing to the traffic settings instead.
 */
#include "driving/traffic/CarTrafficView.h"

#include "driving/ICarContext.h"
#include "driving/path/PathFollower.h"
#include "driving/traffic/ITrafficSettingsProvider.h"
#include "platform/random/Random.h"

namespace Mechanic::Traffic {

void CarTrafficView::UpdateFrontGroup() {
    if (TrafficSlot* passed = frontGroup.PopFirstSlot()) RegisterNewSlot(*passed, WayType::Back, true);
}

std::optional<Path::PathProperties> CarTrafficView::GetFirstSlotPathProperties() {
    const TrafficSlot* slot = frontGroup.FirstSlot();
    if (!slot) return {};
    const float length = slot->GetNpcLength();
    // A car 4 m long gives 1 to 2 m, a long vehicle of 12 m gives 2.4 to 3.6. This stays apart
    // from the slot's position, so that the distance to the slot itself can still be told.
    const float ahead = slot->IsLongVehicle() ? random->Range(length * 0.2f, length * 0.3f)
                                              : random->Range(length * 0.25f, length * 0.5f);
    return Path::PathProperties{slot->GetAbsolutePosition(), ahead, slot->GetLoopId()};
}

double CarTrafficView::GetLeadSlotDistance(WayType way) {
    const TrafficSlot* lead = (way == WayType::Front ? frontGroup : backGroup).LeadSlot();
    // A total distance, not a gap; an empty group answers with the car's own.
    return lead ? lead->GetTotalDistanceTravelled() : carContext->PathFollower->GetTotalDistanceTravelled();
}

double CarTrafficView::GetFirstTrafficSlotDistance(WayType way) {
    return DistanceTo((way == WayType::Front ? frontGroup : backGroup).FirstSlot(), way);
}

double CarTrafficView::GetPlayerToLeadSlotDistance(WayType way) {
    return DistanceTo((way == WayType::Front ? frontGroup : backGroup).LeadSlot(), way);
}

double CarTrafficView::DistanceTo(const TrafficSlot* slot, WayType way) const {
    if (!slot) return 0;
    const double ahead =
        slot->GetTotalDistanceTravelled() - carContext->PathFollower->GetTotalDistanceTravelled();
    // Turned round for the back group, so that 30 m behind is 30. A negative result means the slot
    // is on the other side of the car.
    return way == WayType::Front ? ahead : -ahead;
}

void CarTrafficView::RegisterNewSlot(TrafficSlot& slot, WayType way, bool first) {
    NpcGroup& group = way == WayType::Front ? frontGroup : backGroup;
    if (first) {
        group.RegisterNewFirstSlot(slot);
    } else {
        group.RegisterNewLeadSlot(slot);
    }
}

void CarTrafficView::ShiftTrafficSlots() {
    if (TrafficSlot* farthest = backGroup.PopLeadSlot()) RegisterNewSlot(*farthest, WayType::Front, false);
}

void CarTrafficView::Reset() {
    frontGroup = {};
    backGroup = {};
}

void PlayerCarTrafficView::UpdateFrontGroup() { traffic->UpdateFrontGroup(); }

void PlayerCarTrafficView::Reset() {
    frontGroup.Reset();
    backGroup.Reset();
}

}  // namespace Mechanic::Traffic
