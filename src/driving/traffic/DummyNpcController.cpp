#include "driving/traffic/DummyNpcController.h"

#include <algorithm>
#include <limits>

#include "core/data/settings/TrafficPattern.h"
#include "core/hub/EventManager.h"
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
    return player->PathFollower->GetTotalDistanceTravelled();
}

void DummyNpcController::PathUpdate() {
    constexpr float leftBehind = 10;  // metres
    NpcGroup& dummies = traffic->DummyGroup();
    for (TrafficSlot* slot : dummies.AllSlots) slot->PathUpdate();

    const double playerDistance = PlayerDistance();
    TrafficSlot* next = dummies.OvertakeSlot();
    while (next && next->GetTotalDistanceTravelled() < playerDistance) {
        next->overtake = true;
        traffic->UpdateDummyGroup(*next);
        next = dummies.OvertakeSlot();
    }
    TrafficSlot* last = dummies.FirstSlot();
    if (last && last->GetTotalDistanceTravelled() < playerDistance - leftBehind) MoveAhead(*last);
}

void DummyNpcController::MoveAhead(TrafficSlot& slot) {
    const auto end = static_cast<int>(slotConfigs.size());
    const int eligible = traffic->FrontGroup().AllSlots.size() < 3 ? 1 : std::min(end / 2, 4);
    DummySlotConfig* config = GetRandomMinTrafficConfig(end - eligible, end);
    if (!config) return;
    if (const auto place = config->AddNpc()) ConfigureDummyTrafficSlot(slot, *place);
}

void DummyNpcController::ConfigureDummyTrafficSlot(TrafficSlot& slot, const DummySlotConfig::Place& place) {
    slot.InitializePath();
    slot.SetTotalDistanceTravelled(place.distance);
    slot.SetLaneType(place.lane);
    slot.overtake = place.distance < PlayerDistance();
    slot.SpawnNpcAtSlot(false);
    traffic->DummyGroup().ReOrderAllNpc();
}

Task<> DummyNpcController::DummyNpcSpawn(CancelToken token) {
    ReturnToPool(-std::numeric_limits<double>::infinity());
    CreateSlotConfigs();
    return AddMissing(0, 1, std::move(token));  // what follows the farthest slot is still to come
}

Task<> DummyNpcController::DummyNpcSpawn_A(int firstSlot, float distanceThreshold, CancelToken token) {
    ReturnToPool(PlayerDistance() + distanceThreshold);
    CreateSlotConfigs();
    return AddMissing(firstSlot, 0, std::move(token));
}

Task<> DummyNpcController::AddDummyRandomSlot(CancelToken token) {
    return AddMissing(0, 0, std::move(token));
}

void DummyNpcController::ReturnToPool(double from) {
    NpcGroup& dummies = traffic->DummyGroup();
    while (dummies.LeadSlot() && dummies.LeadSlot()->GetTotalDistanceTravelled() >= from)
        dummies.PopLeadSlot()->ReturnToPool();
}

Task<> DummyNpcController::AddMissing(int firstSlot, int leftOut, CancelToken token) {
    const NpcGroup& front = traffic->FrontGroup();
    NpcGroup& dummies = traffic->DummyGroup();
    const auto slots = static_cast<int>(front.AllSlots.size());
    if (front.NpcCount() < slots) co_return;
    const int missing = traffic->TrafficDensity - slots - static_cast<int>(dummies.AllSlots.size());
    for (int i = 0; i < missing; i++) {
        const int end = static_cast<int>(slotConfigs.size()) - leftOut;
        DummySlotConfig* config = GetRandomMinTrafficConfig(firstSlot, end);
        if (!config) co_return;
        if (const auto place = config->AddNpc()) {
            TrafficSlot& slot = TrafficSlot::TakeFromPool(Object());
            dummies.RegisterNewLeadSlot(slot);
            ConfigureDummyTrafficSlot(slot, *place);
        }
        co_await EndOfFrame(token);
    }
}

void DummyNpcController::CreateSlotConfigs() {
    slotConfigs.clear();
    for (TrafficSlot* slot : traffic->FrontGroup().AllSlots) CreateSlotConfig(*slot);
}

void DummyNpcController::CreateSlotConfig(TrafficSlot& slot) {
    const TrafficPattern& pattern = *traffic->TrafficPattern;
    const int end = (slot.slotIndex + 1) % static_cast<int>(pattern.laneTypes.size());
    for (const SafeSlotData& step : pattern.safeLaneTypes) {
        if (step.slotBeginIndex != slot.slotIndex || step.slotEndIndex != end) continue;
        slotConfigs.emplace_back(slot, traffic->DistanceBetweenSlots, step);
        return;
    }
}

void DummyNpcController::OnFrontStackUpdated(TrafficSlot* newLead, TrafficSlot* passed) {
    std::erase_if(slotConfigs,
                  [passed](const DummySlotConfig& config) { return config.GetSlot() == passed; });
    CreateSlotConfig(*newLead);
}

DummySlotConfig* DummyNpcController::GetRandomMinTrafficConfig(int begin, int end) {
    DummySlotConfig* chosen = nullptr;
    int equal = 0;
    for (int i = std::max(begin, 0); i < end; i++) {
        DummySlotConfig& config = slotConfigs[i];
        if (chosen && config.TotalCarCount() > chosen->TotalCarCount()) continue;
        if (!chosen || config.TotalCarCount() < chosen->TotalCarCount()) equal = 0;
        equal++;
        if (random->Range(0, equal) == 0) chosen = &config;  // each of the equal ones is as likely
    }
    return chosen;
}

}  // namespace Mechanic::Traffic
