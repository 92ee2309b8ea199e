/*
 * Plays the real game through its screens and events to check the two ways in which the driver
 * improves: lessons paid with arcade wrenches, and three skills paid with UpgradeCurrency. Each
 * test sets a balance, opens a screen, presses its buttons, and then compares the balance with
 * what the settings providers report. Time must be played after a press or a change of screen
 * before the result is read. Two tests also restart the game to see what the save has kept.
 */
#include "GameTest.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Drivers.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tuning.h"
#include "core/hub/events/Tutorials.h"
#include "core/interfaces/IGearSettingsProvider.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/interfaces/IPlayerUpgradeData.h"
#include "core/parameters/GenericParameter.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "hall/upgrades/DriverUpgrade.h"
#include "platform/ui/Button.h"

namespace Hub = Managers::EventManager;

namespace {

struct UpgradeTest : GameTest {
    UpgradeTest() {
        PlayToTheRoad();
        Hub::CompleteTutorial(TutorialType::FirstTuning);  // which would interrupt
    }

    // Returns the parameter itself and not its value, so tests can set a balance as well as read
    // it.
    static GenericParameter<double>& Balance(const char* id) { return Get<GenericParameter<double>>(id); }
    void Open(ScreenType screen) {
        Hub::ChangeScreen(screen);
        Play(0.5);
    }
    /// Of the driver's three upgrades, by place.
    static SceneObject& Section(size_t place) {
        return *Find("PlayerUpgrade/Panel/Player").Children()[place];
    }
    static bool Buy(size_t place) { return Taps::Press(*Section(place).Find("Buy")); }
    static std::string TextIn(size_t place, const char* label) {
        return Section(place).Find(label)->GetComponent<Label>()->Text();
    }
};

}  // namespace

TEST_F(UpgradeTest, WhatTheDriverLearnsIsFeltAndLasts) {
    const auto& car = Get<Interfaces::ILevelSettingsProvider>();
    // Taken before any lesson, as the base for the factor expected below.
    const float topSpeed = car.GetTopSpeedLimit();
    Balance("WrenchCount").SetValue(50);  // these belong to the car's tuning
    Open(ScreenType::DriverUpgrade);
    // The 50 wrenches just given are of the other kind, so Learn stays shut until arcade wrenches
    // arrive.
    EXPECT_FALSE(Find("DriverUpgrade/Panel/Learn").GetComponent<Button>()->IsInteractable());

    Hub::AddArcadeWrench(4);
    for (int purchase = 0; purchase < 5; purchase++) {  // one more than he can pay
        Taps::Press("DriverUpgrade/Panel/Learn");
        Play(0.4);
    }
    // Four wrenches pay for four lessons at one each, which leads to levelId 5; the fifth press
    // finds nothing to spend and changes nothing.
    EXPECT_EQ(Balance("ArcadeWrenchCount").Value(), 0);
    EXPECT_EQ(Balance("WrenchCount").Value(), 50);
    EXPECT_EQ(Hub::GetCurrentDriverUpgrade()->levelId, 5);
    EXPECT_FLOAT_EQ(car.GetTopSpeedLimit(), topSpeed * 1.0081f);
    const float shift = Get<Interfaces::IGearSettingsProvider>().GetGearShiftUpInterval();
    // The gains multiply, to about 0.9190. Adding the two reductions, 0.0426 and 0.0401, would
    // give 0.9173 and fail.
    EXPECT_FLOAT_EQ(shift, 0.9574f * 0.9599f);

    Restart();
    PlayToTheRoad();
    EXPECT_EQ(Hub::GetCurrentDriverUpgrade()->levelId, 5);
    // The provider is fetched again, because the reference in car dates from before the restart.
    EXPECT_FLOAT_EQ(Get<Interfaces::IGearSettingsProvider>().GetGearShiftUpInterval(), shift);
}

TEST_F(UpgradeTest, StepsTunedOnTheRoadPayForLessonsAlsoThoseOfBefore) {
    Balance("WrenchCount").SetValue(50);
    Hub::OnPanelChanged(PanelType::Tuning);
    Play(1);
    // Opening the panel gives nothing yet; the wrenches come with the completed tuning.
    EXPECT_EQ(Balance("ArcadeWrenchCount").Value(), 0);
    Hub::CompleteTuning();
    Play(3);
    const double wrenches = Balance("ArcadeWrenchCount").Value();
    EXPECT_GT(wrenches, 0);

    // As a save of the time when only the hall gave them.
    Hub::RemoveArcadeWrench(wrenches);
    // With this flag false, the next start pays for the steps already completed. It must be saved
    // before the restart to have that effect.
    Get<GenericParameter<bool>>("OldStepsGaveWrenches").SetValue(false);
    Managers::SaveSystem::SaveCommonParameterAssets();
    // The first start makes the late payment, the second shows that it is not made again.
    for (int start = 0; start < 2; start++) {
        Restart();
        PlayToTheRoad();
        EXPECT_EQ(Balance("ArcadeWrenchCount").Value(), wrenches);
    }
}

TEST_F(UpgradeTest, TheLadderEnds) {
    Open(ScreenType::DriverUpgrade);
    int purchases = 0;
    // No wrenches are given here, so being available speaks of lessons left and not of what he can
    // pay. One purchase per level would need 99 to get from 1 to 100.
    for (; Hub::IsDriverUpgradeAvailable(); purchases++) Hub::DriverUpgradeProcessStarted();
    EXPECT_GT(purchases, 99);  // higher levels take several
    EXPECT_EQ(Hub::GetCurrentDriverUpgrade()->levelId, 100);
    // Makes sure that Learn is shut because the ladder has ended and not because he is poor.
    Hub::AddArcadeWrench(50);
    Play(0.5);
    EXPECT_EQ(TextOf("DriverUpgrade/Panel/Learn/Cost"), "MAX");
    EXPECT_FALSE(Find("DriverUpgrade/Panel/Learn").GetComponent<Button>()->IsInteractable());
    while (Hub::GetCurrentDriverUpgrade()) Hub::DriverUpgradeProcessStarted();
    EXPECT_FALSE(Hub::IsDriverUpgradeAvailable());
    Open(ScreenType::Idle);
    // Nothing is expected after this: the screen only has to open without a current lesson. Going
    // through Idle makes it open anew.
    Open(ScreenType::DriverUpgrade);
}

TEST_F(UpgradeTest, SkillsCostWhatTheirTableSaysAndComeWithCars3And5) {
    const auto& car = Get<Interfaces::ILevelSettingsProvider>();
    const float reload = car.GetStaminaReloadDeceleration(), brake = car.GetBrakeTime();
    Balance("UpgradeCurrency").SetValue(25);
    Open(ScreenType::PlayerUpgrade);
    EXPECT_TRUE(Buy(0));
    Play(0.1);
    // The first step costs 5 and the next 6, so 25 falls to 20 and then to 14.
    EXPECT_EQ(Balance("UpgradeCurrency").Value(), 20);
    EXPECT_TRUE(Buy(0));
    Play(0.1);
    EXPECT_EQ(Balance("UpgradeCurrency").Value(), 14);
    EXPECT_EQ(TextIn(0, "Value/Now"), "0.94");
    EXPECT_FLOAT_EQ(Get<Interfaces::IGearSettingsProvider>().GetGearShiftUpInterval(), 0.94f);
    EXPECT_EQ(TextIn(1, "Lock/Text"), "Unlocks at Car 3");
    EXPECT_EQ(TextIn(2, "Lock/Text"), "Unlocks at Car 5");

    const struct {
        int car;
        bool canReload, canBrake;
    } cars[] = {{2, false, false}, {3, true, false}, {5, true, true}};
    for (const auto& reached : cars) {
        Get<GenericParameter<int>>("ReachedMaxLevelID").SetValue(reached.car);
        // Leaving and coming back lets the screen take in the new ReachedMaxLevelID.
        Open(ScreenType::Idle);
        Open(ScreenType::PlayerUpgrade);
        Play(2);  // until the lock has opened
        EXPECT_EQ(Section(1).Find("Buy")->IsActive(), reached.canReload) << reached.car;
        EXPECT_EQ(Section(2).Find("Buy")->IsActive(), reached.canBrake) << reached.car;
    }
    EXPECT_TRUE(Buy(1));
    Play(0.1);
    Buy(2);  // costs more than he has left
    Play(0.1);
    // The second skill took 8 of the 14. The third must leave both the 6 and the brake time as
    // they were.
    EXPECT_EQ(Balance("UpgradeCurrency").Value(), 6);
    EXPECT_LT(car.GetStaminaReloadDeceleration(), reload);
    EXPECT_EQ(car.GetBrakeTime(), brake);
}
