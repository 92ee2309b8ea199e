#include "driving/traffic/TrafficController.h"

#include "assets/ProjectBuilder.h"
#include "core/hub/EventManager.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "driving/DriftUtils.h"
#include "driving/ICarContext.h"
#include "driving/path/PathFollower.h"
#include "driving/traffic/DummyNpcController.h"
#include "driving/traffic/ITrafficSettingsProvider.h"
#include "driving/traffic/NpcGroup.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/tasks/Waits.h"

using Managers::EventManager;

namespace Mechanic::Traffic {

REGISTER(TrafficController)

void TrafficController::OnEnabled() {
    Listen(EventManager::OnReachableTopSpeedChanged, &TrafficController::OnReachableTopSpeedChanged);
    Listen(EventManager::AddNpcToTraffic, &TrafficController::AddNpcToTraffic);
}

void TrafficController::OnFrame() {
    if (EventManager::GameStarted) traffic->Tick();
}

double TrafficController::PlayerDistance() const { return player->PathFollower->GetTotalDistanceTravelled(); }

void TrafficController::UpdateSpacing() {
    traffic->DistanceBetweenSlots = Drift::DriftUtils::CalculateDistanceFromSpeed(targetSpeed->Value());
}

// A new road.

Task<> TrafficController::SpawnFirstTrafficSlots() {
    try {
        co_await Build(build.Token());
    } catch (const Cancelled&) {
        Log::Warning("SpawnFirstTrafficSlots was canceled.");
    } catch (const std::exception& error) {
        Log::Error("Unexpected error in SpawnFirstTrafficSlots: {}", error.what());
    }
}

Task<> TrafficController::Build(CancelToken token) {
    ProjectBuilder::ClearAllPools();
    UpdateSpacing();
    traffic->TrafficDensity = levelSettings->GetTrafficDensity();
    const bool rivalRace = traffic->IsRivalRace();
    traffic->FieldOfView = gameSettings->GetPlayerFieldOfView() * (rivalRace ? 1.5f : 1);
    const float behind = rivalRace ? traffic->FieldOfView : traffic->FieldOfView / 2;

    co_await NextFrame(token);
    co_await SpawnTrafficSlots(WayType::Front, traffic->FieldOfView, token);
    traffic->OpenRandomNpcByDensity();
    co_await Frames(2, token);
    if (!rivalRace) co_await dummyNpcController->DummyNpcSpawn(token);
    co_await SpawnTrafficSlots(WayType::Back, behind, token);
}

Task<> TrafficController::SpawnTrafficSlots(WayType way, double fieldOfView, CancelToken token) {
    for (bool first = true; traffic->GetPlayerToLeadSlotDistance(way) < fieldOfView; first = false) {
        CreateSingleTrafficSlot(way, first);
        co_await NextFrame(token);
    }
}

void TrafficController::CreateSingleTrafficSlot(WayType way, bool first) {
    TrafficSlot& slot = TrafficSlot::TakeFromPool(Object());
    slot.Initialize(way, first);
    traffic->RegisterNewSlot(slot, way, false, true);
}

Task<> TrafficController::ClearAsync() {
    build.Renew();
    for (NpcGroup* group : {&traffic->DummyGroup(), &traffic->FrontGroup(), &traffic->BackGroup()}) {
        for (TrafficSlot* slot : group->AllSlots) {
            if (slot) slot->ReturnToPool();
        }
        group->AllSlots.clear();
    }
    traffic->Reset();
    co_await NextFrame();
}

// A car that can go faster needs more room between the slots.

void TrafficController::OnReachableTopSpeedChanged() {
    UpdateSpacing();
    if (IsSpacingFine()) return;
    if (respacing.IsRunning()) {
        requested = true;
    } else {
        respacing = Respace(build.Token());
    }
}

bool TrafficController::IsSpacingFine() const {
    constexpr double most = 0.2;  // that it may differ
    const NpcGroup& ahead = traffic->FrontGroup();
    if (ahead.AllSlots.size() < 2) return true;
    const double wanted = traffic->DistanceBetweenSlots * static_cast<double>(ahead.AllSlots.size() - 1);
    const double metres =
        ahead.LeadSlot()->GetTotalDistanceTravelled() - ahead.FirstSlot()->GetTotalDistanceTravelled();
    return std::abs(metres - wanted) < most * wanted;
}

Task<> TrafficController::Respace(CancelToken token) {
    constexpr float near = 100;  // metres within which nothing moves, nor what follows there
    do {
        requested = false;
        const double end = PlayerDistance() + traffic->FieldOfView;
        co_await EndOfFrame(token);

        Ref<TrafficSlot> lastUnmoved;
        double from = PlayerDistance();
        for (TrafficSlot* slot : traffic->FrontGroup().AllSlots) {
            if (from < PlayerDistance() + near) {
                lastUnmoved = slot;
            } else {
                slot->ConfigureDistance(from, WayType::Front);
            }
            from = slot->GetTotalDistanceTravelled();
        }
        if (from < end) {
            while (traffic->GetLeadSlotDistance(WayType::Front) < end) {
                CreateSingleTrafficSlot(WayType::Front, false);
                co_await NextFrame(token);
            }
        } else {
            ReturnSlotsBeyond(end);
        }
        traffic->OpenRandomNpcByDensity();
        if (!traffic->IsRivalRace()) co_await dummyNpcController->DummyNpcSpawn_A(*lastUnmoved, token);
    } while (requested);
}

void TrafficController::ReturnSlotsBeyond(double end) {
    // One has to stay: the car needs something to drive to.
    while (traffic->FrontGroup().AllSlots.size() > 1 && traffic->GetLeadSlotDistance(WayType::Front) >= end)
        traffic->UnregisterLeadSlot()->ReturnToPool();
}

void TrafficController::AddNpcToTraffic() {
    traffic->TrafficDensity = levelSettings->GetTrafficDensity();
    traffic->TrafficDensityUpdated();
    if (traffic->FrontGroup().AllSlots.size() > 1 && !traffic->IsRivalRace())
        dummyNpcController->AddDummyRandomSlot(build.Token()).Forget();
}

}  // namespace Mechanic::Traffic
