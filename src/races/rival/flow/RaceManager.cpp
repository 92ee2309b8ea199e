/*
 * Runs a race from its preparation to its result. CreatePlayer gathers the cars on RacePreStarted
 * and, in a rivalry, measures the track and fetches the rival's data; StartRace sets the race
 * going. OnFrame keeps _levelCars sorted from first to last, and GetRank reads a car's place from
 * that order. The first car at the finish leads to Decide, which sets the shared race flags,
 * announces the end and picks the outcome.
 */
#include "races/rival/flow/RaceManager.h"

#include <DeveloperBuild.h>

#include <algorithm>

#include "core/data/tables/rows/Races.h"
#include "core/hub/RaceEventManager.h"
#include "core/hub/events/Driving.h"
#include "core/hub/events/Offers.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/IRivalFunnelDataProvider.h"
#include "core/vocabulary/Offers.h"
#include "core/vocabulary/Races.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/input/Input.h"
#include "platform/tasks/Waits.h"
#include "races/result/RaceResults.h"
#include "races/rival/car/CarController.h"
#include "races/rival/flow/Lanes.h"

namespace Hub = Managers::EventManager;
using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace RaceMechanics::Scripts {

REGISTER(RaceManager)

void RaceManager::OnEnabled() {
    Listen(RaceHub::RacePreStarted, &RaceManager::CreatePlayer);
    Listen(RaceHub::GetTrackLength, &RaceManager::GetTrackLength);
    Listen(RaceHub::GetRacerCars, &RaceManager::GetRacerCars);
}

void RaceManager::CreatePlayer() {
    playerEnteredRaceOnce->SetValue(true);
    // Opens the decision again for the new race; until then later finishers are turned away.
    _isDecided = false;
    _levelCars.clear();
    for (Car::CarController* car : World::FindAll<Car::CarController>()) _levelCars.push_back(car);
    if (raceMode->Value() == RaceMode::Rivalry) RivalRaceModeActive();
    RaceHub::PlayerCarCreated();
}

void RaceManager::RivalRaceModeActive() {
    const auto* start = World::Find<Startlane>();
    const auto* finish = World::Find<Finishlane>();
    // Measured along z: a start at 10 and a finish at 1010 give 1000. If either is missing, the
    // length is 0.
    _trackLength = start && finish ? finish->Place().Position().z - start->Place().Position().z : 0;
    _rivalData = rivalFunnel->GetAvailableFunnelData();
    Hub::RewardedOfferCounterExpired(OfferType::PerformanceBoost);
    Hub::RewardedOfferCounterExpired(OfferType::DoubleStamina);
    Hub::RewardedEffectStatusChanged();
    Hub::CalculateReachableSpeed();
}

void RaceManager::StartRace() {
    // Set before the event, so that a listener that reads the flag finds the race under way.
    RaceHub::RaceStartedBool = true;
    RaceHub::RaceStarted();
    RaceHub::OnChangeScreen(UIScreenType::GAME);
    RaceStarted = true;
}

// Who leads.

void RaceManager::OnFrame() {
    // Null references must go before the sort, which reads the position of every car left in the
    // list.
    std::erase(_levelCars, nullptr);
    std::ranges::sort(_levelCars, std::greater(), [](const auto& car) { return car->Place().Position().z; });
    if (DEVELOPER_BUILD && Input::KeyDown(Key('q')) && !_levelCars.empty())
        CarReachedFinishline(*_levelCars.front());
}

std::vector<Car::CarController*> RaceManager::GetRacerCars() const {
    return {_levelCars.begin(), _levelCars.end()};
}

// Counts from 1 in the order of the latest sort: the car at index 1 is second. A car that is not
// in the list gets 0.
int RaceManager::GetRank(const Car::CarController& car) const {
    const auto place = std::ranges::find(_levelCars, &car, &Ref<Car::CarController>::Get);
    return place == _levelCars.end() ? 0 : static_cast<int>(place - _levelCars.begin()) + 1;
}

// Who wins.

void RaceManager::CarReachedFinishline(Car::CarController& car) {
    // Who comes in while the next race is being built comes in late.
    if (RaceHub::RaceFinishedBool || std::exchange(_isDecided, true)) return;
    // A rank of 0 tells Decide that another car came in first, which counts as a loss for the
    // player.
    Decide(car.IsPlayer ? GetRank(car) : 0).Forget();
}

Task<> RaceManager::Decide(int playerRank) {
    Hub::ChangeScreen(ScreenType::None);  // nothing covers the finish
    RaceHub::RaceFinishedBool = true;
    RaceHub::RaceStartedBool = false;
    // Only the player's own finish gets this pause; if a rival is first, RaceFinished follows at
    // once.
    if (playerRank > 0) {
        PlayerRank = playerRank;
        RaceHub::PlayerReachedFinishline();
        co_await Seconds(1.5);
    }
    RaceHub::RaceFinished();
    if (!RaceHub::LevelCompleted.IsEmpty()) {  // the workshop's levels have ends of their own
        (playerRank == 1 ? RaceHub::LevelCompleted : RaceHub::LevelFailed)();
        // Called here because this branch bypasses GameWin and GameFail, which end the race
        // themselves.
        EndRace();
    } else if (playerRank == 1) {
        GameWin();
    } else {
        GameFail();
    }
    // The stop flag follows 1.5 s after the outcome, and so 3 s after a finish of the player's
    // own.
    co_await Seconds(1.5);
    RaceHub::StopCarMovement = true;
}

void RaceManager::GameWin() {
    // Has to be asked before EndRace, which clears the value.
    if (!raceActive->Value()) return;  // midnight has brought the player home from a weekend
    if (raceMode->Value() == RaceMode::Rivalry) {
        raceResults->WinAgainstRival(_rivalData);
    } else {
        raceResults->WinForMoney();
    }
    EndRace();
}

void RaceManager::GameFail() {
    Hub::ChangeScreen(ScreenType::RaceFailScreen);
    EndRace();
}

void RaceManager::EndRace() {
    raceActive->SetValue(false);
    Hub::StopAllCars();
}

}  // namespace RaceMechanics::Scripts
