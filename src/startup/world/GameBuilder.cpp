/*
 * Turns requests to change the game's mode into coroutines that rebuild car, road and traffic.
 * Requests pass a build to Run, which counts it in _running and falls back to NewCarBuild when it
 * fails. Apart from the first idle build, a build here raises the cover and waits for Covered
 * before it changes scenes or level, then calls LoadLevel and CarRoadTrafficFreshBuild, and then
 * raises the hub events that start the game. _restartProcess keeps restarts and new-car builds
 * from overlapping, while the other builds don't look at it.
 */
#include "startup/world/GameBuilder.h"

#include "core/data/events/WeekendEvent.h"
#include "core/data/levels/LevelSettingsSO.h"
#include "core/data/settings/GameLoopSettingsSO.h"
#include "core/hub/Cover.h"
#include "core/hub/PipwhistleAPI.h"
#include "core/hub/RaceEventManager.h"
#include "core/hub/events/Cards.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/FormulaCar.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Pause.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Scenes.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tutorials.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/ICurrentEventProvider.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/ILevelRewardsProvider.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/interfaces/IRaceFunnelDataProvider.h"
#include "core/interfaces/IRivalFunnelDataProvider.h"
#include "core/save/SaveSystem.h"
#include "core/util/Busy.h"
#include "core/vocabulary/Cards.h"
#include "core/vocabulary/LiveEvents.h"
#include "core/vocabulary/Races.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/objects/World.h"
#include "platform/tasks/Waits.h"
#include "startup/SceneController.h"
#include "startup/world/RoadBuilder.h"
#include "startup/world/TrafficBuilder.h"

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;
using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

REGISTER(GameBuilder)

void GameBuilder::OnCreated() {
    Hub::GameStarted = Hub::ShowIdleWelcome = false;
    World::KeepForever(Object());
    Listen(Hub::CloseFinishLine, &GameBuilder::CloseFinishLine);  // also asleep, on the way out of a race
}

void GameBuilder::OnDestroyed() { Hub::GameStarted = false; }

void GameBuilder::OnEnabled() {
    Listen(Hub::RestartGame, &GameBuilder::RestartGame);
    Listen(Hub::BuildForIdle, &GameBuilder::BuildForIdle);
    Listen(Hub::AdditiveSceneChanged, &GameBuilder::AdditiveSceneChanged);
}

void GameBuilder::AdditiveSceneChanged(SceneType sceneType) {
    if (sceneType == SceneType::Main) Managers::SceneController::AddSceneObject(sceneType, &Object());
}

// Runs when a build raises Hub::CloseFinishLine, through the listener made in OnCreated.
// NewCarBuild doesn't call BeginIdling and gets its stamina reset this way.
void GameBuilder::CloseFinishLine() {
    staminaValue->SetValue(0);
    trafficBuilder->CloseFinishLine();
}

void GameBuilder::BuildForIdle() { Run("BuildForIdle", IdleBuild()).Forget(); }
void GameBuilder::RestartGame() { Run("Restart", RestartBuild()).Forget(); }
void GameBuilder::StartIdleForNewCar(bool exitEvent) {
    Run("StartIdleWithNewCar", NewCarBuild({.exitEvent = exitEvent})).Forget();
}
void GameBuilder::DungeonStarted() {
    Run("StartIdleWithNewCar", NewCarBuild({.dungeonStarted = true})).Forget();
}
void GameBuilder::DungeonCompleted() {
    Run("StartIdleWithNewCar", NewCarBuild({.dungeonCompleted = true})).Forget();
}
void GameBuilder::FetchAndBuild() { Run("FetchAndBuild", FetchBuild()).Forget(); }
void GameBuilder::FetchAndBuildFromArcade() { Run("FetchAndBuildFromArcade", ArcadeBuild()).Forget(); }
void GameBuilder::BuildForRace() { Run("BuildForRace", RaceBuild()).Forget(); }
void GameBuilder::BuildForRaceMechanics() { Run("BuildForRaceMechanics", RaceMechanicsBuild()).Forget(); }
void GameBuilder::BuildForWeekendEvent() { Run("BuildForWeekendEvent", WeekendBuild()).Forget(); }

// The count goes up before the build is awaited, so a build finds itself included in _running. The
// fallback runs under the same count and through Try as well, so a second failure is logged and
// the count still comes down.
Task<> GameBuilder::Run(const char* name, Task<> build) {
    _running++;
    if (!co_await Try(name, std::move(build))) {
        // Whoever is on his way home from a race is in his car already, and it may be in another world.
        if (raceMode->Value() == RaceMode::Rivalry && !RaceHub::RaceFinishedBool) Hub::RivalRaceNotBuilt();
        co_await Try("the way back to the road", NewCarBuild({}));
    }
    _running--;
}

Task<bool> GameBuilder::Try(const char* name, Task<> build) {
    try {
        co_await build;
    } catch (const Cancelled&) {
        // A cancellation still answers true: nothing failed, so Run doesn't send the player back
        // to the road.
        Log::Warning("{} was canceled.", name);
    } catch (const std::exception& error) {
        Log::Error("Unexpected error during {}: {}", name, error.what());
        co_return false;
    }
    co_return true;
}

void GameBuilder::BeginIdling() {
    staminaValue->SetValue(0);
    raceActive->SetValue(false);
}

void GameBuilder::Cover() {
    Hub::ChangeScreen(ScreenType::Transition);
    Hub::ResetGame();
}

void GameBuilder::StartIdle() {
    Hub::GameStarted = true;
    Hub::ChangeScreen(ScreenType::Idle);
    Hub::StartGame();
}

// The parameters are loaded first, so currentLevelID is read after the load. WeekendBuild
// therefore saves what it writes to them before it comes here.
void GameBuilder::LoadLevel(EventTypes event) {
    Hub::LoadParameterAssets();
    levelSettings->SetLevelSettings(levelSettingsSo->GetCurrentLevelSettings(currentLevelID->Value(), event));
}

// The order matters: the player's car is fetched once the road is there, and old traffic is
// cleared before new traffic is made. A rival's car needs both isRace and the Rivalry mode, so a
// mode left over from a race, with isRace false, brings no rival.
Task<> GameBuilder::CarRoadTrafficFreshBuild(bool isRace) {
    co_await trafficBuilder->BuildCar();
    co_await roadBuilder->BuildRoad(
        WeekendEvent::GetWeekendEventEnvironmentType(currentEvent->GetCurrentEventType()));
    trafficBuilder->FetchPlayerCar();  // on the new road
    if (isRace && raceMode->Value() == RaceMode::Rivalry) co_await trafficBuilder->CreateRivalCar();
    Hub::PreStartGame();
    co_await trafficBuilder->ClearTrafficCars();
    co_await Seconds(0.1);
    // Set between clearing and creating, so the race is already active when the new traffic is
    // made.
    if (isRace) raceActive->SetValue(true);
    co_await trafficBuilder->CreateTraffic();
    co_await Frames(2);
    // Race builds keep the mode, because RaceBuild reads it afterwards to choose the distance and
    // the analytics event.
    if (!isRace) raceMode->SetValue(RaceMode::None);
}

Task<> GameBuilder::IdleBuild() {
    gamePlace->SetValue("idle");
    BeginIdling();
    Hub::GameStarted = false;
    LoadLevel(EventTypes::None);
    co_await CarRoadTrafficFreshBuild();
    AdditiveSceneChanged(SceneType::Main);  // which the start-up doesn't tell; by now the scene listens
    Hub::UnloadScenes({SceneType::Init});
    StartIdle();
    co_await NextFrame();  // the road's buttons begin with it, and the rewards tell which are new
    GiveLevelReward();     // of a game that ended before the new car drove
}

Task<> GameBuilder::RestartBuild() {
    if (_restartProcess) co_return;
    const Busy process(_restartProcess);
    BeginIdling();
    Hub::CarSoundOff();
    Cover();
    Hub::CloseFinishLine();
    co_await Covered();
    Hub::GameStarted = false;
    co_await NextFrame();
    LoadLevel(EventTypes::None);
    if (!gameLoopSettings->GarageOpenedBefore() && currentLevelID->Value() == 2)
        gameLoopSettings->SetGarageOpenedBefore(true);
    co_await CarRoadTrafficFreshBuild();
    StartIdle();
    Hub::ResumeGame();
}

Task<> GameBuilder::NewCarBuild(NewCar reason) {
    // Midnight ends an event whatever is being built for it, and asks only once.
    if (reason.exitEvent) co_await Until([this] { return _running == 1; });
    // Checked after the wait, else an exit that arrives during a restart would be dropped instead
    // of delayed.
    if (_restartProcess) co_return;
    // Who goes home himself does so while the weekend lasts.
    const bool isWeekendOver = reason.exitEvent && !WeekendEvent::Find(currentEvent->GetCurrentEventType());
    // Read now because raceActive is cleared below, while the message that needs it comes after
    // the build.
    const bool endsRace = raceActive->Value();
    {
        const Busy process(_restartProcess);
        raceActive->SetValue(false);
        Hub::CarSoundOff();
        Cover();
        Hub::CloseFinishLine();
        co_await Covered();
        if (gameSettings->RaceMechanicsWithoutStamina()) Hub::UnloadScene(SceneType::RaceMechanics);
        if (reason.exitEvent) {
            Hub::UnloadScenes({SceneType::EventGarage});
            Hub::LoadSceneAdditive(SceneType::Garage, false);
        }
        Hub::OnGarageClosed();
        Hub::IsGarageOpened = false;
        Hub::ChangeSceneAdditive(SceneType::Main);
        Hub::GameStarted = false;
        co_await NextFrame();
        LoadLevel(currentEvent->GetCurrentEventType());
        if (!Hub::DungeonModeActive) NotePlace(*gamePlace);  // he may be back in a weekend
        co_await CarRoadTrafficFreshBuild();
        if (Hub::FormulaActive) Hub::EnableF1Car();
        StartIdle();
        Hub::ResumeGame();
    }
    if (isWeekendOver)
        Hub::ShowLockedButtonInfo(endsRace ? "WEEKEND OVER: RACE ENDED" : "WEEKEND OVER: BACK HOME");
    // These screens come after StartIdle, whose change to the Idle screen would otherwise replace
    // them.
    GiveLevelReward();
    ShowLadderAfterWin();
    if (reason.dungeonCompleted) Hub::ChangeScreen(ScreenType::DungeonMenu);
    if (reason.dungeonStarted) Hub::DungeonLevelStarted();
}

/// Who has beaten a rival sees who is next, on the ladder or in the collection book.
void GameBuilder::ShowLadderAfterWin() {
    // The book's rival data is emptied even when no win is waiting, so it can't send a later win
    // to the wrong screen.
    const bool isFromBook = std::exchange(Hub::CollectionBookCurrentRivalRaceData, nullptr);
    if (!rivalRaceCompleteAnimation->Value()) return;
    Hub::ChangeScreen(isFromBook ? ScreenType::CollectionBookScreen : ScreenType::RaceRivalPopup);
    // Clearing the mark keeps the next build from showing the ladder again for the same win.
    rivalRaceCompleteAnimation->SetValue(false);
}

void GameBuilder::GiveLevelReward() {
    // An early return here leaves Hub::GiveLevelRewards as it is, so a reward that comes up during
    // a weekend can still be given by a later call outside it.
    if (Hub::WeekendEventLoaded || levelRewards->IsLevelCompleteRewardClaimed()) return;
    // The flag is used up by the exchange. If it was true, AreRewardsDue isn't asked; if it was
    // false, that answer decides.
    if (!std::exchange(Hub::GiveLevelRewards, false) && !levelRewards->AreRewardsDue()) return;
    Hub::ChangeScreen(ScreenType::LevelRewards);
    if (levelRewards->TakeOpeningBonus())
        Hub::AddSoftCurrency(Hub::GetCardEffectValue(CardUpgradeType::OpeningBonus));
}

// The common ending of FetchBuild, ArcadeBuild and WeekendBuild. They call it after LoadLevel, so
// car and traffic are built with the new level's settings in place.
Task<> GameBuilder::BuildAndLeaveGarage() {
    co_await CarRoadTrafficFreshBuild();
    Hub::ChangeScreen(ScreenType::Idle);
    Hub::GameStarted = true;
    Hub::StartGame();
    co_await NextFrame();
    LeaveGarage();
}

void GameBuilder::LeaveGarage() {
    Hub::OnGarageClosed();
    Hub::IsGarageOpened = Hub::StartOrderOpened = false;
    Hub::ResumeGame();
}

Task<> GameBuilder::FetchBuild() {
    BeginIdling();
    Cover();
    Hub::CloseFinishLine();
    co_await Covered();
    Hub::ChangeSceneAdditive(SceneType::Main);
    LoadLevel(EventTypes::None);
    co_await BuildAndLeaveGarage();
}

Task<> GameBuilder::ArcadeBuild() {
    BeginIdling();
    Cover();
    co_await Covered();
    // Unlike in FetchBuild, the finish line is closed after Covered, thus out of the player's
    // sight.
    Hub::CloseFinishLine();
    Hub::ChangeSceneAdditive(SceneType::Main);
    LoadLevel(currentEvent->GetCurrentEventType());
    co_await BuildAndLeaveGarage();
    co_await Frames(2);
    ShowLadderAfterWin();
}

Task<> GameBuilder::WeekendBuild() {
    NotePlace(*gamePlace);
    // Load, change, save, in this order: LoadLevel loads the parameters again further down, and
    // values that weren't saved could be lost there. Both IDs take the event's car.
    Hub::LoadParameterAssets();
    currentLevelID->SetValue(currentEventCarId->Value());
    carID->SetValue(currentEventCarId->Value());
    SaveSystem::SaveCommonParameterAssets();
    BeginIdling();
    Cover();
    co_await Covered();
    Hub::UnloadScenes({SceneType::Garage});
    Hub::LoadSceneAdditive(SceneType::EventGarage, false);
    Hub::CloseFinishLine();
    Hub::ChangeSceneAdditive(SceneType::Main);
    LoadLevel(currentEvent->GetCurrentEventType());
    co_await BuildAndLeaveGarage();
}

Task<> GameBuilder::RaceBuild() {
    RaceHub::RaceFinishedBool = false;  // else who has raced before could not give up
    Cover();
    if (Hub::FormulaActive) Hub::DisableF1Car();
    co_await Covered();
    Hub::ChangeSceneAdditive(SceneType::Main);
    LoadLevel(currentEvent->GetCurrentEventType());
    Hub::RaceLaunch = false;
    // With true, the race becomes active before traffic is made, and raceMode survives for the
    // choices below.
    co_await CarRoadTrafficFreshBuild(true);

    staminaValue->SetValue(0);
    Hub::ChangeScreen(ScreenType::RaceScreen);
    trafficBuilder->ShowFinishLine();
    co_await NextFrame();
    rivalRaceCompleteAnimation->SetValue(false);
    Hub::GameStarted = true;
    Hub::StartGame();
    co_await NextFrame();
    LeaveGarage();
    const bool isRivalRace = raceMode->Value() == RaceMode::Rivalry;
    Hub::RaceStarted(isRivalRace ? rivalFunnel->GetCurrentRaceDistance() : raceFunnel->GetDistanceToFinish());
    isRivalRace ? TellRivalRaceStart("rivRaceStart") : TellRaceStart();
}

void GameBuilder::TellRaceStart() {
    raceCarPower->SetValue(levelSettings->GetCarRating());
    NotePlace(*timeRacePlace);
    PipwhistleAPI::TrackEvent("timeRaceStart");
}

// Outside a weekend the place is "idle", within one it is the event's own. If a weekend is loaded
// but its event isn't found, the parameter keeps its former value.
void GameBuilder::NotePlace(GenericParameter<std::string>& place) const {
    if (!Hub::WeekendEventLoaded) return place.SetValue("idle");
    if (const WeekendEvent* weekend = WeekendEvent::Find(currentEvent->GetCurrentEventType()))
        place.SetValue(weekend->place);
}

void GameBuilder::ExitWeekendEvent() {
    gamePlace->SetValue("idle");
    // The same load, change and save as in WeekendBuild, here to return from the event's car to
    // the last one selected. The build is started last because its LoadLevel loads the parameters
    // again.
    Hub::LoadParameterAssets();
    currentLevelID->SetValue(lastSelectedActiveCarID->Value());
    SaveSystem::SaveCommonParameterAssets();
    StartIdleForNewCar(true);
}
