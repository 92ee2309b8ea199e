/*
 * Developer console actions are run by name in a full game, and their effects are read back
 * through the event hub, the parameters and the providers. Every test begins on the road, since
 * the fixture's constructor plays up to there. Actions that work on an open screen, tab or
 * selected car need that state first, so the tests change screens and let some time pass between
 * steps. The last test goes through the settings screen as a player would and checks how the
 * console's password is compared and kept.
 */
#include "GameTest.h"
#include "core/data/levels/CollectionBookData.h"
#include "core/data/tables/rows/Races.h"
#include "core/hub/InventoryEventManager.h"
#include "core/hub/QuestEventManager.h"
#include "core/hub/events/Cards.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/DeveloperTools.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Sounds.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/ICollectionBookFunnel.h"
#include "core/interfaces/IRaceFunnelDataProvider.h"
#include "core/interfaces/IRivalFunnelDataProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Cards.h"
#include "core/vocabulary/Driving.h"
#include "core/vocabulary/Items.h"
#include "core/vocabulary/Races.h"
#include "core/vocabulary/Screens.h"
#include "platform/injection/Container.h"
#include "platform/input/Input.h"
#include "platform/log/Log.h"
#include "platform/storage/Preferences.h"
#include "platform/text/Digest.h"
#include "platform/ui/CanvasGroup.h"
#include "publishing/RemoteValues.h"
#include "publishing/debug/DebugConsole.h"
#include "publishing/debug/DebugConsoleView.h"
#include "quests/daily/DailyMissionManager.h"

namespace Hub = Managers::EventManager;
using InventoryHub = InventorySystem::InventoryEventManager;

namespace {

struct ConsoleTest : GameTest {
    ConsoleTest() { PlayToTheRoad(); }

    template <class T>
    static GenericParameter<T>& Parameter(const char* name) {
        return Get<GenericParameter<T>>(name);
    }
    // Looks through the registered methods for an exact name in the Default category and runs the
    // first match. It returns at once, so the loop does not go on over a list that the action may
    // have changed. An unknown name fails the test but does not stop it.
    static void Do(const std::string& name) {
        for (const DebugConsole::Method& method : Get<DebugConsole>().Methods())
            if (method.category == "Default" && method.name == name) return method.run();
        ADD_FAILURE() << "There is no " << name;
    }
};

}  // namespace

TEST_F(ConsoleTest, GivesAndTakesMoney) {
    const struct {
        // A null reset stands for a currency that has no reset action; the loop below skips that
        // part for it.
        const char *add, *reset;
        std::function<double()> balance;
        double amount;
    } currencies[] = {
        {"Add Soft Currency", "Reset Soft Currency", [] { return Hub::GetSoftCurrency(); }, 1e19},
        {"Add Hard Currency", "Reset Hard Currency", [] { return Hub::GetHardCurrency(); }, 1e5},
        {"Add Upgrade Currency", nullptr, [] { return Hub::GetUpgradeCurrency(); }, 1e6},
        {"Add Merchant Currency", nullptr, [] { return Parameter<double>("MerchantCurrency").Value(); }, 1e6},
        {"Add Driver Token", "Reset Driver Token", [] { return Hub::GetDriverToken(); }, 99'999'999},
    };
    for (const auto& [add, reset, balance, amount] : currencies) {
        SCOPED_TRACE(add);
        const double before = balance();
        Do(add);
        // The tolerance grows with the amount, because doubles near 1e19 lie 2048 apart and small
        // balances vanish in the sum. For 1e19 it is 1e10, for 1e5 it is 0.0001.
        EXPECT_NEAR(balance(), before + amount, amount / 1e9);
        if (!reset) continue;
        // The second reset meets a balance that is 0 already and must leave it there.
        for (int twice = 0; twice < 2; twice++) {
            Do(reset);
            EXPECT_EQ(balance(), 0);
        }
    }
}

TEST_F(ConsoleTest, WinsRacesAndCompletesWhatIsAsked) {
    auto& races = Get<Race::RaceFunnel::Interface::IRaceFunnelDataProvider>();
    auto& rivals = Get<Race::RivalFunnel::Interface::IRivalFunnelDataProvider>();
    for (int i = 1; i <= 3; i++) {  // there are two races
        Do("Next Race");
        Do("Next Rival Race");
        // Completed races stop at the end of the list: 1, 2, 2 over the three rounds. Rival races
        // go on to 1, 2, 3.
        EXPECT_EQ(races.CompletedRaceCount(), std::min(i, 2));
        EXPECT_EQ(rivals.CompletedRaceCount(), i);
    }

    // The missions arrive some time after the start. Without the wait, all_of would hold for an
    // empty list and prove nothing.
    auto& missions = Get<DailyMission::DailyMissionManager>();
    while (missions.Missions().empty()) Play(0.1);
    Do("Complete All Daily Mission Quests");
    EXPECT_TRUE(std::ranges::all_of(missions.Missions(), &DailyMission::DailyMissionRecord::IsReached));

    Do("Complete Quests");
    Play(1);
    EXPECT_TRUE(World::FindObject("Idle/Panel/Quests/Card/Claim"));

    const int level = Parameter<int>("CurrentDungeonLevelID").Value();
    // The dungeon menu is opened before the action, and the level is compared with the one read
    // beforehand, so the start level does not matter.
    Hub::ChangeScreen(ScreenType::DungeonMenu);
    Play(0.5);
    Do("Next Dungeon Level");
    EXPECT_EQ(Parameter<int>("CurrentDungeonLevelID").Value(), level + 1);
    Hub::ChangeScreen(ScreenType::Idle);

    // The toggle is switched on before the screen opens, and the screen gets a second to settle
    // before the action asks for its selected car.
    Do("Collection: Toggle Unlock All Cars");
    Hub::ChangeScreen(ScreenType::CollectionBookScreen);
    Play(1);
    Do("Collection: Complete Selected Car Race");
    auto& book = Get<CollectionBook::ICollectionBookFunnel>();
    constexpr auto section = CollectionBook::CollectionEntryPoint::MainFunnel;
    const auto& carRaces = book.GetDataForEntryPoint(section).GetRivalsForLevel(1);
    // The race completed is expected to be the first one of level 1 in the main funnel, so this
    // relies on which car the screen selects by itself.
    EXPECT_TRUE(book.IsRaceCompleted(section, 1, carRaces.front().RaceFunnelId));
    Hub::ChangeScreen(ScreenType::Idle);

    auto& cars = Get<Interfaces::ICarModificationProvider>();
    Do("Complete All Tunings");
    Play(1);
    EXPECT_TRUE(cars.IsAllTuningCompleted(*cars.GetCurrentLevelData()));
}

TEST_F(ConsoleTest, UnlocksThings) {
    // The card has to be locked beforehand, or the check after the action would say nothing.
    EXPECT_FALSE(Hub::IsCardUnlocked(CardUpgradeType::MoneyPile));
    Do("Unlock All Cards");
    EXPECT_TRUE(Hub::IsCardUnlocked(CardUpgradeType::MoneyPile));

    Do("Unlock Driver Tabs");
    Hub::ChangeScreen(ScreenType::DriverScreen);
    constexpr auto tab = InventorySystem::ItemType::AccessoriesTab;
    // The next action adds to whichever tab is open, so the tab is activated first.
    InventoryHub::ActivateTab(tab);
    Do("Add Driver Item To Open Tab");
    EXPECT_EQ(InventoryHub::GetItemsByTab(tab).size(), 1);

    const size_t owned = InventoryHub::GetPlayerInventory().size();
    Do("Add All Driver Items");
    EXPECT_GT(InventoryHub::GetPlayerInventory().size(), owned + 40);

    auto& book = Get<CollectionBook::ICollectionBookFunnel>();
    // Each action flips its flag: the first round turns both on, the second turns both off again.
    for (const bool isOn : {true, false}) {
        Do("Collection: Toggle Unlock All Cars");
        Do("Collection: Toggle All Races Completed");
        EXPECT_EQ(book.TestUnlockAllCars(), isOn);
        EXPECT_EQ(book.TestAllRacesCompleted(), isOn);
    }

    Do("Unlock Contract Garage");
    // The level is read after a restart, so the unlock has to be in the saved data and not just in
    // the running game.
    Restart();
    PlayToTheRoad();
    EXPECT_EQ(Parameter<int>("CurrentLevelID").Value(), 24);
}

TEST_F(ConsoleTest, OpensScreensAndSwitchesTestsOn) {
    Do("Chest Pop Up");
    EXPECT_EQ(Hub::RecentPopupScreen, ScreenType::ChestOfferPopup);
    Hub::ChangeScreen(ScreenType::Idle);
    Play(1);
    Do("Trigger Offline Earning (Max Time)");
    EXPECT_EQ(Hub::RecentPopupScreen, ScreenType::OfflineEarning);
    Hub::ChangeScreen(ScreenType::Idle);

    Do("Trigger Freeze Stamina");
    EXPECT_TRUE(Parameter<bool>("FreezeStamina").Value());

    // The energy system is made active before its test area is toggled; the area then shows with
    // alpha 1 and hides with alpha 0.
    Parameter<bool>("EnergySystemActive").SetValue(true);
    for (const float alpha : {1, 0}) {
        Do("Toggle Energy System Test Area");
        EXPECT_EQ(Find("Idle/FuelTest").GetComponent<CanvasGroup>()->Alpha(), alpha);
    }

    auto& autoDrive = Parameter<bool>("AutoDrive");
    Do("Change Auto Drive State");
    EXPECT_TRUE(autoDrive.Value());
    // Auto drive presses the throttle during play, not at the moment of the switch, so a little
    // time has to pass.
    Play(0.2);
    EXPECT_TRUE(Parameter<bool>("CarThrottleInput").Value());
    Do("Change Auto Drive State");
    EXPECT_FALSE(autoDrive.Value());
    // Three fingers down together do the same as the console action: auto drive was off and is on
    // afterwards.
    for (int finger = 0; finger < 3; finger++)
        Input::TouchChanged(finger, TouchPhase::Began, Input::ScreenSize() * 0.5f);
    Play(0.1);
    EXPECT_TRUE(autoDrive.Value());

    LogCapture log;
    Do("Crash Analytics Auth Token");
    Play(0.5);
    EXPECT_EQ(log.Count("an auth token was received"), 1);

    Parameter<bool>("Vibration").SetValue(true);
    for (const char* logs : {"on", "off"}) {
        Do("Change Haptic Log State");
        Hub::HapticPulse(QX::Haptic::HapticType::Light);
        // The count is 1 in both rounds: the first pulse is logged, and the second, with logging
        // off, adds nothing to it.
        EXPECT_EQ(log.Count("TriggerHaptic: Light"), 1) << logs;
    }
}

TEST_F(ConsoleTest, AnActionTakesThePlaceOfTheOneBefore) {
    // Being static, the counter can be used by lambdas that capture nothing. It keeps its value
    // between runs of the test, hence the reset below.
    static int runs;
    runs = 0;
    const size_t before = Get<DebugConsole>().Methods().size();
    // Name and category together identify an action. The same pair replaces the old entry, so the
    // size stays and Do runs the counter instead of the clearing; the same name under another
    // category adds an entry.
    Hub::AddOrUpdateMethodToDebugConsole(
        "Clear Data", [] { runs++; }, "Default");
    EXPECT_EQ(Get<DebugConsole>().Methods().size(), before);
    Do("Clear Data");
    EXPECT_EQ(runs, 1);
    Hub::AddOrUpdateMethodToDebugConsole(
        "Clear Data", [] { runs++; }, "Another");
    EXPECT_EQ(Get<DebugConsole>().Methods().size(), before + 1);
}

TEST_F(ConsoleTest, ClearDataLeavesANewPlayer) {
    Hub::AddHardCurrency(1000);
    // A value far from the start value, so that the 1 expected after the restart shows that the
    // clearing worked.
    Parameter<int>("ReachedMaxLevelID").SetValue(7);
    Play(5);
    Do("Clear Data");
    Hub::AddHardCurrency(1000);  // what still runs must not bring anything back
    Play(5);
    Restart();
    PlayToTheRoad();
    EXPECT_EQ(Hub::GetHardCurrency(), 0);
    EXPECT_EQ(Parameter<int>("ReachedMaxLevelID").Value(), 1);
}

TEST_F(ConsoleTest, ThePasswordOpensItUntilThereIsAnother) {
    auto& remote = *Container::Root().Find<PipwhistleRemoteConfigs>();
    // Goes the whole way for each attempt: opens the settings, taps the pictures in this fixed
    // order, with Quality twice, then types into the password field and applies. The short plays
    // let the screen and the input catch up between steps.
    const auto enter = [&](const char* password) {
        Hub::ChangeScreen(ScreenType::Settings);
        Play(0.5);
        for (const char* picture : {"Speed", "Sound", "Quality", "Quality", "Music"})
            EXPECT_TRUE(Taps::Press("Settings/Panel/" + std::string(picture) + "/Icon"));
        EXPECT_TRUE(Taps::Press("Settings/DebugPassword/Input"));
        Input::TextTyped(password);
        Play(0.1);
        EXPECT_TRUE(Taps::Press("Settings/DebugPassword/Apply"));
        Play(0.1);
    };
    const auto isOpen = [] { return World::Find<DebugConsoleView>()->trigger->Object().IsActive(); };

    enter("");
    EXPECT_FALSE(isOpen());  // there is no password yet
    // A reference into the remote values: assigning to it changes what the game compares with. It
    // must not be used after the Erase at the end.
    std::string& right = remote.baseConfigs["srPass"];
    right = DebugConsole::TakePassword("Tarmac7");
    enter("tarmac");
    EXPECT_FALSE(isOpen());
    EXPECT_EQ(TextOf("Settings/DebugPassword/Input/Placeholder"), "OMG you hacked us!");
    // Capitals do not matter: the password is accepted in another case than the one it was set
    // with.
    enter("TARMAC7");
    EXPECT_TRUE(isOpen());
    // What is kept is a text of 64 characters, not the short password that was typed.
    EXPECT_EQ(Preferences::GetText("EnteredPassword").size(), 64u);
    EXPECT_TRUE(DebugConsole::KnowsPassword());

    right = DebugConsole::TakePassword("Gravel8");
    // A new password makes the kept entry worthless, so the player has to enter the new one.
    EXPECT_FALSE(DebugConsole::KnowsPassword());
    // Two older forms of the entry are still accepted, the plain password and a digest that kept
    // its capitals. Each is replaced by the digest of the password in small letters.
    for (const std::string& old :
         {std::string("Gravel8"), Digest("Gravel8")}) {  // as earlier versions kept it
        Preferences::Set("EnteredPassword", old);
        right = DebugConsole::TakePassword("Gravel8");
        EXPECT_TRUE(DebugConsole::KnowsPassword());
        EXPECT_EQ(Preferences::GetText("EnteredPassword"), Digest("gravel8"));
    }
    remote.baseConfigs.Erase("srPass");
}
