/*
 * Checks the rules of the workshop's data: what a new player has, how money is stored, what
 * upgrades cost, which cars are offered or upgraded, how items are worn and how levels follow each
 * other. The data lives in shared instances, which the tests change in place, prices and tables
 * included, and nothing puts them back. That works only as long as each test has a process to
 * itself. Many getters, such as CarLevel(), are also written through.
 */
#include <gtest/gtest.h>

#include "NoErrors.h"
#include "core/hub/RaceEventManager.h"
#include "races/workshop/data/CarDataSO.h"
#include "races/workshop/data/CurrencyDataSO.h"
#include "races/workshop/data/CustomizationData.h"
#include "races/workshop/data/LevelDataSO.h"

using namespace RaceMechanics::Scripts::Scriptables;

namespace {

/// The workshop's own content; each test is a process of its own.
struct WorkshopDataTest : testing::Test {
    // Declared first, so it is already there when the lines below fetch the data for the first
    // time.
    const NoErrors noErrors;
    CarDataSO& cars = CarDataSO::Instance();
    PriceHolderSO& prices = PriceHolderSO::Instance();
    CarData& first = cars.Cars.front();
};

TEST_F(WorkshopDataTest, ANewPlayerHasNothing) {
    EXPECT_EQ(CurrencyDataSO::Instance().MoneyAmount(), 0);
    EXPECT_EQ(cars.GetCurrentEquipedCar(), nullptr);
    EXPECT_EQ(cars.GetUpgradableCar(), nullptr);
    EXPECT_EQ(cars.GetUnlockedItemCount(), 0);
    for (CarData& car : cars.Cars) {
        EXPECT_FALSE(car.Unlocked());
        EXPECT_EQ(car.CarLevel(), 1);
        EXPECT_EQ(car.OrderIndex(), 1);
        // Without any upgrade the handling lies one step below the base value, not at it.
        EXPECT_EQ(car.GetCurrentHandling(), car.BaseHandling - car.AdditiveHandling);
    }
}

TEST_F(WorkshopDataTest, MoneyIsKeptExactlyAndTold) {
    static int told = 0;
    RaceMechanics::Scripts::Managers::EventManager::MoneyAmountChanged.Add(+[] { told++; });
    auto& money = CurrencyDataSO::Instance();
    // Amounts that a rounded text or a float would change: 0.1 + 0.2 is not quite 0.3 as a double,
    // and 1e15 + 0.5 needs 17 digits.
    for (const double amount : {12.5, 0.1 + 0.2, 1e15 + 0.5}) {
        money.SetMoneyAmount(amount);
        EXPECT_EQ(money.MoneyAmount(), amount);
    }
    EXPECT_EQ(told, 3);
    // Stored text that is not wholly a finite number counts as no money: "12,5 coins" must not
    // pass for 12, and 1e999 is too large for a double.
    for (const char* damaged : {"", "12,5 coins", "nan", "1e999"}) {
        Preferences::Set("CurrentMoneyAmount", damaged);
        EXPECT_EQ(money.MoneyAmount(), 0) << damaged;
    }
}

TEST_F(WorkshopDataTest, UpgradesCostByTheirNumberAndByTheCarsThatHaveThemAll) {
    prices.FirstCarUpgradePrices = {10, 20};
    prices.CommonUpgradePrices = {1000, 2000};
    prices.UpgradePriceMultiplier = 1.5;
    struct Case {
        int fullCars, total;
        double price;
    };
    // The first car has its own list, and past its end the price is 0. With full cars the common
    // list counts, and past its end its last price stays. From the second full car on it is
    // multiplied by 1.5 for each one after the first: two give 1000 * 1.5 = 1500, three give 1000
    // * 3 = 3000, not 2250.
    for (const auto& [fullCars, total, price] : std::initializer_list<Case>{{0, 0, 10},
                                                                            {0, 1, 20},
                                                                            {0, 2, 0},
                                                                            {0, 9, 0},
                                                                            {1, 0, 1000},
                                                                            {1, 9, 2000},
                                                                            {2, 0, 1500},
                                                                            {3, 0, 3000},
                                                                            {3, 9, 6000}}) {
        // Level 4 makes a car full. The levels stay from case to case, so the cases must not go
        // down in their number of full cars.
        for (int i = 0; i < fullCars; i++) cars.Cars[i].CarLevel() = 4;
        first.GetCurrentTotalTopSpeedLevel() = total;
        EXPECT_EQ(first.GetTopSpeedUpgradeCost(), price) << fullCars << " cars, level " << total;
    }
}

TEST_F(WorkshopDataTest, ALevelIsFullByTheTableAndPastItsEnd) {
    cars.FirstCarUpgradeAmountsPerLevel = {1, 2};
    cars.UpgradeAmountsPerLevel = {5};
    cars.Unlock(first);
    first.CurrentHandlingLevel() = 1;
    // Level 1 asks for 1, which the handling has and the top speed has not.
    EXPECT_TRUE(first.IsCurrentHandlingMaximized());
    EXPECT_FALSE(first.IsCurrentTopSpeedMaximized());
    // Level 2 asks for 2, so the same handling is no longer enough.
    first.CarLevel() = 2;
    EXPECT_FALSE(first.IsCurrentHandlingMaximized());
    // The table has two entries. Past them everything counts as full, even the top speed that was
    // never upgraded.
    first.CarLevel() = 3;
    EXPECT_TRUE(first.IsCurrentTopSpeedMaximized());
    first.CarLevel() = 1;
    // With a second car unlocked the common table counts for the first car too, and that asks for
    // 5.
    cars.Unlock(cars.Cars[1]);
    EXPECT_FALSE(first.IsCurrentHandlingMaximized());
}

TEST_F(WorkshopDataTest, AnOfferHasOneCarOfEachGroupWhileThereAreBoth) {
    const auto offer = [this] {
        std::string names;
        for (const CarData* car : cars.GetCarsToOffer()) names += car->SaveName + " ";
        // The offer has to stay active even when no car is left in it.
        EXPECT_TRUE(cars.OfferActive());
        return names;
    };
    // Cars 1, 2 and 4 follow each other in one group and car 3 is the other, so it keeps its place
    // until it is unlocked.
    EXPECT_EQ(offer(), "Car_1 Car_3 ");
    cars.Unlock(first);
    EXPECT_EQ(offer(), "Car_2 Car_3 ");
    cars.Unlock(cars.Cars[1]);
    EXPECT_EQ(offer(), "Car_4 Car_3 ");
    cars.Unlock(cars.Cars[2]);
    EXPECT_EQ(offer(), "Car_4 ");
    cars.Unlock(cars.Cars[3]);
    EXPECT_EQ(offer(), "");
    EXPECT_EQ(cars.GetNextCarToUnlock(), nullptr);
}

TEST_F(WorkshopDataTest, UpgradesGoToTheFirstCarThatTakesThem) {
    for (CarData& car : cars.Cars) cars.Unlock(car);
    cars.Equip(cars.Cars[3]);
    // A full car is passed over, and the next in the list comes before the equipped one.
    first.CarLevel() = 4;
    EXPECT_EQ(cars.GetUpgradableCar(), &cars.Cars[1]);
    cars.CarNameToUpgrade = "Car_3";
    EXPECT_EQ(cars.GetUpgradableCar(), &cars.Cars[2]);
    // No car has this name, and its beginning must not match "Car_3". The equipped car takes the
    // upgrades then, not the first one with room.
    cars.CarNameToUpgrade = "Car_30";
    EXPECT_EQ(cars.GetUpgradableCar(), &cars.Cars[3]);
}

TEST_F(WorkshopDataTest, OneItemOfAKindIsWornAndTheyAreNumberedAsTheyCome) {
    auto& colors = CarColorDataSO::Instance();
    CarColorData &red = *colors.GetCarDependentItem("Car_1"), &mint = colors.Colors[4];
    colors.Unlock(mint);
    colors.Unlock(red);
    // Numbered in the order of unlocking, not by their place in the list.
    EXPECT_EQ(mint.OrderIndex(), 1);
    EXPECT_EQ(red.OrderIndex(), 2);
    colors.Equip(mint);
    colors.Equip(red);
    EXPECT_EQ(colors.GetCurrentEquipedCarColor(), &red);
    // Putting on the red one has taken this one off.
    EXPECT_FALSE(mint.Equiped());
    EXPECT_TRUE(red.ItemSeen());  // the first car brought it
    EXPECT_FALSE(mint.ItemSeen());
}

TEST_F(WorkshopDataTest, LevelsFollowEachOtherInACircle) {
    auto& levels = LevelDataSO::Instance();
    levels.Levels.clear();
    EXPECT_EQ(levels.GetCurrentLevel(), nullptr);
    LevelGenerationDataSO design;
    // Saving adds a level to the list and empties the design for the next one. The ocean's height
    // tells the five apart.
    for (int i = 0; i < 5; i++) {
        design.AddProbObject({});
        design.OceanHeight = static_cast<float>(i);
        design.SaveToLevelData();
        EXPECT_TRUE(design.PropObjectData.empty());
    }
    // Before level 0 comes the last one.
    EXPECT_EQ(levels.GetPreviousLevel()->LevelID, 4);
    levels.SetLevelID(7);
    // 7 in a circle of five is level 2.
    EXPECT_EQ(levels.GetCurrentLevel()->LevelID, 2);
    design.LevelID = 6;
    design.OceanHeight = 9;
    design.ReplaceLevel();
    // 6 leads round to level 1, which takes the new content but keeps its own number.
    EXPECT_EQ(levels.Levels[1].OceanHeight, 9);
    EXPECT_EQ(levels.Levels[1].LevelID, 1);
    levels.PlayLastCreatedLevel = true;
    // The last created level goes before the chosen one, which was 7.
    EXPECT_EQ(levels.LevelID(), 4);
}

}  // namespace
