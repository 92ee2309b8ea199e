/*
 * Keyboard shortcuts are pressed in a running game, and their effects are checked on the road, in
 * challenges, in a weekend event and in races. The fixture supplies the steps: Press sends a
 * combination and plays a moment, Open changes the screen, and PlayUntil waits for a state that
 * takes an unknown time. What a combination does can depend on the open screen, so the tests first
 * bring the game to the right place.
 */
#include "GameTest.h"
#include "core/data/events/CurrentEvent.h"
#include "core/data/events/WeekendEventSerializedData.h"
#include "core/hub/InventoryEventManager.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tutorials.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/ICarUpgrades.h"
#include "core/interfaces/IFeatureDataProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "core/vocabulary/Upgrades.h"
#include "platform/input/Input.h"
#include "quests/challenge/SevenDayChallengeManager.h"
#include "quests/daily/DailyMissionManager.h"
#include "races/entry/TimeRaces.h"

namespace Hub = Managers::EventManager;
using InventoryHub = InventorySystem::InventoryEventManager;

namespace {

struct HotkeyTest : GameTest {
    HotkeyTest() {
        PlayToTheRoad();
        Play(1);
    }
    template <class T>
    static T ValueOf(const char* parameter) {
        return Get<GenericParameter<T>>(parameter).Value();
    }
    // All keys go down in the order given and then come up in the same order, so the modifier must
    // be listed first. For Alt and U that is Alt down, U down, Alt up, U up. The play afterwards
    // gives the game time to react.
    void Press(std::initializer_list<Key> keys) {
        for (const bool isDown : {true, false})
            for (const Key key : keys) Input::KeyChanged(key, isDown);
        Play(0.1);
    }
    void Open(ScreenType screen) {
        Hub::ChangeScreen(screen);
        Play(0.5);
    }
    template <class Condition>
    void PlayUntil(Condition condition) {
        // The condition is tested before each step, so one that holds already costs no time. The
        // limit is 300 steps of 0.1 s, about 30 s of play.
        for (int step = 0; !condition() && step < 300; step++) Play(0.1);
        // The assertion leaves just this helper; the calling test is marked as failed but goes on.
        ASSERT_TRUE(condition());
    }
};

}  // namespace

TEST_F(HotkeyTest, OnTheRoad) {
    Press({Key::Alt, Key('u')});
    for (const auto upgrade : {CarUpgradeCondition_A::STAMINA, CarUpgradeCondition_A::TOPSPEED})
        EXPECT_TRUE(Get<Interfaces::ICarUpgrades>().IsMaximized(upgrade));

    // Chests may be waiting already, so the five key presses are measured against this count.
    const int chests = InventoryHub::GetQueuedChestCount();
    for (const char key : {'z', 'x', 'c', 'v', 'b'}) Press({Key::Alt, Key(key)});
    EXPECT_EQ(InventoryHub::GetQueuedChestCount(), chests + 5);

    Press({Key::Shift, Key::Back});
    EXPECT_TRUE(ValueOf<bool>("AutoDrive"));
    // The same combination again, which takes back the auto drive just switched on.
    Press({Key::Shift, Key::Back});
    Press({Key::Shift, Key('s')});
    EXPECT_FALSE(ValueOf<bool>("ReleaseInputRequest"));

    Press({Key::Shift, Key('c')});
    EXPECT_EQ(Hub::RecentPopupScreen, ScreenType::ChestOfferPopup);
}

TEST_F(HotkeyTest, InChallenges) {
    Open(ScreenType::SevenDayChallenge);
    const auto& challenge = Get<SevenDayChallenge::SevenDayChallengeManager>();
    EXPECT_FALSE(challenge.HasDayNotification(1));
    Press({Key::Alt, Key('c')});
    EXPECT_TRUE(std::ranges::all_of(challenge.QuestsOf(1),
                                    [&](const auto& quest) { return challenge.IsReached(quest); }));
    Press({Key::Alt, Key('r')});
    EXPECT_FALSE(challenge.HasDayNotification(1));

    using DailyMission::DailyMissionManager;
    Open(ScreenType::DailyMission);
    const auto& missions = Get<DailyMissionManager>();
    // The combinations are the same as on the challenge screen, but with this screen open they
    // complete and reset the daily missions.
    Press({Key::Alt, Key('c')});
    EXPECT_TRUE(std::ranges::all_of(missions.Missions(), &DailyMission::DailyMissionRecord::IsReached));
    Press({Key::Alt, Key('r')});
    EXPECT_FALSE(std::ranges::any_of(missions.Missions(), &DailyMission::DailyMissionRecord::IsReached));
}

TEST_F(HotkeyTest, InAWeekendEvent) {
    // A Saturday at noon, so that a weekend is on. The date is set before the restart, because the
    // game takes it up when it is created.
    date = {2026, 3, 7, 12};
    Restart();
    PlayToTheRoad();
    Get<Interfaces::IFeatureDataProvider>().FeatureUnlocked(FeatureType::Events);
    Hub::WeekendEventLoaded = true;
    Hub::BuildWeekendEvent();
    PlayUntil([] { return Hub::WeekendEventLoaded && Hub::GameStarted; });
    Play(3);
    Press({Key::Shift, Key('m')});
    Play(1);
    const std::string& key = Get<Events::CurrentEvent>().event->UniqueKey;
    // The result is read from the save under the event's own key, so the shortcut must have stored
    // it and not just changed the running event.
    EXPECT_TRUE(Managers::SaveSystem::Load<WeekendEventSerializedData>(key).AllChallengeCompleted());
}

TEST_F(HotkeyTest, InRaces) {
    Hub::CompleteSpesificTutorial(TutorialType::RaceInsideInfo);
    for (const auto& [key, end] :
         {std::pair('g', ScreenType::RaceWinScreen), {'f', ScreenType::RaceFailScreen}}) {
        Get<Race::TimeRaces>().Enter();
        PlayUntil([] { return Hub::RaceLaunch; });
        Press({Key::Shift, Key(key)});
        // The init capture gives the lambda its own copy of the structured binding.
        PlayUntil([end = end] { return Hub::RecentMainScreen == end; });
        // The race is left and the idle screen awaited before the next round, so the second race
        // starts from the same state as the first.
        Get<Race::TimeRaces>().Leave();
        PlayUntil([] { return Hub::RecentMainScreen == ScreenType::Idle; });
        Play(3);
    }
}
