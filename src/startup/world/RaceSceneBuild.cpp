/*
 * Builds a race in a scene of its own instead of on the main road. The build clears the old race's
 * flags, covers the game, changes scenes and makes the cars. Then it works with the scene by
 * turns: it raises a hub event, and SceneBrings waits for the flag that answers it. A flag that
 * stays false throws, which Run turns into the way back to the road.
 */
#include <fmt/format.h>

#include <stdexcept>

#include "core/hub/Cover.h"
#include "core/hub/PipwhistleAPI.h"
#include "core/hub/RaceEventManager.h"
#include "core/hub/WaitUntilWithTimeout.h"
#include "core/hub/events/FormulaCar.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Scenes.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/ICurrentEventProvider.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/interfaces/IRivalFunnelDataProvider.h"
#include "core/vocabulary/Screens.h"
#include "startup/world/GameBuilder.h"
#include "startup/world/RoadBuilder.h"
#include "startup/world/TrafficBuilder.h"

namespace Hub = Managers::EventManager;
using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace {
/// Waits for what the race's scene does. Where content has damaged it, the build ends, and the player drives
/// on.
Task<> SceneBrings(const bool& done, const char* what) {
    constexpr float longest = 10;  // seconds
    // The flag is held by reference, so each check sees its present value; it has to outlive the
    // wait.
    co_await WaitUntilWithTimeout([&done] { return done; }, longest);
    if (!done) throw std::runtime_error(fmt::format("the scene of the race has no {}", what));
}
}  // namespace

// The world of a race against a rival. Its scene brings the road, the traffic and what drives the cars; the
// cars themselves are made here.

Task<> GameBuilder::RaceMechanicsBuild() {
    // Run also reads RaceFinishedBool: while it is false, a rival build that fails is reported
    // through RivalRaceNotBuilt.
    for (bool* flag : {&RaceHub::RaceFinishedBool, &RaceHub::RaceStartedBool, &RaceHub::IsPlayerCrashed,
                       &RaceHub::StopCarMovement})
        *flag = false;
    Hub::UnloadScene(SceneType::RaceMechanics);  // of the race before
    Cover();
    if (Hub::FormulaActive) Hub::DisableF1Car();
    co_await Covered();
    Hub::ChangeSceneAdditive(SceneType::RaceMechanics);
    LoadLevel(currentEvent->GetCurrentEventType());
    co_await trafficBuilder->ClearTrafficCars();
    // With the road gone, the next BuildRoad loads one again, even for the same environment.
    roadBuilder->ClearRoad();
    co_await trafficBuilder->BuildCar();
    co_await NextFrame();
    const bool isRivalRace = raceMode->Value() == RaceMode::Rivalry;
    if (isRivalRace) co_await trafficBuilder->CreateRivalCarForMechanics();
    co_await Frames(2);
    raceActive->SetValue(true);
    co_await NextFrame();
    co_await SceneBrings(Hub::AdditiveSceneLoaded, "objects");

    RaceHub::SetPlayerCarModel();
    RaceHub::CreateRoads();
    co_await SceneBrings(RaceHub::RoadsCreated, "road");
    RaceHub::CreateTrafficCars();
    // With no listener nobody would set the flag, and the build would fail after 10 seconds.
    if (!RaceHub::CreateTrafficCars.IsEmpty()) co_await SceneBrings(RaceHub::TrafficCarsCreated, "traffic");
    Hub::ChangeScreen(ScreenType::RaceScreenMechanics);
    rivalRaceCompleteAnimation->SetValue(false);
    if (isRivalRace)
        TellRivalRaceStart(collectionBookRaceActive->Value() ? "colRaceStart" : "rivRaceStart");
    else
        TellRaceStart();
    Hub::GameStarted = Hub::RaceLaunch = true;
    RaceHub::RacePreStarted();
}

void GameBuilder::TellRivalRaceStart(const char* event) {
    // Set before TrackEvent, so the event goes out with this race's values in place.
    rivRaceId->SetValue(rivalFunnel->GetRaceFunnelId());
    raceCarPower->SetValue(levelSettings->GetCarRating());
    NotePlace(*rivRacePlace);
    PipwhistleAPI::TrackEvent(event);
}
