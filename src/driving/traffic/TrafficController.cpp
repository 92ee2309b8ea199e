/*
 * Fills the road with slots for a new run, then keeps it filled as events come in. The shared
 * values in trafficSettings are set first, then come the slots ahead, the cars on them, the cars
 * between them, and the slots behind. Later a changed top speed can lead to Respace, a passed slot
 * to CoverRoad, and a changed density to AddNpcToTraffic. The longer steps run over several frames
 * with a token from `build`, which ClearAsync renews before it returns the slots.
 */
#include "driving/traffic/TrafficController.h"

#include "assets/ProjectBuilder.h"
#include "core/hub/events/Driving.h"
#include "core/hub/events/GameFlow.h"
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

namespace Hub = Managers::EventManager;

namespace Mechanic::Traffic {

REGISTER(TrafficController)

void TrafficController::OnEnabled() {
    Listen(Hub::OnReachableTopSpeedChanged, &TrafficController::OnReachableTopSpeedChanged);
    Listen(Hub::AddNpcToTraffic, &TrafficController::AddNpcToTraffic);
    Listen(Hub::OnFrontStackUpdated, &TrafficController::CoverRoad);
}

void TrafficController::OnFrame() {
    if (Hub::GameStarted) trafficSettings->Tick();
}

double TrafficController::PlayerDistance() const {
    return carContext->PathFollower->GetTotalDistanceTravelled();
}

// Must use the same formula as TrafficSlot::ConfigureDistance, which places the slots:
// IsSpacingFine and IsCovered compare real distances with this value.
void TrafficController::UpdateSpacing() {
    trafficSettings->DistanceBetweenSlots =
        Drift::DriftUtils::CalculateDistanceFromSpeed(targetSpeed->Value());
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
    trafficSettings->TrafficDensity = levelSettings->GetTrafficDensity();
    const bool rivalRace = trafficSettings->IsRivalRace();
    // With a setting of 400 m, the slots cover 400 m ahead and 200 m behind; against a rival it is
    // 600 m both ways.
    trafficSettings->FieldOfView = gameSettings->GetPlayerFieldOfView() * (rivalRace ? 1.5f : 1);
    const float behind = rivalRace ? trafficSettings->FieldOfView : trafficSettings->FieldOfView / 2;

    co_await NextFrame(token);
    co_await SpawnTrafficSlots(WayType::Front, trafficSettings->FieldOfView, token);
    trafficSettings->OpenRandomNpcByDensity();
    co_await Frames(2, token);
    // These cars stand between slots, so the slots ahead must be there first.
    if (!rivalRace) co_await dummyNpcController->DummyNpcSpawn(token);
    co_await SpawnTrafficSlots(WayType::Back, behind, token);
}

Task<> TrafficController::SpawnTrafficSlots(WayType way, double fieldOfView, CancelToken token) {
    // The distance is checked before a slot is added, so the last one lies at or beyond the limit.
    // For a standing car, a limit of 400 m and a spacing of 60 m give slots at 30, 90 and so on up
    // to 450 m.
    for (bool first = true; trafficSettings->GetPlayerToLeadSlotDistance(way) < fieldOfView; first = false) {
        CreateSingleTrafficSlot(way, first);
        co_await NextFrame(token);
    }
}

TrafficSlot& TrafficController::CreateSingleTrafficSlot(WayType way, bool first) {
    TrafficSlot& slot = TrafficSlot::TakeFromPool(Object());
    // Has to come before registering: it measures from the present lead, which must not yet be
    // this slot, and it sets the path follower through which the slot gets its lane. `first` here
    // halves the distance; the `false` below makes the slot take a place of the pattern.
    slot.Initialize(way, first);
    trafficSettings->RegisterNewSlot(slot, way, false, true);
    return slot;
}

Task<> TrafficController::ClearAsync() {
    build.Renew();
    for (NpcGroup* group :
         {&trafficSettings->DummyGroup(), &trafficSettings->FrontGroup(), &trafficSettings->BackGroup()}) {
        // ReturnToPool leaves the groups alone, so the list can be walked here but must be emptied
        // afterwards.
        for (TrafficSlot* slot : group->AllSlots) {
            if (slot) slot->ReturnToPool();
        }
        group->AllSlots.clear();
    }
    trafficSettings->Reset();
    co_await NextFrame();
}

// A car that can go faster needs more room between the slots.

void TrafficController::CoverRoad() {
    // When slots that stood farther apart have gone by, it takes more of them.
    while (!trafficSettings->IsCovered()) {
        // Each new slot lies one spacing beyond the last lead, so the loop comes to an end.
        TrafficSlot& slot = CreateSingleTrafficSlot(WayType::Front, false);
        trafficSettings->KeepDensity(slot);
    }
}

// One Respace runs at a time. It reads the new spacing from trafficSettings as it goes, and the
// flag makes it start over for the slots it has already dealt with.
void TrafficController::OnReachableTopSpeedChanged() {
    UpdateSpacing();
    if (IsSpacingFine()) return;
    if (respacing.IsRunning()) {
        requested = true;
    } else {
        respacing = Respace(build.Token());
    }
}

// Five slots at a spacing of 50 m should span 200 m; anything between 160 m and 240 m is fine. The
// span runs from slot to slot, so the car's own position does not matter. With fewer than two
// slots there is nothing to measure.
bool TrafficController::IsSpacingFine() const {
    constexpr double most = 0.2;  // that it may differ
    const NpcGroup& ahead = trafficSettings->FrontGroup();
    if (ahead.AllSlots.size() < 2) return true;
    const double wanted =
        trafficSettings->DistanceBetweenSlots * static_cast<double>(ahead.AllSlots.size() - 1);
    const double metres =
        ahead.LeadSlot()->GetTotalDistanceTravelled() - ahead.FirstSlot()->GetTotalDistanceTravelled();
    return std::abs(metres - wanted) < most * wanted;
}

Task<> TrafficController::Respace(CancelToken token) {
    constexpr float near = 100;  // metres within which nothing moves, nor comes
    do {
        requested = false;
        // Stays fixed while the frames below go by, so filling up does not chase the moving car.
        const double end = PlayerDistance() + trafficSettings->FieldOfView;
        co_await EndOfFrame(token);

        Ref<TrafficSlot> lastUnmoved;
        double from = PlayerDistance();
        for (TrafficSlot* slot : trafficSettings->FrontGroup().AllSlots) {
            const double place = slot->GetTotalDistanceTravelled();
            const bool isTooClose = place < from + trafficSettings->DistanceBetweenSlots;
            // A slot that would be pushed away counts by where it is, one that would be pulled
            // closer by the slot before it, since it could land just beyond that. With the car at
            // 0, a spacing of 60 and slots at 30, 70, 110 and 150, the first two stay and the
            // others go to 130 and 190.
            if (!lastUnmoved || (isTooClose ? place : from) < PlayerDistance() + near) {
                lastUnmoved = slot;
            } else {
                slot->ConfigureDistance(from, WayType::Front);
            }
            from = slot->GetTotalDistanceTravelled();
        }
        ReturnSlotsBeyond(end);
        while (trafficSettings->GetLeadSlotDistance(WayType::Front) < end) {
            CreateSingleTrafficSlot(WayType::Front, false);
            co_await NextFrame(token);
        }
        // Returned slots took their cars with them and new ones are empty, so the number has to be
        // made up again.
        trafficSettings->OpenRandomNpcByDensity();
        if (!trafficSettings->IsRivalRace())
            co_await dummyNpcController->DummyNpcSpawn_A(*lastUnmoved, token);
    } while (requested);
}

void TrafficController::ReturnSlotsBeyond(double end) {
    // The first of them stays: the road is covered up to there.
    const auto& slots = trafficSettings->FrontGroup().AllSlots;
    // With the end at 400 and slots at 380, 440 and 500, only the one at 500 goes. The size check
    // comes first because size() - 2 would wrap around for a single slot.
    while (slots.size() > 1 && slots[slots.size() - 2]->GetTotalDistanceTravelled() >= end)
        trafficSettings->UnregisterLeadSlot()->ReturnToPool();
}

void TrafficController::AddNpcToTraffic() {
    trafficSettings->TrafficDensity = levelSettings->GetTrafficDensity();
    trafficSettings->TrafficDensityUpdated();
    // A car between slots needs a slot and a next one, hence more than one.
    if (trafficSettings->FrontGroup().AllSlots.size() > 1 && !trafficSettings->IsRivalRace())
        dummyNpcController->AddDummyRandomSlot(build.Token()).Forget();
}

}  // namespace Mechanic::Traffic
