/*
 * Fuel is a store of driving seconds, shown as segments rounded up, that drains while the car
 * drives and comes back with time. The tests write a saved tank, switch the feature on so that it
 * is read, then drive, wait or put the phone away, and compare the seconds, the label and the
 * popup screens. The clock, the parameters and the save are shared with the running game, so the
 * order of these steps matters.
 */
#include "GameTest.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Fuel.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tutorials.h"
#include "core/interfaces/IFeatureDataProvider.h"
#include "core/save/SaveSystem.h"
#include "core/time/Orrick.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "fuel/EnergyManager.h"
#include "platform/injection/Container.h"

namespace Hub = Managers::EventManager;
using EnergySystem::EnergyData;
using EnergySystem::EnergyManager;
using Managers::SaveSystem;
using OrrickSDK::Orrick;

namespace {

// In seconds. Nine segments of five minutes make the full tank of 2700.
constexpr double minute = 60, segment = 5 * minute;

struct FuelTest : GameTest {
    // Saved tanks carry a time stamp from Orrick, so no test may begin before that clock runs.
    FuelTest() {
        PlayToTheRoad();
        while (!Orrick::IsInitialized()) Play(0.1);
    }
    // The type of the value picks the parameter: 4 looks for an int parameter of that name, true
    // for a bool one.
    template <class T>
    static void Set(const char* parameter, T value) {
        Container::Root().Find<GenericParameter<T>>(parameter)->SetValue(value);
    }
    static EnergyManager& Fuel() { return *Container::Root().Find<EnergyManager>(); }

    /// Begins with this much in the tank, at a level that has no bonus.
    void SwitchOn(double seconds, EnergyData saved = {.regenRemainingSeconds = 20 * minute}) {
        // Off first and on last: the switch from off to on makes the manager take up the saved
        // tank, so the data must be written in between.
        Set("EnergySystemActive", false);
        saved.remainingConsumptionSeconds = seconds;
        // A default time means that the caller named none. The present time then stands for no
        // absence, and nothing is regained.
        if (saved.LastOnlineTime == DateTime()) saved.LastOnlineTime = Orrick::GetTime();
        SaveSystem::Save("EnergyData", saved);
        Set("ReachedMaxLevelID", 4);
        Set("EnergySystemActive", true);
        Play(0.1);
    }
    /// Some seconds: then he has to rest.
    void Drive(double seconds) {
        // The car drives and burns fuel as long as this is true.
        Set("ReleaseInputRequest", true);
        Play(seconds);
        Set("ReleaseInputRequest", false);
        Play(0.1);
    }
};

}  // namespace

TEST_F(FuelTest, WhereItIsOffNothingOfItShows) {
    Set("ReachedMaxLevelID", 5);
    Play(3);
    EXPECT_FALSE(World::FindObject("Idle/Panel/Fuel"));
    EXPECT_FALSE(SaveSystem::Has("EnergyData"));

    // 601 seconds count as three segments. Half a second of driving stops just short of 600, where
    // two would be left and the offer would come.
    SwitchOn(2 * segment + 1);
    EXPECT_EQ(TextOf("Idle/Panel/Fuel"), "3/9");
    Drive(0.5);
    Set("EnergySystemActive", false);
    EXPECT_FALSE(World::FindObject("Idle/Panel/Fuel"));
    Play(5);  // the offer that was near doesn't come any more
    EXPECT_EQ(Hub::RecentPopupScreen, ScreenType::None);
}

TEST_F(FuelTest, DrivingDrainsItAndTimeBringsItBack) {
    SwitchOn(8 * segment + 3);
    Play(10);
    EXPECT_EQ(Fuel().GetRemainingSeconds(), 8 * segment + 3);
    // 2403 seconds round up to nine segments, so the tank passes for full and no countdown is
    // shown.
    EXPECT_EQ(Fuel().TimeToNextSegment(), "");

    Drive(5);
    EXPECT_EQ(TextOf("Idle/Panel/Fuel"), "8/9");
    const double left = Fuel().GetRemainingSeconds();
    EXPECT_NEAR(left, 8 * segment - 2, 1);
    Play(10);
    EXPECT_EQ(Fuel().GetRemainingSeconds(), left);
    // The countdown starts when the ninth segment is lost, about two seconds before the drive
    // ends. Some twelve seconds later it reads near 19:48, and the prefix leaves room for a few
    // seconds.
    EXPECT_EQ(Fuel().TimeToNextSegment().substr(0, 4), "19:4");

    // A race burns nothing, however long he drives in it.
    Set("RaceActive", true);
    Drive(3);
    EXPECT_EQ(Fuel().GetRemainingSeconds(), left);
    Set("RaceActive", false);

    // One segment takes twenty minutes to return. After that the tank is full again and the
    // countdown waits at its whole length.
    Play(20 * minute);
    EXPECT_EQ(TextOf("Idle/Panel/Fuel"), "9/9");
    EXPECT_EQ(Fuel().GetRegenRemainingSeconds(), 20 * minute);
}

TEST_F(FuelTest, ItComesBackWhileThePlayerIsAway) {
    // The clock is moved so that ten minutes of absence reach back over midnight and three do not.
    // On a new day a begun segment is made whole, which lifts 17 minutes to 20.
    Orrick::AddHour(12);
    Orrick::AddMinutes(5);  // just after midnight
    // Take "three segments": the first returns after 5 minutes, the next after 25 and 45, so 50
    // minutes away turn 25 into 40. The fourth would come at 65, which leaves a countdown of 15.
    const struct {
        const char* name;
        double tank, countdown, away, tankAfter, countdownAfter;  // minutes
    } cases[] = {
        {"full again", 25, 5, 65 + 300, 45, 20},      {"full again at once", 25, 5, 65, 45, 20},
        {"three segments", 25, 5, 50, 40, 15},        {"midnight makes a segment whole", 17, 15, 10, 20, 5},
        {"the same day does not", 17, 15, 3, 17, 12}, {"the clock was set back", 17, 15, -60, 17, 15},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        // A negative absence puts the last visit into the future. That counts as no time at all,
        // so tank and countdown stay as saved.
        SwitchOn(each.tank * minute, {.regenRemainingSeconds = each.countdown * minute,
                                      .LastOnlineTime = Orrick::GetTime().AddMinutes(-each.away)});
        EXPECT_NEAR(Fuel().GetRemainingSeconds() / minute, each.tankAfter, 0.1);
        EXPECT_NEAR(Fuel().GetRegenRemainingSeconds() / minute, each.countdownAfter, 0.1);
    }
}

TEST_F(FuelTest, APhoneThatSleepsWhileTheCarDrivesLosesNone) {
    SwitchOn(9 * segment);
    Set("ReleaseInputRequest", true);
    Play(2);
    // Eight hours of burning would empty more than ten tanks, so the time asleep must not count as
    // driving.
    PutAway(8 * 60 * minute);
    EXPECT_EQ(TextOf("Idle/Panel/Fuel"), "9/9");
    const double left = Fuel().GetRemainingSeconds();
    Play(5);
    EXPECT_NEAR(Fuel().GetRemainingSeconds(), left - 5, 1);  // he still drives
}

TEST_F(FuelTest, TheFirstLevelWithFuelGivesASegmentAboveTheFullTank) {
    Set("EnergySystemActive", true);
    Play(0.1);
    EXPECT_FALSE(Fuel().IsEnabled());
    // The switch alone is not enough: below the first level with fuel the manager stays disabled
    // and the label says so.
    EXPECT_EQ(TextOf("Idle/Panel/Fuel"), "Endless");
    Set("ReachedMaxLevelID", 3);
    Play(0.1);
    EXPECT_EQ(TextOf("Idle/Panel/Fuel"), "10/10");
    // Takes 302 of the 3000 seconds. With the extra segment used up, the label counts out of nine
    // again, and a refill goes no higher.
    Hub::PublishRuntimeTimeAdjusted(segment + 2);
    EXPECT_EQ(TextOf("Idle/Panel/Fuel"), "9/9");
    Fuel().RefillAllEnergy();
    EXPECT_EQ(TextOf("Idle/Panel/Fuel"), "9/9");
    // Setting the same level once more must not hand out the bonus a second time.
    Set("ReachedMaxLevelID", 3);
    EXPECT_EQ(TextOf("Idle/Panel/Fuel"), "9/9");
}

TEST_F(FuelTest, LittleFuelOffersMoreForGoldOrForAnAd) {
    // 602 seconds are three segments, and the drive of four seconds brings them down to two, where
    // the offer appears.
    SwitchOn(2 * segment + 2);
    Play(6);  // until there is an ad
    Drive(4);
    Play(1);
    ASSERT_EQ(Hub::RecentPopupScreen, ScreenType::EnergyEmergencyBoostOffer);
    EXPECT_EQ(TextOf("EnergyEmergencyBoostOffer/Panel/Text"), "You have only 2 fuel left!");
    Taps::Press("EnergyEmergencyBoostOffer/Panel/Refill");  // costs more than he has
    EXPECT_EQ(Fuel().GetCurrentSegmentsCeil(), 2);
    EXPECT_TRUE(Taps::Press("EnergyEmergencyBoostOffer/Panel/Ad"));
    Play(5);
    // The ad adds two segments to the two that were left.
    EXPECT_EQ(Fuel().GetCurrentSegmentsCeil(), 4);

    Fuel().ConsumeAllEnergyInstantly();
    Play(2);
    ASSERT_EQ(Hub::RecentPopupScreen, ScreenType::OutOfEnergyScreen);
    EXPECT_EQ(TextOf("OutOfEnergyScreen/Panel/Time").substr(0, 3), "19:");
    Hub::AddHardCurrency(700);
    Hub::ChangeScreen(ScreenType::Idle);
    Hub::ChangeScreen(ScreenType::OutOfEnergyScreen);
    Play(1);
    const double gold = Hub::GetHardCurrency();
    EXPECT_TRUE(Taps::Press("OutOfEnergyScreen/Panel/Refill"));
    // A refill costs 500, which the 700 added above make affordable.
    EXPECT_EQ(Hub::GetHardCurrency(), gold - 500);
    EXPECT_EQ(Fuel().GetCurrentSegmentsCeil(), 9);
    Play(1);
    EXPECT_EQ(Hub::RecentPopupScreen, ScreenType::None);
}

TEST_F(FuelTest, WhatIsFullMeanwhileIsNotSold) {
    SwitchOn(2 * segment);
    // Plenty of gold, so that a refused sale can't be put down to an empty purse.
    Hub::AddHardCurrency(5000);
    Play(1);
    ASSERT_EQ(Hub::RecentPopupScreen, ScreenType::EnergyEmergencyBoostOffer);
    const double gold = Hub::GetHardCurrency();
    Fuel().RefillAllEnergy();
    Taps::Press("EnergyEmergencyBoostOffer/Panel/Refill");
    EXPECT_EQ(Hub::GetHardCurrency(), gold);
    // Asking for this screen with a full tank must leave no popup open.
    Hub::ChangeScreen(ScreenType::OutOfEnergyScreen);
    EXPECT_EQ(Hub::RecentPopupScreen, ScreenType::None);
}

TEST_F(FuelTest, AnOfferKnowsWhatCameBackWhileThePhoneSlept) {
    SwitchOn(2 * segment);
    Play(1);
    ASSERT_EQ(Hub::RecentPopupScreen, ScreenType::EnergyEmergencyBoostOffer);
    // Forty minutes bring back two segments, and the open offer has to write its text anew.
    PutAway(40 * minute);
    EXPECT_EQ(TextOf("EnergyEmergencyBoostOffer/Panel/Text"), "You have only 4 fuel left!");
    PutAway(8 * 60 * minute);  // a full tank takes none for an ad
    EXPECT_NE(Hub::RecentPopupScreen, ScreenType::EnergyEmergencyBoostOffer);
}

TEST_F(FuelTest, ItsTutorialsComeWithItsLevels) {
    const auto IsUnlocked = [] {
        return Container::Root().Find<Interfaces::IFeatureDataProvider>()->IsFeatureUnlocked(
            FeatureType::EnergySystem);
    };
    // Waits up to six seconds for a tutorial to start, then two more for its box, and tells
    // whether there is a button to go on.
    const auto Chat = [&] {
        for (int i = 0; i < 60 && !Hub::IsTutorialRunning; i++) Play(0.1);
        Play(2);
        return World::FindObject("TutorialScreen/Box/Next") != nullptr;
    };
    Set("CurrentLevelID", 3);
    Set("EnergySystemActive", true);
    EXPECT_TRUE(IsUnlocked());
    EXPECT_TRUE(Chat());
    // Being shown is not enough: the tutorial counts as completed after the button was pressed.
    EXPECT_FALSE(Hub::IsTutorialCompleted(TutorialType::EnergySystemActivated));
    EXPECT_TRUE(Taps::Press("TutorialScreen/Box/Next"));
    Play(2);
    EXPECT_TRUE(Hub::IsTutorialCompleted(TutorialType::EnergySystemActivated));
    EXPECT_FALSE(Hub::IsTutorialCompleted(TutorialType::EnergySystem));
    // The second tutorial waits for this one to be completed.
    Hub::CompleteSpesificTutorial(TutorialType::InventoryInside);
    EXPECT_TRUE(Chat());
    EXPECT_TRUE(Taps::Press("TutorialScreen/Box/Next"));
    Play(2);
    EXPECT_TRUE(Hub::IsTutorialCompleted(TutorialType::EnergySystem));
}
