/*
 * Puts the player's car, the rival's car and the traffic on the road. BuildCar makes a new player
 * car and FetchPlayerCar takes the one in the car context; both draw a traffic pattern first,
 * because BeginOnRoad reads the start lane from it. BeginOnRoad then readies the path followers,
 * hands them to the context and tells the rest of the game through the hub. CreateRivalCar
 * measures from the player's follower, so the player has to be on the road before it runs.
 */
#include "startup/world/TrafficBuilder.h"

#include "core/data/settings/TrafficPattern.h"
#include "core/hub/RaceEventManager.h"
#include "core/hub/events/Driving.h"
#include "core/hub/events/GameFlow.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/IPlayerCarBuilder.h"
#include "driving/ICarContext.h"
#include "driving/path/IPathSettingsProvider.h"
#include "driving/traffic/ITrafficSettingsProvider.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/tasks/Waits.h"

namespace Hub = Managers::EventManager;
using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

REGISTER(TrafficBuilder)

void TrafficBuilder::OnEnabled() {
    Listen(RaceHub::RacePreStarted, &TrafficBuilder::OnRacePreStarted);
    Listen(RaceHub::RaceFinished, &TrafficBuilder::OnRaceFinished);
}

Task<> TrafficBuilder::BuildCar() {
    trafficSettings->TrafficPattern = gameSettings->GetRandomTrafficPattern();
    _carToken.Renew();
    try {
        SceneObject* car = co_await playerCarBuilder->BuildCarAsObject(_carToken.Token());
        if (car) Seat(*car, *playerCarParent);
        // Without an active spline the car is still seated, but no follower is set up and no lane
        // is announced.
        if (car && pathSettings->GetActiveSpline()) BeginOnRoad();
        co_await NextFrame();
        // Reached with a null car too. An exception skips it, and the context then keeps the
        // holder it had.
        carContext->CarHolder = playerCarParent;
        co_await NextFrame();
    } catch (const Cancelled&) {
        // Both handlers end the exception here, so a caller that awaits this task can't tell a
        // failed build from a good one.
        Log::Warning("CreatePlayerCar was canceled.");
    } catch (const std::exception& error) {
        Log::Error("Unexpected error in CreatePlayerCar: {}", error.what());
    }
}

void TrafficBuilder::FetchPlayerCar() {
    trafficSettings->TrafficPattern = gameSettings->GetRandomTrafficPattern();
    carContext->CarHolder = playerCarParent;
    // The new pattern and the holder stay set even when there is no car to seat.
    if (!carContext->Car) return;
    Seat(*carContext->Car, *playerCarParent);
    BeginOnRoad();
}

void TrafficBuilder::Seat(SceneObject& car, SceneObject& holder) const {
    // The parent comes first, because the position and rotation below are relative to it.
    car.SetParent(&holder);
    car.transform.SetLocalPosition({0, 0, gameSettings->GetCarPivotPos()});
    car.transform.SetLocalRotation({1, 0, 0, 0});
}

void TrafficBuilder::BeginOnRoad() {
    playerPathFollower->Initialize();
    carContext->PathFollower = playerPathFollower;
    carContext->TargetPathFollower = targetPathFollower;
    carContext->SpeedTargetPathFollower = speedTargetPathFollower;
    targetPathFollower->Initialize();
    // Needs a pattern, which both callers have set by now. The hub gets the lane read back from
    // this parameter, so the value must be set before.
    playerCurrentLane->SetValue(trafficSettings->TrafficPattern->playerStartLane);
    Hub::SetInitialPlayerLane(playerCurrentLane->Value());
    Hub::AdjustCameraPosition();
    Hub::ResetCarSpeed();
    finishLinePathFollower->Object().SetActive(false);
}

Task<> TrafficBuilder::CreateTraffic() {
    co_await NextFrame();
    Hub::CalculateReachableSpeed();  // the faster the car, the wider the traffic
    co_await trafficController->SpawnFirstTrafficSlots();
}

Task<> TrafficBuilder::ClearTrafficCars() {
    // Falls before the clearing starts, so the tutorial checks that read this flag already stop
    // while cars are still being removed.
    Hub::GameStarted = false;
    co_await trafficController->ClearAsync();
}

Task<> TrafficBuilder::ClearAllCars() {
    playerCarBuilder->DestroyPreviousCar();
    playerCarBuilder->DestroyRivalCar();
    co_await ClearTrafficCars();
}

Task<> TrafficBuilder::CreateRivalCar() {
    co_await CreateRivalCarForMechanics();
    rivalObject->SetActive(true);
    rivalPathFollower->Initialize();
    // The rival takes the player's loop, then a place relative to him: a player at position 100
    // with radius 3 puts it at 108 with radius 2.25.
    rivalPathFollower->SetLoopId(playerPathFollower->GetLoopId());
    rivalPathFollower->SetAbsolutePosition(playerPathFollower->GetAbsolutePosition() + 8);
    rivalPathFollower->SetOffsetRadius(playerPathFollower->GetOffsetRadius() - 0.75f);
    rivalDriftTargetPathFollower->Initialize();
    Hub::ResetCarSpeed();
    co_await NextFrame();
}

Task<> TrafficBuilder::CreateRivalCarForMechanics() {
    SceneObject* rival = co_await playerCarBuilder->BuildRivalCarAsObject();
    if (rival) {
        Seat(*rival, *rivalCarHolder);
        rivalCarContext->PathFollower = rivalPathFollower;
        rivalCarContext->TargetPathFollower = rivalDriftTargetPathFollower;
        rivalCarContext->SpeedTargetPathFollower = rivalSpeedTargetPathFollower;
    } else {
        Log::Error("Rival car creation failed. Please check the car prefab and settings.");
    }
    // The holder is handed over even when the build failed; the followers are set only together
    // with a car.
    rivalCarContext->CarHolder = rivalCarHolder;
}

void TrafficBuilder::ShowFinishLine() {
    // In the other modes the line stays as BeginOnRoad left it, hidden.
    if (raceMode->Value() == RaceMode::Rivalry) finishLinePathFollower->Object().SetActive(true);
}

void TrafficBuilder::CloseFinishLine() {
    finishLinePathFollower->Object().SetActive(false);
    playerCarBuilder->DestroyRivalCar();
    rivalObject->SetActive(false);
}
