/*
 * Fills the gaps between the front slots with extra cars, up to the traffic density. A slot config
 * stands for one gap that the traffic pattern allows, and hands out places in it. PathUpdate moves
 * the cars and sends one left behind ahead again or back to the pool. A change in the front stack
 * drops the gap of the passed slot and appends new ones at the far end. The spawn tasks rebuild
 * the gaps at once but add the cars one per frame.
 */
#include "driving/traffic/DummyNpcController.h"

#include <algorithm>
#include <limits>

#include "core/data/settings/TrafficPattern.h"
#include "core/hub/events/Driving.h"
#include "driving/ICarContext.h"
#include "driving/path/PathFollower.h"
#include "driving/traffic/ITrafficSettingsProvider.h"
#include "driving/traffic/NpcGroup.h"
#include "platform/data/Registry.h"
#include "platform/random/Random.h"
#include "platform/tasks/Waits.h"

namespace Mechanic::Traffic {

REGISTER(DummyNpcController)

void DummyNpcController::OnEnabled() {
    Listen(Managers::EventManager::OnFrontStackUpdated, &DummyNpcController::OnFrontStackUpdated);
}

double DummyNpcController::PlayerDistance() const {
    return carContext->PathFollower->GetTotalDistanceTravelled();
}

void DummyNpcController::PathUpdate() {
    constexpr float leftBehind = 10;  // metres
    NpcGroup& dummies = trafficSettings->DummyGroup();
    for (TrafficSlot* slot : dummies.AllSlots) slot->PathUpdate();

    const double playerDistance = PlayerDistance();
    TrafficSlot* next = dummies.OvertakeSlot();
    // UpdateDummyGroup must change what OvertakeSlot answers, or this would not end.
    while (next && next->GetTotalDistanceTravelled() < playerDistance) {
        next->overtake = true;
        trafficSettings->UpdateDummyGroup(*next);
        next = dummies.OvertakeSlot();
    }
    TrafficSlot* last = dummies.FirstSlot();
    // With the player at 500, a car at 489 is taken and one at 490 stays. At most one goes per
    // update.
    if (!last || last->GetTotalDistanceTravelled() >= playerDistance - leftBehind) return;
    if (MissingCount() < 0)
        dummies.PopFirstSlot()->ReturnToPool();  // the slots have its place
    else
        MoveAhead(*last);
}

void DummyNpcController::MoveAhead(TrafficSlot& slot) {
    DummySlotConfig* config = GetRandomMinTrafficConfig(FirstFarConfig());
    // Without a gap or a place the car stays where it is, and a later update tries again.
    if (!config) return;
    if (const auto place = config->AddNpc()) ConfigureDummyTrafficSlot(slot, *place);
}

int DummyNpcController::FirstFarConfig() const {
    const int end = ConfigCount();
    // Aims at the far end: with 3 slots or more, it takes the last 4 of 10 gaps, or the last 2 of
    // 5. With fewer slots and no gaps it gives -1, which GetRandomMinTrafficConfig raises to 0.
    return end - (trafficSettings->FrontGroup().AllSlots.size() < 3 ? 1 : std::min(end / 2, 4));
}

void DummyNpcController::ConfigureDummyTrafficSlot(TrafficSlot& slot, const DummySlotConfig::Place& place) {
    slot.InitializePath();
    slot.SetTotalDistanceTravelled(place.distance);
    slot.SetLaneType(place.lane);
    slot.overtake = place.distance < PlayerDistance();
    slot.SpawnNpcAtSlot(false);
    // The distance has just changed, and PathUpdate and ReturnToPool rely on the right cars being
    // at the group's ends.
    trafficSettings->DummyGroup().ReOrderAllNpc();
}

Task<> DummyNpcController::DummyNpcSpawn(CancelToken token) {
    ReturnToPool(-std::numeric_limits<double>::infinity());
    slotConfigs.clear();
    CreateSlotConfigs(0);
    return AddMissing(0, std::move(token));
}

Task<> DummyNpcController::DummyNpcSpawn_A(TrafficSlot& lastUnmoved, CancelToken token) {
    const double from = lastUnmoved.GetTotalDistanceTravelled();
    ReturnToPool(from);
    std::erase_if(slotConfigs, [from](const DummySlotConfig& config) {
        return !config.GetSlot() || config.GetSlot()->GetTotalDistanceTravelled() >= from;
    });
    const int kept = ConfigCount();
    const auto& slots = trafficSettings->FrontGroup().AllSlots;
    // The last that stands as before has another distance behind it than ahead: it takes no car.
    CreateSlotConfigs(std::ranges::find(slots, Ref(&lastUnmoved)) - slots.begin() + 1);
    // The gaps kept come first in the list, so their count is the index of the first new one, and
    // only new gaps get cars.
    return AddMissing(kept, std::move(token));
}

Task<> DummyNpcController::AddDummyRandomSlot(CancelToken token) { return AddMissing(0, std::move(token)); }

void DummyNpcController::ReturnToPool(double from) {
    NpcGroup& dummies = trafficSettings->DummyGroup();
    while (dummies.LeadSlot() && dummies.LeadSlot()->GetTotalDistanceTravelled() >= from)
        dummies.PopLeadSlot()->ReturnToPool();
}

Task<> DummyNpcController::AddMissing(int firstConfig, CancelToken token) {
    // Counted once at the start. A turn that finds no place is used up all the same, so the loop
    // ends.
    for (int missing = MissingCount(); missing > 0; missing--) {
        AddCar(firstConfig);
        co_await EndOfFrame(token);
    }
}

int DummyNpcController::MissingCount() const {
    const auto slots = static_cast<int>(trafficSettings->FrontGroup().AllSlots.size());
    // Zero holds everything while a front slot still lacks its car. Otherwise 20 - 12 - 5 means 3
    // to add, and 20 - 15 - 7 means 2 too many, which PathUpdate gives back one by one.
    if (trafficSettings->FrontGroup().NpcCount() < slots || trafficSettings->IsRivalRace()) return 0;
    return trafficSettings->TrafficDensity - slots -
           static_cast<int>(trafficSettings->DummyGroup().AllSlots.size());
}

void DummyNpcController::AddCar(int firstConfig) {
    DummySlotConfig* config = GetRandomMinTrafficConfig(firstConfig);
    if (!config) return;
    // The place comes first, so that a full gap takes no slot from the pool.
    if (const auto place = config->AddNpc()) {
        TrafficSlot& slot = TrafficSlot::TakeFromPool(Object());
        trafficSettings->DummyGroup().RegisterNewLeadSlot(slot);
        ConfigureDummyTrafficSlot(slot, *place);
    }
}

void DummyNpcController::CreateSlotConfigs(size_t firstSlot) {
    const auto& slots = trafficSettings->FrontGroup().AllSlots;
    for (size_t i = firstSlot; i + 1 < slots.size(); i++) CreateSlotConfig(*slots[i], *slots[i + 1]);
}

void DummyNpcController::CreateSlotConfig(TrafficSlot& slot, const TrafficSlot& next) {
    const TrafficPattern& pattern = *trafficSettings->TrafficPattern;
    // The pattern repeats: with 8 lanes, slot 7 is followed by 0. A gap without a matching step
    // gets no config and so no cars.
    const int end = (slot.slotIndex + 1) % static_cast<int>(pattern.laneTypes.size());
    for (const SafeSlotData& step : pattern.safeLaneTypes) {
        if (step.slotBeginIndex != slot.slotIndex || step.slotEndIndex != end) continue;
        const double spacing = next.GetTotalDistanceTravelled() - slot.GetTotalDistanceTravelled();
        slotConfigs.emplace_back(slot, static_cast<float>(spacing), step);
        return;
    }
}

void DummyNpcController::OnFrontStackUpdated(TrafficSlot* /*newLead*/, TrafficSlot* passed) {
    std::erase_if(slotConfigs,
                  [passed](const DummySlotConfig& config) { return config.GetSlot() == passed; });
    const auto& slots = trafficSettings->FrontGroup().AllSlots;
    size_t next = 0;  // the first slot that has none yet
    // The configs follow the order of the slots, so the last one tells where to go on.
    if (!slotConfigs.empty())
        next = std::ranges::find(slots, Ref(slotConfigs.back().GetSlot())) - slots.begin() + 1;
    CreateSlotConfigs(next);
    if (MissingCount() > 0) AddCar(FirstFarConfig());
}

DummySlotConfig* DummyNpcController::GetRandomMinTrafficConfig(int first) {
    DummySlotConfig* chosen = nullptr;
    int equal = 0;
    for (int i = std::max(first, 0); i < ConfigCount(); i++) {
        DummySlotConfig& config = slotConfigs[i];
        if (chosen && config.TotalCarCount() > chosen->TotalCarCount()) continue;
        if (!chosen || config.TotalCarCount() < chosen->TotalCarCount()) equal = 0;
        equal++;
        // The second equal one replaces the choice with a chance of 1/2, the third with 1/3. A new
        // minimum comes here with equal at 1 and must be taken, which needs Range to leave out its
        // upper end.
        if (random->Range(0, equal) == 0) chosen = &config;  // each of the equal ones is as likely
    }
    return chosen;
}

}  // namespace Mechanic::Traffic
