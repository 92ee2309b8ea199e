/*
 * Plays with random presses, holds, pauses, failing ads and lost networks, and checks that the
 * player gets back to driving. For each seed a test makes a player with Begin or BeginAfterWeeks,
 * perhaps takes him somewhere, and lets DoAnything loose on the game. Then GoOnUntilDriving, or
 * AutopilotDrives in the autopilot's test, judges the outcome. Random choices come from the seed,
 * and Note collects them in deeds, so a failure can be told with its seed and its story. Where a
 * test sets a date, it does so before the player is made, as the game starts on that date.
 */
#include <map>

#include "Damager.h"
#include "LongTimePlayer.h"
#include "ReachableButtons.h"
#include "core/hub/FreeMoment.h"
#include "core/hub/InventoryEventManager.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tutorials.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/IChestManager.h"
#include "core/parameters/GenericParameter.h"
#include "core/save/SaveSystem.h"
#include "core/util/CurrencyFormatter.h"
#include "core/vocabulary/Chests.h"
#include "core/vocabulary/Races.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "economy/currency/CurrencyIndicators.h"
#include "hall/HallDoor.h"
#include "platform/app/Frame.h"
#include "platform/device/Device.h"
#include "platform/injection/Container.h"
#include "platform/partners/TestPartners.h"
#include "platform/text/Format.h"
#include "platform/time/Clock.h"

namespace Hub = Managers::EventManager;
using DriverChest = InventorySystem::ChestType;

namespace {

/// Plays as a child does who was handed the phone: holds the road, and presses whatever else shows, new
/// things first.
class RestlessTest : public GameTest {
protected:
    /// A player who has come some way, and can buy.
    void Begin(int level) {
        // The program goes before its folder does, so that whatever it writes at its end is
        // removed too.
        game.reset();
        std::filesystem::remove_all(folder);
        // Together with the parity check below, this makes three kinds of player. Levels 4 or 8
        // are new players with their lessons done, 2 or 6 are not new and have them done, and odd
        // levels are not new and still get lessons. Tests that want no interruption choose 2 + 4 *
        // n.
        isNewPlayer = level % 4 == 0;
        Restart();
        PlayToTheRoad();
        for (const char* name : {"ReachedMaxLevelID", "LastSelectedActiveCarID"})
            Parameter<int>(name).SetValue(level);
        // Saved and then restarted, so that the game comes up with this level and car instead of
        // having them changed underneath it.
        Managers::SaveSystem::SaveCommonParameterAssets();
        Restart();
        PlayToTheRoad();
        if (level % 2 == 0) {  // the others are still told what there is
            for (const auto& lesson : EnumNamesOf(TutorialType{}).members)
                Hub::CompleteSpesificTutorial(static_cast<TutorialType>(lesson.value));
        }
        Hub::AddSoftCurrency(1e7);
        Hub::AddHardCurrency(5000);
        Hub::AddWrench(50);
        game->ShowTestCards();
        for (const auto chest :
             {DriverChest::RARE, DriverChest::EPIC, DriverChest::LEGEND, DriverChest::JAPAN})
            InventorySystem::InventoryEventManager::AddChestToQueue(chest, {}, true);
        // One fixture object serves all seeds of a test. Counts left from the last seed would
        // change what MostCurious picks, and a seed would no longer give the same run by itself.
        deeds.clear();
        pressed.clear();
    }

    void BeginAfterWeeks() {
        End();
        isNewPlayer = false;
        StoreLongTimePlayer(folder);
        Start();
        PlayToTheRoad();
        game->ShowTestCards();
        deeds.clear();
        pressed.clear();
    }

    void DoAnything(Random& random) {
        // The upper bound of Range is excluded for integers, so this happens in one round of five.
        // The next line puts the game away in one of thirty, for 1 to 1999 minutes, which can be
        // more than a day.
        if (random.Range(0, 5) == 0) SpoilAnAd(random);
        if (random.Range(0, 30) == 0) PutAway(60 * random.Range(1, 2000));
        bool& hasNetwork = Device::This().hasNetwork;
        // A network that is there is lost in one round of 40, and a lost one returns in one of
        // three. So an outage lasts three rounds on average, and about 7 % of the rounds are
        // without network.
        hasNetwork = hasNetwork ? random.Range(0, 40) > 0 : random.Range(0, 3) == 0;
        // Collected after the game may have been put away, since that can change what is on the
        // screen.
        const std::vector<Button*> buttons = ReachableButtons();
        if (buttons.empty() || random.Range(0, 4) == 0) {
            Note("holds the road");
            Taps::Drag(road, road + glm::vec2(0, 10), random.Range(2, 200));
        } else {
            const SceneObject& button = MostCurious(buttons, random);
            // Noted before the press, so that the story holds the deed even if the press itself
            // fails, and the path is read while the object surely exists.
            Note(PathOf(button));
            Taps::Press(button);
            if (random.Range(0, 4) == 0) {  // nothing came at once, so again
                Play(random.Range(0.02f, 0.25f));
                Note("again");
                // Taps the place instead of the button, as the first press may have removed it.
                // Whatever has come there meanwhile gets the tap.
                Taps::Tap(Input::MousePosition());
            }
        }
        // The pause may be almost nothing, so the next deed can fall into the middle of an
        // animation.
        Play(random.Range(0.0f, 1.5f));
    }

    /// The next one fails to load or to show, or is never heard of again.
    static void SpoilAnAd(Random& random) {
        // The cast is unchecked: it holds as long as the container has the test mediation under
        // this interface.
        auto& mediation = static_cast<TestAdMediation&>(*Container::Root().Find<IAdMediation>());
        TestFullScreenAds& ads = random.Range(0, 2) ? mediation.rewarded : mediation.interstitials;
        int* const troubles[] = {&ads.failingLoads, &ads.failingShows, &ads.silentLoads,
                                 &ads.silentShows,  &ads.lateShows,    &ads.endlessShows};
        *troubles[random.Range(0, 6)] = 1;
    }

    template <class Counter>
    static bool Shows(double amount) {
        // Texts are compared, not numbers, because a formatted amount may be rounded. Where no
        // such counter is found, all_of is true, so an absent counter is no failure.
        const std::string text = Utilities::CurrencyFormatter::Format(amount);
        return std::ranges::all_of(World::FindAll<Counter>(), [&text](const Counter* counter) {
            return counter->_currencyText->Text() == text;
        });
    }
    /// Whether each counter shows what the player has, as soon as nothing flies there any more.
    bool CountersAreTrue() {
        // A flying amount makes a counter lag behind, so there are 20 tries, a second apart. All
        // three have to be right in the same one.
        for (int i = 0; i < 20; i++) {
            Play(1);
            if (Shows<Indicators::SoftCurrencyIndicator>(Hub::GetSoftCurrency()) &&
                Shows<Indicators::HardCurrencyIndicator>(Hub::GetHardCurrency()) &&
                Shows<Indicators::WrenchIndicator>(Hub::GetWrenchCount()))
                return true;
        }
        return false;
    }

    void Kill() {
        // Read before End, because an orderly end may still save things that a killed game would
        // have lost. Putting this text back undoes that, and the next start finds what had been
        // written by now. The file must exist already.
        const std::string preferences = folder + "/preferences", left = *Files::Read(preferences);
        End();
        Files::Write(preferences, left);
        Start();
    }
    /// What belongs to no car.
    static std::string Possessions() {
        return Text::Format("{0} gold, {1} bolts, {2} tokens, {3} keys, {4} chests, {5} driver's chests",
                            Hub::GetHardCurrency(), Hub::GetUpgradeCurrency(), Hub::GetDriverToken(),
                            Hub::GetTotalDungeonKeyAmount(),
                            Container::Root().Find<ChestSystem::IChestManager>()->TotalChestCount(),
                            InventorySystem::InventoryEventManager::GetQueuedChestCount());
    }

    void TapAnywhere(Random& random) {
        const glm::vec2 screen = Input::ScreenSize();
        const glm::vec2 at{random.Range(0.0f, screen.x), random.Range(0.0f, screen.y)};
        Note(Text::Format("taps {0:F0}, {1:F0}", at.x, at.y));
        Taps::Tap(at);
        Play(random.Range(0.0f, 3.0f));
    }

    /// Whether a finger on the road makes the car drive.
    bool CanDrive() {
        // If a button lies on top there, the touch would press it, and the question would change
        // the game. Then the answer is no, without a touch.
        const std::vector<SceneObject*> hits = Ui::Raycast(road);
        if (!hits.empty() && hits.front()->GetComponentInParent<Button>()) return false;
        Input::TouchChanged(1, TouchPhase::Began, road);
        Play(1);
        // Read while the finger is still down. It is lifted before the result is returned, so no
        // touch is left over for the next deed.
        const bool drives = Parameter<bool>("CarThrottleInput").Value();
        Input::TouchChanged(1, TouchPhase::Ended, road);
        Play(0.1);
        return drives;
    }

    /// Whether the autopilot drives within a minute, unless something comes by itself.
    bool AutopilotDrives() {
        Parameter<bool>("AutoBot").SetValue(true);
        const auto& isHeld = Parameter<bool>("CarThrottleInput");
        // Ends at the first sign of throttle, or when something covers the road; both count as
        // success. The answer is false after a full minute on a clear road without throttle.
        for (int second = 0; second < 60 && IsRoadClear() && !isHeld.Value(); second++) Play(1);
        return isHeld.Value() || !IsRoadClear();
    }

    void GoOnUntilDriving(Random& random) {
        // These 150 rounds don't ask whether he can drive, so that he gets deep into the menus
        // first. Afterwards he has up to 500 more to find out, and is asked after each.
        for (int i = 0; i < 150 && !HasFailure(); i++) DoAnything(random);
        bool canDrive = CanDrive();
        for (int i = 0; i < 500 && !HasFailure() && !canDrive; i++) {
            DoAnything(random);
            canDrive = CanDrive();
        }
        EXPECT_TRUE(canDrive);
        EXPECT_TRUE(CountersAreTrue());
    }

    template <class T>
    static GenericParameter<T>& Parameter(std::string_view name) {
        return *Container::Root().Find<GenericParameter<T>>(name);
    }

    std::string deeds;  // for who looks for the reason
    void Note(std::string_view deed) { deeds += Text::Format("\n{0:F1} {1}", Clock::Time(), deed); }

private:
    // Holding the road and the check in CanDrive use the same point, so they meet the same
    // obstacles.
    static constexpr glm::vec2 road{540, 1000};

    const SceneObject& MostCurious(std::vector<Button*> buttons, Random& random) {
        // min_element takes the first of equals, so the shuffle decides between buttons pressed
        // equally often. With counts 2, 0 and 0 it is one of the two new ones. The list must not
        // be empty, which DoAnything sees to.
        random.Shuffle(buttons);
        const auto timesPressed = [this](const Button* button) { return pressed[PathOf(button->Object())]; };
        const SceneObject& object = (*std::ranges::min_element(buttons, {}, timesPressed))->Object();
        pressed[PathOf(object)]++;
        return object;
    }
    static std::string PathOf(const SceneObject& object) {
        // Goes up to the root and joins the names on the way back, as in "Panel/Close". Siblings
        // of the same name share a path, and so their count.
        return object.Parent() ? PathOf(*object.Parent()) + "/" + object.name : object.name;
    }
    // Keys are paths, not pointers, so a button keeps its count when its screen is closed and
    // built again.
    std::map<std::string, int> pressed;  // by path
};

TEST_F(RestlessTest, WhoeverPressesAnythingCanDriveOn) {
    for (const int seed : Damager::Seeds(3)) {
        Random random(seed);
        // Seed 9 gives 9 % 7 = 2 and so 3 March, five minutes before midnight.
        date = {2026, 3, 1 + seed % 7, 23, 55};  // with another event on each day, and a new day soon
        Begin(random.Range(1, 20));
        GoOnUntilDriving(random);
        ASSERT_FALSE(HasFailure()) << "with seed " << seed << ", after this:" << deeds;
    }
}

TEST_F(RestlessTest, WhoHasPlayedForWeeksCanDriveOn) {
    for (const int seed : Damager::Seeds(3)) {
        Random random(seed);
        // On a Saturday all worlds are open, and a weekend may end while he plays.
        date = seed % 2 ? DateTime{2026, 3, 7, 12} : DateTime{2026, 3, 8, 23, 55};
        BeginAfterWeeks();
        GoOnUntilDriving(random);
        ASSERT_FALSE(HasFailure()) << "with seed " << seed << ", after this:" << deeds;
    }
}

TEST_F(RestlessTest, TheAutopilotDrivesOnWhateverWasOpen) {
    for (const int seed : Damager::Seeds(3)) {
        Random random(seed);
        date = {2026, 3, 1 + seed % 7, 12};
        seed % 2 ? BeginAfterWeeks() : Begin(random.Range(1, 20));
        bool wasClear = true;
        for (int i = 0; i < 150 && !HasFailure(); i++) {
            DoAnything(random);
            // exchange returns how the road was after the previous deed and stores how it is now.
            // So the autopilot is tried when something was open a deed ago, and if the road is
            // still covered, AutopilotDrives accepts that at once.
            if (!std::exchange(wasClear, IsRoadClear())) EXPECT_TRUE(AutopilotDrives());
        }
        ASSERT_FALSE(HasFailure()) << "with seed " << seed << ", after this:" << deeds;
    }
}

/// Phones do that, most of all behind an ad.
TEST_F(RestlessTest, WhoseGameIsKilledAnywhereGoesOnWithAllThatHeHad) {
    for (const int seed : Damager::Seeds(3)) {
        Random random(seed);
        date = {2026, 3, 7, 12};
        seed % 2 ? BeginAfterWeeks() : Begin(random.Range(1, 20));
        for (int life = 0; life < 8 && !HasFailure(); life++) {
            // Kill has put a new program in place, which has to be told again.
            game->ShowTestCards();
            for (int i = random.Range(1, 40); i > 0 && !HasFailure(); i--) DoAnything(random);
            // Nothing is played between this and Kill, so a possession that the game shows but has
            // not written yet is missed after the start.
            const std::string had = Possessions();
            const bool isAnotherDay =
                random.Range(0, 4) == 0;  // also one that is long over: phones are wrong
            if (isAnotherDay) date = {2026, 3, random.Range(1, 29), random.Range(0, 24)};
            Note("is killed");
            Kill();
            PlayToTheRoad();
            // Another day may bring or renew things by itself, so the comparison holds for the
            // same day alone.
            if (!isAnotherDay) EXPECT_EQ(Possessions(), had);
        }
        game->ShowTestCards();
        GoOnUntilDriving(random);
        ASSERT_FALSE(HasFailure()) << "with seed " << seed << ", after this:" << deeds;
    }
}

TEST_F(RestlessTest, WhoeverPressesAnythingFindsOutOfTheHall) {
    for (const int seed : Damager::Seeds(3)) {
        Random random(seed);
        Begin(2 + 4 * random.Range(0, 5));  // no customer comes meanwhile
        Container::Root().Find<HallDoor>()->Enter();
        for (int i = 0; i < 40; i++) TapAnywhere(random);  // the floor, cars, panels
        GoOnUntilDriving(random);
        ASSERT_FALSE(HasFailure()) << "with seed " << seed << ", after this:" << deeds;
    }
}

TEST_F(RestlessTest, WhoeverPressesAnythingFindsBackFromWhereverHeGoes) {
    // The lambdas capture nothing, as they become plain function pointers. That is why they run
    // frames through Frame instead of the fixture's Play.
    const std::map<std::string, void (*)()> places{
        {"a weekend event",
         [] {
             Hub::ChangeScreen(ScreenType::EventPopup);
             Frame::RunFor(1);
             EXPECT_TRUE(Taps::Press("EventPopup/Panel/Column/Footer/WeekendFooter(Clone)/Enter"));
         }},
        {"the dungeon",
         [] {
             Hub::ChangeScreen(ScreenType::DungeonMenu);
             Frame::RunFor(0.5);
             EXPECT_TRUE(Taps::Press("DungeonMenu/Panel/Enter"));
         }},
        {"a race against a rival",
         [] {
             Parameter<RaceMode>("RaceMode").SetValue(RaceMode::Rivalry);
             Hub::BuildRace();
         }},
    };
    date = {2026, 3, 7, 12};  // a Saturday
    for (const int seed : Damager::Seeds(1)) {
        for (const auto& [place, enter] : places) {
            // Made anew for each place, so a place has the same choices whether or not others were
            // played before it.
            Random random(seed);
            Begin(2 + 4 * random.Range(0, 5));
            enter();
            Play(6);
            GoOnUntilDriving(random);
            ASSERT_FALSE(HasFailure()) << "in " << place << " with seed " << seed << ", after this:" << deeds;
        }
    }
}

}  // namespace
