/*
 * Plays a new player's first minutes and checks when lessons and hints appear, when they stay away
 * and that they lock nothing for good. Tests set upgrade levels or money directly, then press real
 * buttons by their paths and let time pass, as the hints depend on how long the player waits. Some
 * restart the game to see what is remembered.
 */
#include "GameTest.h"
#include "core/hub/QuestEventManager.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tutorials.h"
#include "core/hub/events/Upgrades.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "driving/ICarContext.h"
#include "platform/drawing/ModelView.h"
#include "platform/injection/Container.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/Ui.h"

namespace Hub = Managers::EventManager;

namespace {

struct FirstMinutesTest : GameTest {
    // Sets all three levels before telling anyone, so listeners see one change and no state in
    // between.
    static void SetUpgrades(int stamina, int topSpeed, int acceleration) {
        const std::pair<const char*, int> levels[] = {{"StaminaUpgradeLevel", stamina},
                                                      {"TopSpeedUpgradeLevel", topSpeed},
                                                      {"AccelerationUpgradeLevel", acceleration}};
        for (const auto& [name, level] : levels)
            Container::Root().Find<GenericParameter<int>>(name)->SetValue(level);
        Hub::OnUpgraded();
    }
    // Asks whether the object is allowed to be used, not whether it exists: a hidden button still
    // has to be found at its path.
    static bool IsHidden(const char* path) { return !CanvasGroup::Allow(Find(path)); }
};

TEST_F(FirstMinutesTest, AfterTheFirstUpgradeTheRustComesOffForNothing) {
    PlayToTheRoad();
    Play(0.5);
    // Looks up the car afresh on each call and reads the first material of its body, so it stays
    // right if the car is replaced.
    const auto rust = [] {
        SceneObject& car = *Container::Root().Find<Mechanic::Car::ICarContext>("Player")->Car;
        return car.Find("Body")->GetComponent<ModelView>()->Materials()[0].rust;
    };
    EXPECT_GT(rust(), 0.3f);
    EXPECT_FALSE(Hub::IsTutorialRunning);
    // One upgrade is enough to start the lesson. No money is added in this test, so the first
    // tuning step can only be bought if it costs nothing.
    SetUpgrades(2, 1, 1);
    Play(2);
    EXPECT_TRUE(Taps::Press("Idle/Panel/TuningButton/Open"));
    Play(2);
    EXPECT_TRUE(Taps::Press(*Find("Idle/Panel/Tuning/Steps").Children()[0]->Find("Buy")));
    Play(4);
    EXPECT_EQ(rust(), 0);
    EXPECT_FALSE(Hub::IsTutorialRunning);
    EXPECT_EQ(Hub::RecentPopupScreen, ScreenType::None);
}

TEST_F(FirstMinutesTest, WhoTakesTheRustOffByHimselfIsNotTold) {
    PlayToTheRoad();
    Play(0.5);
    EXPECT_TRUE(Taps::Press("Idle/Panel/TuningButton/Open"));
    Play(0.5);
    // Here the tuning comes before the upgrade, so the lesson must count as done when its moment
    // arrives.
    EXPECT_TRUE(Taps::Press(*Find("Idle/Panel/Tuning/Steps").Children()[0]->Find("Buy")));
    Play(4);
    SetUpgrades(2, 1, 1);
    Play(1);
    EXPECT_FALSE(Hub::IsTutorialRunning);
    EXPECT_TRUE(Hub::IsTutorialCompleted(TutorialType::FirstTuning));
}

TEST_F(FirstMinutesTest, WhoRestsWithMoneyInHisPocketIsShownWhatItIsFor) {
    PlayToTheRoad();
    // Time adds up over the calls: not shown after 9 seconds but shown after 2 more puts the wait
    // between 9 and 11.
    const auto isShown = [this](const std::string& button, double seconds) {
        Play(seconds);
        return World::FindObject("Idle/Panel/" + button + "/QuestHint/Frame") != nullptr;
    };
    // Gets the tuning lesson out of the way, which would otherwise come with the first upgrade.
    Hub::CompleteSpesificTutorial(TutorialType::FirstTuning);
    Hub::AddSoftCurrency(40);
    EXPECT_FALSE(isShown("Upgrades/Stamina", 9));
    EXPECT_TRUE(isShown("Upgrades/Stamina", 2));
    EXPECT_TRUE(Taps::Press("Idle/Panel/Upgrades/Stamina"));
    Hub::AddSoftCurrency(200);
    EXPECT_TRUE(
        isShown("Upgrades/Stamina", 1.5));  // he follows the hand; his quest needs it more than others
    Play(5);
    // An upgrade that didn't come from following the hint starts the long wait again: nothing
    // after 6 seconds, the hint after 11.
    Hub::OnUpgraded();
    Hub::OnUpgraded();  // and this he bought by himself
    EXPECT_FALSE(isShown("Upgrades/Stamina", 6));
    EXPECT_TRUE(isShown("Upgrades/Stamina", 5));
    QuestSystem::QuestEventManager::CompleteQuests();
    EXPECT_TRUE(isShown("Upgrades/TopSpeed", 10));  // now the cheapest counts

    Hub::CompleteSpesificTutorial(TutorialType::FirstUpgrade);
    // High levels and plenty of money leave the free tuning step as the next thing to point at,
    // and once that is bought, the income.
    SetUpgrades(15, 15, 15);
    Hub::AddSoftCurrency(1e6);
    EXPECT_TRUE(isShown("TuningButton/Open", 12));  // the first step is free
    EXPECT_TRUE(Taps::Press("Idle/Panel/TuningButton/Open"));
    Play(0.5);
    EXPECT_TRUE(Taps::Press(*Find("Idle/Panel/Tuning/Steps").Children()[0]->Find("Buy")));
    Play(4);
    EXPECT_TRUE(Taps::Press("Idle/Panel/TuningButton/Close"));
    EXPECT_TRUE(isShown("Income", 12));  // nothing else is left
    // From this level on, the hint for the income stays away too.
    Container::Root().Find<GenericParameter<int>>("ReachedMaxLevelID")->SetValue(3);
    Play(5);
    EXPECT_FALSE(isShown("Income", 12));
}

TEST_F(FirstMinutesTest, AChatLeadsFromTheThirdUpgradeToTheFirstGenerator) {
    PlayToTheRoad();
    Play(0.5);
    Hub::CompleteSpesificTutorial(TutorialType::FirstTuning);
    EXPECT_TRUE(IsHidden("Idle/Panel/Income"));
    // Two of the three are at level 2, which isn't enough; the chat starts when the third follows.
    SetUpgrades(2, 2, 1);
    EXPECT_FALSE(Hub::IsTutorialRunning);
    SetUpgrades(2, 2, 2);
    Play(2.5);
    EXPECT_TRUE(Hub::IsTutorialRunning);
    EXPECT_NE(TextOf("TutorialScreen/Box/Text"), "");
    // Looks at what lies foremost in the middle of the button. It is the button itself only if
    // neither the chat nor a popup covers it there.
    const auto isInFront = [] {
        const SceneObject& button = Find("Idle/Panel/Income");
        return Ui::Front(*Taps::MiddleOf(button)) == &button;
    };
    EXPECT_TRUE(isInFront());
    Hub::ChangeScreen(ScreenType::Connection);  // covers lessons, too
    EXPECT_FALSE(isInFront());
    Hub::HidePopupScreen(ScreenType::Connection);
    EXPECT_TRUE(Taps::Press("Idle/Panel/Income"));
    Play(1);
    EXPECT_EQ(Hub::RecentPopupScreen, ScreenType::UpgradeQuest);
    // Opening the screen isn't the end of the lesson; it goes on until something is bought there.
    EXPECT_TRUE(Hub::IsTutorialRunning);
    EXPECT_TRUE(Taps::Press(*Find("UpgradeQuest/Panel/Sections").GetComponentInChildren<Button>()));
    Play(1);
    EXPECT_FALSE(Hub::IsTutorialRunning);
    EXPECT_FALSE(World::FindObject("TutorialScreen"));

    Restart();
    PlayToTheRoad();
    Play(0.5);
    EXPECT_TRUE(Hub::IsTutorialCompleted(TutorialType::FirstUpgrade));
    EXPECT_FALSE(IsHidden("Idle/Panel/Income"));
    // The same levels that started the chat before must not start it again once it is completed
    // and saved.
    SetUpgrades(2, 2, 2);
    Play(1);
    EXPECT_FALSE(Hub::IsTutorialRunning);
}

TEST_F(FirstMinutesTest, WhoBuysOnAndLeavesDuringThatChatHearsItWhenHeComesBack) {
    PlayToTheRoad();
    Play(0.5);
    Hub::CompleteSpesificTutorial(TutorialType::FirstTuning);
    SetUpgrades(2, 2, 2);
    // By the restart the levels are past 2, 2, 2, so the chat must not depend on meeting exactly
    // those numbers.
    SetUpgrades(3, 3, 2);
    Hub::RemoveSoftCurrency(0);  // a purchase saves the levels
    Play(2.5);
    EXPECT_TRUE(Hub::IsTutorialRunning);
    Restart();
    PlayToTheRoad();
    Play(2.5);
    EXPECT_TRUE(Hub::IsTutorialRunning);
}

TEST_F(FirstMinutesTest, AScreenThatEndsTheChatLeavesNoButtonLocked) {
    PlayToTheRoad();
    Play(0.5);
    Hub::CompleteSpesificTutorial(TutorialType::FirstTuning);
    SetUpgrades(2, 2, 2);
    Play(2.5);
    // Opening the main screen again ends the chat early. The income button must then work as if
    // the lesson had been finished.
    Hub::ChangeScreen(ScreenType::Idle);
    Play(1);
    EXPECT_FALSE(Hub::IsTutorialRunning);
    EXPECT_TRUE(Taps::Press("Idle/Panel/Income"));
    EXPECT_EQ(Hub::RecentPopupScreen, ScreenType::UpgradeQuest);
}

TEST_F(FirstMinutesTest, WhoSkipsTheTutorialsMissesNoButton) {
    // Has to be set before the game starts, so that no lesson gets the chance to hide a button.
    Container::Root().Find<Interfaces::IGameSettingsProvider>()->DisableTutorial();
    PlayToTheRoad();
    Play(0.5);
    SetUpgrades(2, 2, 2);
    Play(1);
    EXPECT_FALSE(Hub::IsTutorialRunning);
    EXPECT_TRUE(Taps::Press("Idle/Panel/Income"));
}

TEST_F(FirstMinutesTest, WhoHoldsOnWithoutStaminaIsToldToRestAndWhenToGoOn) {
    PlayToTheRoad();
    const auto hint = [] {
        SceneObject& object = Find("Idle/Panel/Rest");
        return object.GetComponent<CanvasGroup>()->Alpha() > 0 ? object.GetComponent<Label>()->Text() : "";
    };
    // In each round the finger is down for 10 seconds: no hint after 3, "Let go to rest" at the
    // end, and "Hold!" two seconds after letting go. Round 2 opens the tuning panel on release, so
    // "Hold!" stays away. By round 6 the player has been told often enough and sees neither.
    for (int times = 1; times <= 6; times++) {
        Input::TouchChanged(1, TouchPhase::Began, Input::ScreenSize() * 0.5f);
        Play(3);
        EXPECT_EQ(hint(), "");
        Play(7);
        EXPECT_EQ(hint(), times < 6 ? "Let go to rest" : "");
        Input::TouchChanged(1, TouchPhase::Ended, Input::ScreenSize() * 0.5f);
        const bool tunes = times == 2;  // and has something else to do
        if (tunes) Hub::OnPanelChanged(PanelType::Tuning);
        Play(2);
        EXPECT_EQ(hint(), times < 6 && !tunes ? "Hold!" : "");
    }
}

TEST_F(FirstMinutesTest, WhoTouchesTheRoadWhileTheAutopilotDrivesIsToldNowAndThenWhoDrives) {
    PlayToTheRoad();
    // Static, so that the listener can count without capturing. It is set to 0 separately because
    // a static keeps its value if the test runs again.
    static int hints;
    hints = 0;
    Hub::ShowLockedButtonInfo.Add(+[](const std::string& /*message*/) { hints++; });
    auto& autopilot = *Container::Root().Find<GenericParameter<bool>>("AutoBot");
    const auto hintsAfter = [this](double seconds) {
        Play(seconds);
        Taps::Tap(Input::ScreenSize() * 0.5f);
        return hints;
    };
    EXPECT_EQ(hintsAfter(0), 0);
    autopilot.SetValue(true);
    EXPECT_EQ(hintsAfter(1), 1);
    // Only 20 seconds after the first hint, a second touch stays silent; 60 seconds later the next
    // hint may come.
    EXPECT_EQ(hintsAfter(20), 1);
    EXPECT_EQ(hintsAfter(60), 2);
    autopilot.SetValue(false);
    EXPECT_EQ(hintsAfter(60), 2);
}

TEST_F(FirstMinutesTest, TheHintToHoldTheScreenEndsForGoodWithTheFirstTouchOnTheRoad) {
    PlayToTheRoad();
    const auto* hint = Find("Idle/Panel/TapToStart").GetComponent<CanvasGroup>();
    EXPECT_EQ(hint->Alpha(), 1);
    // Presses on buttons are not touches on the road, so opening and closing a popup must leave
    // the hint visible.
    Taps::Press("Idle/Panel/Settings");
    Play(1);
    Taps::Press("Settings/Panel/Close");
    Play(1);
    EXPECT_EQ(hint->Alpha(), 1);
    Taps::Tap(Input::ScreenSize() * 0.5f);
    EXPECT_EQ(hint->Alpha(), 0);
    Restart();
    PlayToTheRoad();
    // The hint is looked up again, as the pointer from before belongs to the game that was ended.
    EXPECT_EQ(Find("Idle/Panel/TapToStart").GetComponent<CanvasGroup>()->Alpha(), 0);
}

}  // namespace
