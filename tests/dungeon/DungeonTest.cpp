/*
 * Plays the dungeon mode from its menu to its reward or failure by pressing buttons and letting
 * game time pass. Enter carries a test from the menu into a running dungeon; from there a test may
 * finish the car with CompleteTuning, let the countdown run out, or both. Results are read back
 * from the Hub's shared state, from named parameters in the container and from labels on screen,
 * mostly after a wait that gives the screens time to follow.
 */
#include <fmt/format.h>

#include "GameTest.h"
#include "Tuning.h"
#include "core/hub/InventoryEventManager.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/FormulaCar.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tuning.h"
#include "core/hub/events/Tutorials.h"
#include "core/interfaces/IAdManager.h"
#include "core/interfaces/IFeatureDataProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/save/SaveSystem.h"
#include "core/time/Orrick.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "platform/injection/Container.h"
#include "platform/input/Input.h"
#include "platform/storage/Preferences.h"
#include "platform/ui/CanvasGroup.h"

namespace Hub = Managers::EventManager;
using OrrickSDK::Orrick;

namespace {

struct DungeonTest : GameTest {
    DungeonTest() {
        PlayToTheRoad();
        Play(3);
    }
    static double Keys() { return Hub::GetTotalDungeonKeyAmount(); }
    // The name must belong to a registered int parameter, because the result of Find is
    // dereferenced without a check.
    static GenericParameter<int>& Number(const char* name) {
        return *Container::Root().Find<GenericParameter<int>>(name);
    }
    void Press(const char* button) {
        EXPECT_TRUE(Taps::Press(button)) << button;
        Play(0.5);
    }
    // Pass false to leave the guide unseen, so that it appears inside. An ASSERT that fails here
    // returns from this helper only; the calling test goes on.
    void Enter(bool isKnown = true) {
        if (isKnown) Hub::CompleteSpesificTutorial(TutorialType::DungeonInsideInfo);
        Hub::ChangeScreen(ScreenType::DungeonMenu);
        Play(0.5);
        Press("DungeonMenu/Panel/Enter");
        Play(6);
        ASSERT_TRUE(Hub::DungeonModeActive);
        ASSERT_EQ(Hub::RecentMainScreen, ScreenType::Idle);
    }
};

TEST_F(DungeonTest, EachDayBringsTwoKeysWhateverIsLeft) {
    EXPECT_EQ(Keys(), 2);
    // These 3 join the 2 of the day, and the shop key is counted apart: 2 + 3 + 1 = 6 after the
    // restart. The next day sets the first pile back to 2 and leaves the shop key, so 2 + 1 = 3.
    Hub::AddDungeonKey(3);
    Hub::AddDungeonKeyShop(1);
    Restart();
    PlayToTheRoad();
    Play(3);
    EXPECT_EQ(Keys(), 6);
    Orrick::AddDay(1);
    Play(2);
    EXPECT_EQ(Keys(), 3);
    EXPECT_EQ(Number("DailyDungeonRWCount").Value(), 2);

    Preferences::Set("DailyAward.LastDay", "no day");
    const LogCapture damaged;  // the day that can't be read
    Restart();
    PlayToTheRoad();
    Play(3);
    EXPECT_EQ(Keys(), 3);
}

TEST_F(DungeonTest, TheRaceCarStaysOutsideAndOnlyThereIsInTheWay) {
    Hub::ChangeScreen(ScreenType::DungeonMenu);
    Play(0.5);
    Hub::FormulaActive = true;  // its ad has ended only now
    Press("DungeonMenu/Panel/Enter");
    Play(1);
    EXPECT_FALSE(Hub::DungeonModeActive);
    Get<Interfaces::IFeatureDataProvider>().FeatureUnlocked(FeatureType::SpecialEventButton);
    Number("ReachedMaxLevelID").SetValue(10);
    // The race car is still active here. Rivals and Book must open all the same, while Dungeon has
    // to leave the player on the event screen where he pressed it.
    for (const auto& [mode, screen] : {std::pair("Rivals", ScreenType::RaceRivalPopup),
                                       {"Dungeon", ScreenType::SpecialEventScreen},
                                       {"Book", ScreenType::CollectionBookScreen}}) {
        Hub::ChangeScreen(ScreenType::Idle);
        Hub::ChangeScreen(ScreenType::SpecialEventScreen);
        Play(0.5);
        Press(fmt::format("SpecialEventScreen/Panel/{}/Enter", mode).c_str());
        EXPECT_EQ(Hub::RecentPopupScreen, screen);
    }
}

TEST_F(DungeonTest, TheGuideExplainsTheFirstRun) {
    Enter(false);
    Press("TutorialScreen/Box/Next");
    Play(1);
    EXPECT_TRUE(Hub::IsTutorialCompleted(TutorialType::DungeonInsideInfo));
    DriveFor(2);
    EXPECT_GT(Get<GenericParameter<float>>("Speed").Value(), 0);
}

TEST_F(DungeonTest, ThePlayerDrivesWhetherOrNotTheAutopilotDoesOutside) {
    Container::Root().Find<GenericParameter<bool>>("AutoBot")->SetValue(true);
    Enter();
    Play(5);
    const auto* settings = Find("DungeonIdle/Panel/Settings").GetComponent<CanvasGroup>();
    EXPECT_TRUE(!settings || settings->Alpha() == 1);  // he rests
    Press("DungeonIdle/Panel/TuningButton/Open");
    // No Ended follows, so finger 1 is still down when the throttle is read. The touch also has to
    // bring the upgrade panel back in place of the tuning he had opened.
    Input::TouchChanged(1, TouchPhase::Began, Input::ScreenSize() * glm::vec2(0.5f, 0.5f));
    Play(0.2);
    EXPECT_TRUE(Container::Root().Find<GenericParameter<bool>>("CarThrottleInput")->Value());
    EXPECT_EQ(Hub::CurrentPanelType, PanelType::Upgrade);
}

TEST_F(DungeonTest, ACompleteCarGivesThingsAndTheNextLevelForOneKey) {
    Enter();
    EXPECT_GT(Hub::GetRemainingDungeonDuration(), 200);
    const auto isShown = [](const char* control) {
        return World::FindObject(std::string("DungeonIdle/Panel/") + control + "/QuestHint/Frame") != nullptr;
    };
    Press("DungeonIdle/Panel/Run/Help");
    EXPECT_TRUE(isShown("TuningButton/Open"));
    Press("DungeonIdle/Panel/TuningButton/Open");
    Play(5);
    Press("DungeonIdle/Panel/Run/Help");
    EXPECT_TRUE(isShown("TuningButton/Open"));  // which the steps of tuning had hidden
    CompleteTuning();
    const size_t owned = InventorySystem::InventoryEventManager::GetPlayerInventory().size();
    // Waits out the countdown although the car is complete: the end must bring rewards, not the
    // failure screen. The things are in the inventory before Claim is pressed, but the key is
    // taken only afterwards, so 2 becomes 1 on the way out.
    Play(Hub::GetRemainingDungeonDuration() + 3);
    EXPECT_GT(InventorySystem::InventoryEventManager::GetPlayerInventory().size(), owned);
    EXPECT_EQ(Keys(), 2);
    Press("DungeonRewards/Panel/Claim");
    Play(6);
    EXPECT_EQ(Keys(), 1);
    EXPECT_FALSE(Hub::DungeonModeActive);
    EXPECT_EQ(Hub::RecentPopupScreen, ScreenType::DungeonMenu);
    EXPECT_EQ(Number("CurrentDungeonLevelID").Value(), 2);
    EXPECT_EQ(Number("restoLastLvl").Value(), 1);  // which "restoComp" tells

    // Level 2 is now the highest, so the skip finishes level 1 again. It takes the last key and
    // leaves the current level at 2.
    Press("DungeonMenu/Panel/Skip");  // the highest level can't be skipped
    Play(2);
    EXPECT_EQ(TextOf("DungeonRewards/Panel/Title"), "Level 1 completed!");
    Press("DungeonRewards/Panel/Claim");
    EXPECT_EQ(Keys(), 0);
    EXPECT_EQ(Number("CurrentDungeonLevelID").Value(), 2);

    const auto& skip = *Find("DungeonMenu/Panel/Skip").GetComponent<Button>();
    // With no keys left, ads pay for two more skips, after which the button must go dead.
    for (int ads = 0; ads < 2; ads++) {
        EXPECT_TRUE(skip.IsInteractable());
        Press("DungeonMenu/Panel/Skip");
        Play(5);
        Press("DungeonRewards/Panel/Claim");
        Play(2);
    }
    EXPECT_FALSE(skip.IsInteractable());
}

TEST_F(DungeonTest, ItOffersNothingThatItTakesAwayAgainAndTheLastStepShowsTheWayOn) {
    Container::Root().Find<Interfaces::IFeatureDataProvider>()->FeatureUnlocked(FeatureType::Garage);
    Enter();
    EXPECT_TRUE(World::FindObject("DungeonIdle/Panel/Run"));
    EXPECT_FALSE(World::FindObject("DungeonIdle/Panel/Boosts"));
    EXPECT_FALSE(World::FindObject("DungeonIdle/Panel/RaceButton"));
    Hub::ChangeScreen(ScreenType::Shop);
    EXPECT_TRUE(World::FindObject("Shop/Panel/List/Content/Daily/Row1/Gold"));
    EXPECT_FALSE(World::FindObject("Shop/Panel/List/Content/Daily/Row1/CarChest"));

    Hub::ChangeScreen(ScreenType::Idle);
    Hub::OnPanelChanged(PanelType::Tuning);
    // An open tuning panel isn't enough: the button may appear only once the car is done.
    EXPECT_FALSE(World::FindObject("DungeonIdle/Panel/TuningButton/Complete"));
    CompleteTuning();
    Hub::TuningActionCompleted();
    EXPECT_TRUE(World::FindObject("DungeonIdle/Panel/TuningButton/Complete"));
}

TEST_F(DungeonTest, WhoIsTooLateKeepsHisKey) {
    Enter();
    Play(Hub::GetRemainingDungeonDuration() + 2);
    EXPECT_EQ(TextOf("DungeonFail/Panel/Text"), "Level 1 failed!");
    // The car is finished after the time has run out. Neither that, nor the return to Idle, nor
    // the completed action may turn the failure into a win, so the key stays and the level remains
    // 1.
    CompleteTuning();
    Hub::ChangeScreen(ScreenType::Idle);  // as an ad does that was open then
    Hub::TuningActionCompleted();
    Play(0.1);
    EXPECT_EQ(TextOf("DungeonFail/Panel/Text"), "Level 1 failed!");
    Press("DungeonFail/Panel/Exit");
    Play(6);
    EXPECT_FALSE(Hub::DungeonModeActive);
    EXPECT_EQ(Keys(), 2);
    EXPECT_EQ(Number("CurrentDungeonLevelID").Value(), 1);
}

}  // namespace
