/*
 * Plays the whole game from its start and checks how worlds are built, swapped and left: scenes,
 * cars, cameras, screens and saved parameters. Most tests play to the road, fire one of the hub's
 * build events, let some seconds pass and look at the state that remains. Where the order itself
 * matters, HearBuilds writes the hub's events into one string that is compared as a whole. Others
 * disturb a build, by a second request, a missing part or an event that ends midway, and expect
 * the game to end up on the road with one car.
 */
#include "GameTest.h"
#include "LiveEvent.h"
#include "core/data/looks/EnvironmentSettingsSO.h"
#include "core/data/looks/PlayerCarKeysHolder.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/PipwhistleAPI.h"
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Pause.h"
#include "core/hub/events/Scenes.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/ICustomerGarageDataProvider.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/ILevelDatabaseProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/LiveEvents.h"
#include "core/vocabulary/Races.h"
#include "core/vocabulary/Screens.h"
#include "driving/ICarContext.h"
#include "driving/effects/CarAssembly.h"
#include "driving/environment/PathFollowSplineIndicator.h"
#include "platform/device/Device.h"
#include "platform/drawing/CameraView.h"
#include "platform/injection/Container.h"
#include "platform/motion/SplinePath.h"
#include "platform/ui/Image.h"
#include "startup/SceneLoader.h"
#include "startup/world/GameBuilder.h"
#include "startup/world/RoadBuilder.h"

namespace Hub = Managers::EventManager;

namespace {

template <class T>
GenericParameter<T>& Parameter(const char* name) {
    // The parameter must be registered under exactly this name and type, as the result is used
    // unchecked.
    return *Container::Root().Find<GenericParameter<T>>(name);
}

// Lives outside the tests because the listeners below are plain function pointers and can't
// capture anything.
std::string heard;  // the hub's events, in their order

// The plus turns the lambda into a function pointer. Each entry ends with a space, so expected
// orders can be put together from pieces.
#define HEAR(event) Hub::event.Add(+[] { heard += #event " "; })
#define HEAR_WHICH(event, Type) \
    Hub::event.Add(+[](Type which) { heard += #event "(" + std::string(NameOf(which)) + ") "; })

// Call it before the events to be heard, as it records nothing from earlier. To look at a single
// build, clear `heard` first.
void HearBuilds() {
    HEAR(CarSoundOff);
    HEAR_WHICH(ChangeScreen, ScreenType);
    HEAR(ResetGame);
    HEAR(CloseFinishLine);
    HEAR_WHICH(UnloadScene, SceneType);
    // Writes down only the first scene of the list, and throws if the list is empty.
    Hub::UnloadScenes.Add(+[](const std::vector<SceneType>& scenes) {
        heard += "UnloadScenes(" + std::string(NameOf(scenes.at(0))) + ") ";
    });
    Hub::LoadSceneAdditive.Add(
        +[](SceneType scene, bool) { heard += "LoadSceneAdditive(" + std::string(NameOf(scene)) + ") "; });
    HEAR_WHICH(ChangeSceneAdditive, SceneType);
    HEAR(LoadParameterAssets);
    HEAR(PreviousCarDestroying);
    HEAR(EnvironmentInitialized);
    HEAR(PreStartGame);
    HEAR(StartGame);
    HEAR(ResumeGame);
    HEAR(OnGarageClosed);
    HEAR(DungeonLevelStarted);
}

// A plain variable for the same reason as `heard`: IsKitReady is added to the event as a bare
// function.
bool kitIsReady = false;
bool IsKitReady() { return kitIsReady; }

struct StartTest : GameTest {
    // Counts the open scenes of a kind, relying on a scene's index being the number of its
    // SceneType.
    static int ScenesOf(SceneType type) {
        return static_cast<int>(std::ranges::count(World::Scenes(), static_cast<int>(type), &Scene::index));
    }
    // Gives an empty name while the player has no car, so a comparison fails instead of crashing.
    // Names end in "(Clone)" because cars are made from templates.
    static std::string Car() {
        const SceneObject* car = Container::Root().Find<Mechanic::Car::ICarContext>("Player")->Car;
        return car ? car->name : "";
    }
};

TEST_F(StartTest, NothingGoesOnBeforeTheKitIsReady) {
    Play(1.0 / 60);
    PipwhistleAPI::IsInitialized.Add(IsKitReady);
    // Five seconds without an answer from the kit: the welcome must stay, and neither the managers
    // nor the session count may have begun.
    Play(5);
    EXPECT_TRUE(World::FindObject("Welcome"));
    EXPECT_FALSE(World::FindObject("Managers"));
    EXPECT_EQ(Parameter<int>("sessionCountKey").Value(), 0);
    kitIsReady = true;
    PlayToTheRoad();
    EXPECT_FALSE(World::FindObject("Welcome"));
    EXPECT_EQ(Hub::LastMainScreen, ScreenType::Loading);
    EXPECT_EQ(Hub::RecentMainScreen, ScreenType::Idle);
    // Init may still be on its way out when the road appears, so the scenes are counted a moment
    // later.
    Play(0.1);
    EXPECT_EQ(ScenesOf(SceneType::Init), 0);
    EXPECT_EQ(ScenesOf(SceneType::Main), 1);
    EXPECT_EQ(ScenesOf(SceneType::Garage), 1);
}

TEST_F(StartTest, TheLoadingBarFillsUntilTheRoadIsThere) {
    float filled = 0;
    while (!Hub::GameStarted) {
        Play(1.0 / 60);
        const SceneObject* bar = World::FindObject("Loading/Panel/Bar/Filler");
        // The bar disappears with its screen, so the last value seen is kept. It needn't reach 1,
        // since the road can appear between two looks.
        if (bar) filled = bar->Need<Image>().FillAmount();
    }
    EXPECT_GT(filled, 0.5f);
}

TEST_F(StartTest, EachStartCountsASession) {
    // The count comes through each Restart, so it has to be saved and loaded, and must go up by
    // exactly one per start.
    for (int session = 1; session <= 3; session++) {
        PlayToTheRoad();
        EXPECT_EQ(Parameter<int>("sessionCountKey").Value(), session);
        Restart();
    }
}

TEST_F(StartTest, ThereIsNeverMoreThanOneSceneOfAKind) {
    PlayToTheRoad();
    Play(0.1);
    const SceneType race = SceneType::RaceMechanics;
    // Four requests are made before any time passes, and only the third wants the scene active.
    // One scene must come of them, and the fourth, with false, must not take that wish back.
    for (int i = 0; i < 2; i++) {
        Hub::LoadSceneAdditive(race, i == 1);  // the second joins the first, and wants it active
        Hub::LoadSceneAdditive(race, false);
    }
    Play(0.1);
    EXPECT_EQ(ScenesOf(race), 1);
    EXPECT_EQ(World::ActiveScene().index, static_cast<int>(race));

    Hub::UnloadScene(race);
    // Unlike above, nobody asks for an active scene this time, so Main has to be the active one
    // after the swap.
    Hub::LoadSceneAdditive(race, false);  // waits until the old one is gone
    Play(0.1);
    EXPECT_EQ(ScenesOf(race), 1);
    EXPECT_EQ(World::ActiveScene().index, static_cast<int>(SceneType::Main));
    Hub::UnloadScene(race);
    Play(0.1);
    EXPECT_EQ(ScenesOf(race), 0);
}

TEST_F(StartTest, WithoutANetworkTheGameIsCoveredUntilItIsBack) {
    PlayToTheRoad();
    // Opened beforehand, to see that the message only covers a popup and gives it back as the
    // recent one.
    Hub::ChangeScreen(ScreenType::Settings);
    Device::This().hasNetwork = false;
    Play(9);  // it looks every four seconds
    EXPECT_EQ(Hub::RecentPopupScreen, ScreenType::Connection);
    EXPECT_EQ(Hub::RecentMainScreen, ScreenType::Idle);
    // Still without a network, so pressing the button must leave the message where it is.
    EXPECT_TRUE(Taps::Press("Connection/Panel/tryAgainButton"));
    Play(0.1);
    EXPECT_TRUE(Hub::IsScreenActive(ScreenType::Connection));
    Device::This().hasNetwork = true;
    EXPECT_TRUE(Taps::Press("Connection/Panel/tryAgainButton"));
    Play(0.1);
    EXPECT_FALSE(Hub::IsScreenActive(ScreenType::Connection));
    EXPECT_TRUE(Hub::IsScreenActive(ScreenType::Idle));
    EXPECT_TRUE(Hub::IsScreenActive(ScreenType::Settings));
    EXPECT_EQ(Hub::RecentPopupScreen, ScreenType::Settings);
    EXPECT_TRUE(Taps::Press("Settings/Panel/Close"));

    // In the first round the message is still open when the network returns, and closing it must
    // bring out Settings. In the second, a new Idle has already closed it, so the last
    // TryConnection finds no message and must not close Settings in its place.
    for (const bool isMessageGone : {false, true}) {  // each new main screen closes it
        Device::This().hasNetwork = false;
        Hub::TryConnection();
        if (isMessageGone) Hub::ChangeScreen(ScreenType::Idle);
        Hub::ChangeScreen(ScreenType::Settings);
        if (!isMessageGone) Hub::TryConnection();
        Device::This().hasNetwork = true;
        Hub::TryConnection();
        EXPECT_EQ(Hub::RecentPopupScreen, ScreenType::Settings) << "which came meanwhile";
        Hub::HidePopupScreen(ScreenType::Settings);
    }
}

TEST_F(StartTest, EachBuildHasItsOrder) {
    HearBuilds();
    // These pieces are shared by the builds below. RestartGame, for example, is newCar, fresh,
    // idle and "ResumeGame ": sound off, Transition, reset, finish line closed, then the
    // parameters, the old car, the environment and the start.
    const std::string fresh =
        "LoadParameterAssets PreviousCarDestroying EnvironmentInitialized PreStartGame ";
    const std::string cover = "ChangeScreen(Transition) ResetGame ";
    const std::string newCar = "CarSoundOff " + cover + "CloseFinishLine ";
    const std::string toMain = "OnGarageClosed ChangeSceneAdditive(Main) " + fresh;
    const std::string idle = "ChangeScreen(Idle) StartGame ";
    // The rows run in this order in one game. The first has no event and stands for the start of
    // the game itself; ExitWeekendEvent comes after BuildWeekendEvent because it expects to unload
    // the EventGarage that one loaded.
    const struct {
        Event<>* event;
        std::string order;
    } builds[] = {
        {nullptr, "ChangeScreen(Loading) " + fresh + "UnloadScenes(Init) " + idle},
        {&Hub::RestartGame, newCar + fresh + idle + "ResumeGame "},
        {&Hub::StartIdleWithNewCar, newCar + toMain + idle + "ResumeGame "},
        {&Hub::BuildDungeon, newCar + toMain + idle + "ResumeGame DungeonLevelStarted "},
        {&Hub::ExitDungeon, newCar + toMain + idle + "ResumeGame "},
        {&Hub::FetchAndBuild,
         cover + "CloseFinishLine ChangeSceneAdditive(Main) " + fresh + idle + "OnGarageClosed ResumeGame "},
        {&Hub::FetchAndBuildFromArcade,
         cover + "CloseFinishLine ChangeSceneAdditive(Main) " + fresh + idle + "OnGarageClosed ResumeGame "},
        {&Hub::BuildWeekendEvent, "LoadParameterAssets " + cover +
                                      "UnloadScenes(Garage) LoadSceneAdditive(EventGarage) "
                                      "CloseFinishLine ChangeSceneAdditive(Main) " +
                                      fresh + idle + "OnGarageClosed ResumeGame "},
        {&Hub::ExitWeekendEvent, "LoadParameterAssets " + newCar +
                                     "UnloadScenes(EventGarage) LoadSceneAdditive(Garage) " + toMain + idle +
                                     "ResumeGame "},
    };
    // Becomes empty when the spline is destroyed. Still having it after every later build shows
    // that the first environment is used again and not built anew.
    Ref<SplinePath> road;  // stays as long as the environment does
    for (const auto& [event, order] : builds) {
        heard.clear();
        if (event) (*event)();
        Play(2);
        EXPECT_EQ(heard, order);
        EXPECT_TRUE(Hub::GameStarted);
        // Only the events are fired here, without the flags of their modes, so even the dungeon
        // and the weekend event get the usual car.
        EXPECT_EQ(Car(), "PC_L001(Clone)");
        if (!event) road = World::Find<SplinePath>();
        EXPECT_TRUE(road);
    }
}

TEST_F(StartTest, EachModeHasItsWorld) {
    PlayToTheRoad();
    // Static, because RunEvent is given its address and may need it for as long as the event runs.
    static const ActiveEventInstance tokyo{.EventType = EventTypes::TokyoStreets};
    auto& place = *Container::Root().Find<Interfaces::ICurrentLevelProvider>();
    auto& customers = *Container::Root().Find<Interfaces::ICustomerGarageDataProvider>();
    auto& environments = *Container::Root().Find<Scriptables::EnvironmentSettingsSO>();
    Container::Root().Find<Interfaces::IGameSettingsProvider>()->SetQualityLevel(
        Utilities::QualityLevel::Low);
    // Each row starts in the world the one before has left, so entering and leaving a mode come in
    // pairs. `enter` sets the mode's flag and has to run before the build, which chooses car and
    // road by it.
    const struct {
        void (*enter)();
        Event<>& build;
        std::string car;
        EnvironmentType road;
    } modes[] = {
        {[] { Hub::WeekendEventLoaded = true; }, Hub::BuildWeekendEvent, "EC_J001(Clone)",
         EnvironmentType::Tokyo},
        {[] { Hub::WeekendEventLoaded = false; }, Hub::ExitWeekendEvent, "PC_L001(Clone)",
         EnvironmentType::Idle_1},
        {[] { Hub::DungeonModeActive = true; }, Hub::BuildDungeon, "DC_001(Clone)", EnvironmentType::Idle_1},
        {[] { Hub::DungeonModeActive = false; }, Hub::ExitDungeon, "PC_L001(Clone)", EnvironmentType::Idle_1},
    };
    RunEvent(&tokyo);
    for (const auto& [enter, build, car, road] : modes) {
        enter();
        build();
        Play(2);
        EXPECT_EQ(Car(), car);
        EXPECT_EQ(environments.CurrentEnvironmentType(), road) << car;
        // A second indicator would mean that the road of the previous mode is still there.
        EXPECT_EQ(World::FindAll<PathFollowSplineIndicator>().size(), 1u) << car;
        EXPECT_EQ(Hub::RecentMainScreen, ScreenType::Idle);
        EXPECT_TRUE(Hub::IsScreenActive(ScreenType::Idle)) << car;
        // The flag counts as 0 or 1 here: during the weekend event there is no Garage and one
        // EventGarage, otherwise the other way round.
        EXPECT_EQ(ScenesOf(SceneType::Garage), !Hub::WeekendEventLoaded);
        EXPECT_EQ(ScenesOf(SceneType::EventGarage), Hub::WeekendEventLoaded);
    }
    // In a customer's garage the car is that of the current level's CarType. The expected name is
    // looked up in the same tables, so it follows changes of the data.
    customers.JoinCustomerGarage();
    Hub::StartIdleWithNewCar();
    Play(2);
    EXPECT_EQ(Container::Root().Find<Mechanic::Car::ICarContext>("Player")->Car->name,
              Generated::PlayerCarKeysHolder::GetPlayerCarKeys(place.GetCurrentLevelData()->CarType).asset +
                  "(Clone)");
    customers.LeaveCustomerGarage();
    Hub::StartIdleWithNewCar();
    Play(2);
    EXPECT_EQ(Car(), "PC_L001(Clone)");
}

TEST_F(StartTest, TheCameraOfThePlaceShows) {
    PlayToTheRoad();
    Play(0.1);
    // Names the scene that owns the camera in use. It is asked right after the events, with no
    // time played, so the switch has to happen within them.
    const auto place = [] { return CameraView::Current()->Object().GetScene().name; };
    EXPECT_EQ(place(), "Main");
    // The second visit finds what the first one left behind, such as a camera that was put to
    // sleep and not woken.
    for (int visit = 0; visit < 2; visit++) {
        Hub::ChangeSceneAdditive(SceneType::Garage);
        Hub::OnGarageOpened();
        EXPECT_EQ(place(), "Garage");
        EXPECT_FALSE(World::FindObject("Camera"));
        Hub::ChangeSceneAdditive(SceneType::Main);
        Hub::OnGarageClosed();
        EXPECT_EQ(place(), "Main");
        EXPECT_TRUE(World::FindObject("GameBuilder(Clone)"));
    }
}

TEST_F(StartTest, ThePlayerGoesOnWithTheLastCarAndWithoutAnEarlyCustomerGarage) {
    PlayToTheRoad();
    // Level and car are both 3 and are loaded before the money is set, so the 777 is saved as that
    // car's.
    for (const char* level : {"CurrentLevelID", "LastSelectedActiveCarID"}) Parameter<int>(level).SetValue(3);
    Hub::LoadParameterAssets();
    Parameter<double>("SoftCurrency").SetValue(777);
    Managers::SaveSystem::SaveLevelParameterAssets();
    // Now the common save says level 5 while the last car is still 3. The next start must settle
    // this in favour of the car.
    Parameter<int>("CurrentLevelID").SetValue(5);
    Managers::SaveSystem::SaveCommonParameterAssets();
    Hub::LoadParameterAssets();  // only the first of a run corrects
    EXPECT_EQ(Parameter<int>("CurrentLevelID").Value(), 5);
    Restart();
    PlayToTheRoad();
    EXPECT_EQ(Parameter<int>("CurrentLevelID").Value(), 3);
    EXPECT_EQ(Parameter<double>("SoftCurrency").Value(), 777);  // that car's own money

    // With level 7 reached and the customer garage unlocked, the next start must put the player on
    // level 7, not on 3, and lock that garage again.
    Parameter<int>("ReachedMaxLevelID").SetValue(7);
    Container::Root().Find<Interfaces::ICustomerGarageDataProvider>()->UnlockCustomerGarage();
    Managers::SaveSystem::SaveCommonParameterAssets();
    Restart();
    PlayToTheRoad();
    EXPECT_EQ(Parameter<int>("CurrentLevelID").Value(), 7);
    EXPECT_FALSE(
        Container::Root().Find<Interfaces::ICustomerGarageDataProvider>()->CustomerGarageIsUnlocked());
    EXPECT_EQ(Car(), "PC_L007(Clone)");
}

TEST_F(StartTest, ASecondRestartIsDropped) {
    PlayToTheRoad();
    HearBuilds();
    Hub::RestartGame();
    Hub::RestartGame();
    Hub::StartIdleWithNewCar();
    Play(2);
    // First and last place are the same only if the game started no more than once. The space in
    // front keeps "PreStartGame" from matching.
    EXPECT_EQ(heard.find(" StartGame"), heard.rfind(" StartGame"));
}

TEST_F(StartTest, ABuildThatFailsEndsOnTheRoadAndLocksNothing) {
    PlayToTheRoad();
    auto& builder = *World::Find<GameBuilder>();
    // Keeps the real one, to be put back after the failure.
    const Ref<RoadBuilder> roadBuilder = builder.roadBuilder;
    for (const Event<>* build : {&Hub::RestartGame, &Hub::BuildRace}) {
        LogCapture log;
        // Without its road builder the next build has to fail partway.
        builder.roadBuilder = nullptr;
        (*build)();
        const auto errors = [&log] { return log.Count("", LogLevel::Error); };
        // Waits up to ten seconds for the first error, in small steps, so that the builder is
        // whole again soon after it.
        for (int i = 0; !errors() && i < 100; i++) Play(0.1);
        ASSERT_EQ(errors(), 1);
        // Must be back before the game recovers, since returning to the road needs it. A second
        // error would show that this build had failed as well.
        builder.roadBuilder = roadBuilder;
        Play(3);
        EXPECT_EQ(errors(), 1);
        EXPECT_EQ(Hub::RecentMainScreen, ScreenType::Idle);
        EXPECT_TRUE(Hub::GameStarted);
        EXPECT_EQ(World::ActiveScene().index, static_cast<int>(SceneType::Main));
    }
}

TEST_F(StartTest, WhoseEventEndsWhileARaceIsBuiltComesHome) {
    PlayToTheRoad();
    for (const RaceMode mode : {RaceMode::Rivalry, RaceMode::TimeAgainst}) {
        // Ends the event at once and at several moments of the build, to catch its different
        // stages. The eight rounds follow each other in one game, so one that leaves something
        // behind also spoils the next.
        for (const double later : {0.0, 0.5, 0.7, 1.0}) {
            Container::Root().Find<GenericParameter<RaceMode>>("RaceMode")->SetValue(mode);
            Hub::BuildRace();
            Play(later);
            Hub::ExitWeekendEvent();
            Play(6);
            EXPECT_EQ(Hub::RecentMainScreen, ScreenType::Idle) << later;
            EXPECT_EQ(World::ActiveScene().index, static_cast<int>(SceneType::Main)) << later;
            EXPECT_FALSE(Parameter<bool>("RaceActive").Value()) << later;
        }
    }
}

TEST_F(StartTest, FastSwitchingLeavesOneCar) {
    PlayToTheRoad();
    auto& level = Parameter<int>("CurrentLevelID");
    for (const int id : {2, 3, 4}) {
        level.SetValue(id);
        // FetchAndBuild loads the parameters anew, so a level that is set but not saved could be
        // lost.
        Managers::SaveSystem::SaveCommonParameterAssets();
        Hub::FetchAndBuild();  // doesn't wait for the one before
        Play(0.52);
    }
    Play(3);
    EXPECT_EQ(Car(), "PC_L004(Clone)");
    // The right name alone wouldn't show leftovers: the cars of levels 2 and 3 must be gone as
    // well.
    EXPECT_EQ(World::FindAll<CarAssembly>(true).size(), 1u);
}

}  // namespace
