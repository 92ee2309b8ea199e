/*
 * Buys tuning steps and collects milestones in the hall's garage by pressing its buttons, then
 * compares the balances with what was saved. The fixture enters the hall with two cars; each test
 * chooses one with set amounts of money and experience, works on it and leaves before choosing the
 * next.
 */
#include "GameTest.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/Hall.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Tutorials.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "hall/HallDoor.h"
#include "hall/world/ArcadeGarageCarPoint.h"
#include "platform/storage/Preferences.h"

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;

namespace {

/// A player with two cars works on them in the hall.
struct HallGarageTest : GameTest {
    // The tutorial is done and both cars are reached before the hall is entered, so the hall opens
    // with them.
    HallGarageTest() {
        PlayToTheRoad();
        Hub::CompleteTutorial(TutorialType::FirstTuning);
        Get<GenericParameter<int>>("ReachedMaxLevelID").SetValue(2);
        EnterHall();
    }

    static double Balance(const char* id) { return Get<GenericParameter<double>>(id).Value(); }
    static void Press(const char* button) { EXPECT_TRUE(Taps::Press(button)); }

    void EnterHall() {
        Get<HallDoor>().Enter();
        // Waits up to 5 s. The assertion leaves only this method, so a test goes on even if the
        // hall never opened.
        for (int i = 0; i < 50 && Hub::RecentMainScreen != ScreenType::Hall; i++) Play(0.1);
        ASSERT_EQ(Hub::RecentMainScreen, ScreenType::Hall);
    }
    static int CompletedSteps() {
        return Get<Interfaces::ICarModificationProvider>().CompletedTuningsCount();
    }
    /// Chooses a car that has so much of these.
    void Choose(int car, double money, float experience) {
        for (ArcadeGarageCarPoint* stand : World::FindAll<ArcadeGarageCarPoint>())
            if (stand->LevelID == car) Hub::OnCarSelectButtonClicked(stand);
        Play(0.5);
        // Set once the car is chosen and saved before Customize is pressed, so the window opens
        // with these amounts.
        Get<GenericParameter<double>>("SoftCurrency").SetValue(money);
        Get<GenericParameter<float>>("CarCustomizationExperience").SetValue(experience);
        SaveSystem::SaveLevelParameterAssets();
        Press("HallCar/Panel/Customize");
        Play(0.5);
    }
    void Leave() {
        Press("HallGarage/Panel/Back");
        Play(0.5);
    }
    /// What the milestones that are marked as claimed have given.
    static double Claimed(int car) {
        // What each milestone pays, by index; 0 pays nothing. Claims of {1, 2} add up to 30.
        constexpr double rewards[] = {0, 10, 20, 40};
        double sum = 0;
        for (const int index :
             SaveSystem::Load<std::vector<int>>(std::to_string(car) + "_ClaimedExperiences"))
            sum += rewards[index];
        return sum;
    }
};

}  // namespace

TEST_F(HallGarageTest, AStepCostsMoneyAndGivesWrenches) {
    // Finds the step anew on each call, so no row is held over a purchase.
    const auto step = [](int index) { return Find("HallGarage/Panel/Tuning/Steps").Children()[index]; };
    Choose(2, 5000, 0);
    EXPECT_TRUE(Taps::Press(*step(0)->Find("Buy")));  // the rust comes off for nothing
    Play(0.1);
    EXPECT_EQ(Balance("SoftCurrency"), 5000);
    EXPECT_EQ(Balance("ArcadeWrenchCount"), 1);
    Play(4);
    EXPECT_TRUE(Taps::Press(*step(1)->Find("Buy")));
    Play(0.1);
    EXPECT_EQ(Balance("SoftCurrency"), 5000 - 2100);
    // The first step gave one wrench, the second two more.
    EXPECT_EQ(Balance("ArcadeWrenchCount"), 3);
    EXPECT_EQ(CompletedSteps(), 2);
    EXPECT_FALSE(Find("HallGarage/Panel").Find("Back")->IsActive());  // until the car shows it
    Play(1.5);
    EXPECT_TRUE(step(1)->Find("Completed")->IsActive());
    Leave();

    Restart();  // without the cost of a wrench
    PlayToTheRoad();
    EnterHall();
    Choose(2, 0, 0);
    EXPECT_EQ(CompletedSteps(), 2);
    EXPECT_EQ(Balance("ArcadeWrenchCount"), 3);
}

TEST_F(HallGarageTest, EachCarPaysItsMilestonesOnceOneAfterAnother) {
    const double before = Balance("HardCurrency");
    Choose(1, 0, 260);
    Press("HallGarage/Panel/Tabs/Customization");
    int payments = 0;
    for (double frame = 0, paid = 0; frame < 240; frame++) {
        Play(1.0 / 60);
        // Payment and mark have to change in the same frame: if the game ended between them, a
        // milestone would be paid twice or never.
        ASSERT_EQ(Balance("HardCurrency") - before, Claimed(1));  // the game may end in any frame
        // Counts how often the claimed sum changes. 260 reaches two milestones, and 0, 10, 30
        // makes two payments; both at once would count as one.
        if (std::exchange(paid, Claimed(1)) != Claimed(1)) payments++;
    }
    EXPECT_EQ(payments, 2);
    EXPECT_EQ(Claimed(1), 10 + 20);
    Leave();

    Choose(2, 0, 0);  // the next car has nothing yet
    Press("HallGarage/Panel/Tabs/Customization");
    Play(4);
    EXPECT_EQ(Balance("HardCurrency") - before, 30);
    Leave();
    Choose(1, 0, 500);
    Press("HallGarage/Panel/Tabs/Customization");
    Play(4);
    // Of the three milestones that 500 reaches, only the third is still open: 30 + 40.
    EXPECT_EQ(Balance("HardCurrency") - before, 70);
    EXPECT_EQ(Claimed(2), 0);
}

TEST_F(HallGarageTest, NewPartsShowFirstWhenNoStepCanBePaid) {
    Choose(2, 0, 0);
    // Takes the free step first, because with it left a step could be paid even without money.
    EXPECT_TRUE(
        Taps::Press(*Find("HallGarage/Panel/Tuning/Steps").Children()[0]->Find("Buy")));  // for nothing
    Play(4);
    Leave();
    // No new parts: the steps show and there is no dot. New parts and money: the steps show, with
    // a dot on the other tab. New parts and no money: the parts show at once and need no dot.
    for (const auto& [hasNewParts, money] :
         {std::pair(false, 0.0), std::pair(true, 1e6), std::pair(true, 0.0)}) {
        Preferences::Set("NotifyCustomizationTab2", hasNewParts ? 1 : 0);
        Choose(2, money, 0);
        const bool showsParts = Find("HallGarage/Panel/Tabs/Customization").Find("Selected")->IsActive();
        EXPECT_EQ(showsParts, hasNewParts && money == 0);
        EXPECT_EQ(Find("HallGarage/Panel/Tabs/Customization").Find("Dot")->IsActive(),
                  hasNewParts && !showsParts);
        Leave();
    }
}
