/*
 * Plays several lives on one save, each of them ended in the middle of work in the hall, and
 * checks that money, wrenches and gold still agree with what was bought. WorkInTheHall starts a
 * game, lets CheckTheBooks audit what earlier lives saved, and only then buys steps and lessons in
 * a loop without end. The findings go into Seen, which the test reads after each life. The first
 * audit also gives every car its starting money, so it has to come before any purchase.
 */
#include <algorithm>
#include <cstdlib>

#include "GameTest.h"
#include "Lives.h"
#include "core/hub/events/Drivers.h"
#include "core/hub/events/Hall.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tutorials.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "garage/tuning/CarTuningSO.h"
#include "hall/HallDoor.h"
#include "hall/tuning/ArcadeTuningCostHolderSO.h"
#include "hall/upgrades/DriverUpgrade.h"
#include "hall/world/ArcadeGarageCarPoint.h"
#include "hall/world/CustomizationProgressDataSO.h"

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;

namespace {

constexpr int cars = 4;
constexpr double wealth = 1e9;

struct Seen {
    std::atomic<bool> canDie;
    std::atomic<int> steps, milestones, lessons;
    // Positive means that he has less than the books allow, negative that he has too much. A step
    // paid for but not kept as completed leaves its cost in missingMoney.
    std::atomic<double> missingMoney, missingWrenches, missingGold;
};

double Balance(const char* id) { return Get<GenericParameter<double>>(id).Value(); }

void Select(int car) {
    for (ArcadeGarageCarPoint* stand : World::FindAll<ArcadeGarageCarPoint>())
        if (stand->LevelID == car) stand->Select();
}

/// What the player has must be what he was given, less what he has paid.
void CheckTheBooks(Seen& seen) {
    double wrenches = 0, gold = 0, money = 0;
    seen.steps = seen.milestones = seen.lessons = 0;
    for (int car = 1; car <= cars; car++) {
        // SoftCurrency is read car by car, so the car must be selected before its balance is read
        // or set.
        Select(car);
        const LevelData& level = *Get<Interfaces::ICurrentLevelProvider>().GetLevelDataByID(car);
        // The mark in the save makes this a single gift per car; a second one in a later life
        // would cover up what had been spent before.
        if (!SaveSystem::Load<int>("Rich" + std::to_string(car))) {
            SaveSystem::Save("Rich" + std::to_string(car), 1);
            Get<GenericParameter<double>>("SoftCurrency").SetValue(wealth);
            Get<GenericParameter<float>>("CarCustomizationExperience").SetValue(600);
            SaveSystem::SaveLevelParameterAssets();
        }
        // With steps of 100 and 250 bought, the balance is 999999650: this adds 350, and the costs
        // below take 350 off again.
        money += wealth - Balance("SoftCurrency");
        for (const TuningItem* step :
             Get<Interfaces::ICarModificationProvider>().GetSelectedCarCompletedTuningItems(level)) {
            const ArcadeTuningCostData cost = Get<ArcadeTuningCostHolderSO>().GetCost(car, step->ID);
            wrenches += cost.IdleTuningReward;
            money -= cost.Cost;
            seen.steps++;
        }
        const CustomizationProgressData& progress =
            *Get<CustomizationProgressDataSO>().GetCustomizationProgressData(car);
        const auto claimed = SaveSystem::Load<std::vector<int>>(std::to_string(car) + "_ClaimedExperiences");
        // A milestone missing from the claimed list counts zero, so its reward is not expected in
        // HardCurrency.
        for (const auto& [needed, reward] : progress.Milestones)
            gold += reward * std::ranges::count(claimed, progress.GetRewardIndex(needed));
        seen.milestones += static_cast<int>(claimed.size());
    }
    // Lessons are numbered from 1, and the first null ends them. One with progressLevel 2 and cost
    // 3 takes 6 off the wrenches earned by the steps.
    for (int level = 1; const DriverUpgrade* lesson = Hub::GetDriverUpgradeByLevel(level); level++) {
        wrenches -= lesson->progressLevel * lesson->cost;
        seen.lessons += lesson->progressLevel;
    }
    seen.missingMoney = money;
    seen.missingWrenches = wrenches - Balance("ArcadeWrenchCount");
    seen.missingGold = gold - Balance("HardCurrency");
}

/// Tunes one of his cars, takes what its parts have earned, and has a lesson.
void WorkInTheHall(const std::string& folder, unsigned number, Seen& seen) {
    Program game(Options{.seed = number, .date = DateTime(2026, 3, 2, 12), .data = folder});
    while (!Hub::GameStarted) game.Play(1.0 / 60);
    game.Play(0.1);
    Hub::CompleteTutorial(TutorialType::FirstTuning);
    Get<GenericParameter<int>>("ReachedMaxLevelID").SetValue(cars);
    Get<HallDoor>().Enter();
    while (Hub::RecentMainScreen != ScreenType::Hall) game.Play(1.0 / 60);
    Hub::HidePopupScreen(ScreenType::HallWelcome);
    game.Play(0.5);
    CheckTheBooks(seen);
    // The audit leaves the last car selected, so one is chosen anew: number 3 works on car 4,
    // number 4 on car 1.
    Select(static_cast<int>(number) % cars + 1);
    Hub::ChangeScreen(ScreenType::Garage);
    Taps::Press("HallGarage/Panel/Tabs/Tuning");
    game.Play(0.5);
    seen.canDie = true;
    for (int frame = 0;; frame++) {
        // Frames 10, 40, 70, 100 and 130 each press the first active Buy and then break, so a turn
        // buys one step at most.
        if (frame % 30 == 10 && frame < 150) {
            for (const SceneObject* step : World::FindObject("HallGarage/Panel/Tuning/Steps")->Children())
                if (step->Find("Buy")->IsActive()) {
                    Taps::Press(*step->Find("Buy"));
                    break;
                }
        }
        if (frame == 160) Taps::Press("HallGarage/Panel/Tabs/Customization");
        if (frame == 250) Hub::ChangeScreen(ScreenType::DriverUpgrade);
        if (frame > 250 && frame % 10 == 0) Taps::Press("DriverUpgrade/Panel/Learn");
        game.Play(1.0 / 60);
        // Stretches the work in real time, as simulated frames would otherwise pass as fast as the
        // machine computes them.
        usleep(500);
    }
}

}  // namespace

TEST(KilledHall, NothingIsPaidOrGivenTwice) {
    const char* wanted = std::getenv("LIVES");
    Lives<Seen> player;
    // Text that is not a number makes atoi return 0, and then no life is played.
    const int lives = wanted ? std::atoi(wanted) : 6;
    for (int life = 0; life < lives; life++) {
        ASSERT_TRUE(player.Live(&WorkInTheHall, 400));
        ASSERT_EQ(player.seen->missingMoney, 0) << life;
        ASSERT_EQ(player.seen->missingWrenches, 0) << life;
        ASSERT_EQ(player.seen->missingGold, 0) << life;
    }
    // Books in which nothing was bought would balance too. The count is that of the last audit
    // alone, since CheckTheBooks starts it from zero.
    EXPECT_GT(player.seen->steps, 0);
}
