/*
 * Puts a player at a chosen place in the loaded levels and checks which car, garage, key, reward
 * and speed the providers answer. A test chooses the place with named parameters such as
 * CurrentLevelID, with the hub flags for weekend events and the dungeon, or by joining the
 * customer garage. The same question then gets a different answer in each mode, so the order of
 * these steps matters. The fixture begins with tuned cars, which leaves unlocking to the level
 * numbers until a test takes the tuning away.
 */
#include <algorithm>

#include "LiveEvent.h"
#include "core/DataTest.h"
#include "core/data/ActiveEventInstance.h"
#include "core/data/levels/F1BoostSettings.h"
#include "core/data/levels/LevelDatabaseSO.h"
#include "core/data/levels/LevelRewardsSO.h"
#include "core/data/levels/LevelSettingsSO.h"
#include "core/data/levels/LevelUpgradeSettingsSO.h"
#include "core/data/levels/TestUpgradeSO.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/FormulaCar.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/Offers.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/ICarTuningHolderProvider.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/ICustomerGarageDataProvider.h"
#include "core/interfaces/IDungeonDataProvider.h"
#include "core/interfaces/ILevelDatabaseProvider.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Levels.h"
#include "core/vocabulary/Offers.h"
#include "core/vocabulary/Races.h"
#include "core/vocabulary/Upgrades.h"
#include "garage/tuning/CarTuningSO.h"
#include "platform/storage/Preferences.h"

using namespace Interfaces;
namespace Hub = Managers::EventManager;

namespace {

// One factor for every type of offer, so a test moves them all together. At 1 the stamina stays as
// the upgrades made it.
float offerEffect = 1;
float OfferEffect(OfferType) { return offerEffect; }

/// Everything of the real content, with a player who stands where a test puts him.
struct Levels : DataTest {
    Levels() { TuneCars(true); }
    // The hub flags are global. Left on, they could put the next test into an event or the dungeon
    // before it has chosen its place.
    ~Levels() override { Hub::WeekendEventLoaded = Hub::DungeonModeActive = false; }

    void StandAt(int level) { Set("CurrentLevelID", level); }
    // The current event becomes a pointer to the fixture's own member, valid only while the
    // fixture lives. A test can change event.EventType afterwards and the providers see it without
    // a second call.
    void EnterEvent(EventTypes type) {
        event.EventType = type;
        Get<Events::CurrentEvent>().event = &event;
        Hub::WeekendEventLoaded = true;
    }
    int Value(const char* parameter) { return Get<GenericParameter<int>>(parameter).Value(); }
    void TuneCars(bool completed) {
        // Walks through every named car type. Types without a tuning list for the first variant
        // return null and are skipped.
        for (const EnumNames::Member& car : EnumNamesOf(CarType{}).members) {
            TuningItems* tuning = Get<ICarTuningHolderProvider>().GetCarTuningItems(
                static_cast<CarType>(car.value), CarVariantType::Variant1);
            if (!tuning) continue;
            for (TuningItem& item : tuning->TuningItemList) item.IsCompleted = completed;
        }
    }

    ActiveEventInstance event;
    ILevelDatabaseProvider& levels = Get<ILevelDatabaseProvider>();
    ICurrentLevelProvider& place = Get<ICurrentLevelProvider>();
    ICustomerGarageDataProvider& customers = Get<ICustomerGarageDataProvider>();
    IDungeonDataProvider& dungeon = Get<IDungeonDataProvider>();
};

// Gives 0 for no level, so the tables of expected IDs can say "none" as a plain number.
int IdOf(const LevelData* level) { return level ? level->LevelID : 0; }

TEST_F(Levels, TheMainListBeginsAgainAfterItsEnd) {
    // The numbers below rest on this count, so the test stops if it changes: 27 - 24 = 3, which is
    // index 2 in the list and lies in the first garage of eight.
    ASSERT_EQ(levels.GetUniqueLevelCount(), 24);
    StandAt(27);
    EXPECT_EQ(place.GetRealLevelID(), 3);
    EXPECT_EQ(place.GetCurrentLevelData(), &levels.GetMainFunnelLevelDataList()[2]);
    EXPECT_EQ(place.GetCurrentGarageID(), 1);
    EXPECT_EQ(place.GetGarageCars().size(), 8u);
    StandAt(0);  // no place for it, and no crash
    EXPECT_EQ(IdOf(place.GetCurrentLevelData()), 1);
}

TEST_F(Levels, NextAndPreviousStayInTheGarage) {
    // Previous and next go round inside a garage of eight: 1 has 8 before it, 9 has 16, and 24
    // goes on to 17. Level 27 is the third car of the second round, so its neighbours are 2 and 4.
    // The last garage has none after it, hence 0. An event is a single ring of three levels
    // without a next garage.
    const struct {
        int level;
        int previous, next;
        int nextGarage;
        EventTypes event = EventTypes::None;
    } cases[] = {
        {1, 8, 2, 9},
        {8, 7, 1, 9},
        {9, 16, 10, 17},
        {27, 2, 4, 9},
        {24, 23, 17, 0},
        {1, 3, 2, 0, EventTypes::TokyoStreets},
        {3, 2, 1, 0, EventTypes::DubaiDeserts},
    };
    for (const auto& each : cases) {
        // Switched off for each row, since a row with an event leaves it on for the one after.
        Hub::WeekendEventLoaded = false;
        if (each.event != EventTypes::None) EnterEvent(each.event);
        StandAt(each.level);
        EXPECT_EQ(IdOf(place.GetPreviousLevelData()), each.previous) << each.level;
        EXPECT_EQ(IdOf(place.GetNextLevelData()), each.next) << each.level;
        EXPECT_EQ(IdOf(place.GetNextGaragesFirstLevelData()), each.nextGarage) << each.level;
    }
}

TEST_F(Levels, EventsEndWithTheirLastLevel) {
    EnterEvent(EventTypes::GermanAutobahn);
    // Level 9 lies past the end of the event, which stays at its last car where the main list
    // would begin again. Level 0 gives the first car.
    StandAt(9);
    const LevelData* last = place.GetCurrentLevelData();
    ASSERT_TRUE(last);
    EXPECT_EQ(last->CarType, CarType::EC_E003);
    StandAt(0);
    EXPECT_EQ(IdOf(place.GetCurrentLevelData()), 1);

    LogCapture log;
    // This reaches the provider through the shared pointer. A type without a level list gives null
    // and an error that names the type.
    event.EventType = EventTypes::Milestone;
    EXPECT_EQ(place.GetCurrentLevelData(), nullptr);
    EXPECT_EQ(log.Count("No level data found for the current event type: Milestone", LogLevel::Error), 1);
}

/// Whoever the player is with, his other cars keep their keys.
TEST_F(Levels, EachWorldHasItsCarWithNumberAndKey) {
    // Each world gets a number of its own (24, 40, 2 and 18), so an answer taken from the wrong
    // parameter shows up at once.
    Set("ReachedMaxLevelID", 24);
    Set("LastSelectedActiveCarID", 24);
    Set("CustomerGarageLevelID", 40);
    Set("CurrentDungeonLevelID", 18);
    // A car key is the number, the car type and the variant, then a suffix for some worlds: 18,
    // DC_002, Variant1 and _Dungeon. GetUniqueSaveKey gives all of it but the leading number, so
    // the two ways of building a key must agree.
    const auto expect = [&](GameWorld world, int number, int rating, std::string_view key) {
        const LevelData* car = place.GetCurrentLevelData();
        ASSERT_TRUE(car) << key;
        EXPECT_EQ(place.GetWorld(), world) << key;
        EXPECT_EQ(place.GetCurrentLevelID(), number) << key;
        EXPECT_EQ(place.GetCurrentBaseCarRating(), rating) << key;
        EXPECT_EQ(place.GetCarKey(*car, world), key);
        EXPECT_EQ(std::to_string(number) + place.GetUniqueSaveKey(car), key);
        EXPECT_EQ(place.GetLevelIDOfLevelData(*car), number);
        const LevelData& other = levels.GetMainFunnelLevelDataList()[4];
        EXPECT_EQ(std::to_string(place.GetLevelIDOfLevelData(other)) + place.GetUniqueSaveKey(&other),
                  "5L005_Variant1");
    };
    StandAt(24);
    expect(GameWorld::MainGarages, 24, 260, "24H008_Variant1");
    customers.JoinCustomerGarage();
    expect(GameWorld::CustomersGarage, 40, 205, "40L007_Variant1_CustomerGarage_40");
    // Nothing is left on the way: the customer garage stays joined under the event, and the event
    // stays loaded under the dungeon. These steps therefore also fix which world wins when several
    // are on.
    EnterEvent(EventTypes::TokyoStreets);
    StandAt(2);
    expect(GameWorld::Weekend, 2, 140, "2EC_J002_Variant1");
    Hub::DungeonModeActive = true;
    expect(GameWorld::Dungeon, 18, 120, "18DC_002_Variant1_Dungeon");
    EXPECT_EQ(place.GetUniqueSaveKey(nullptr), "");
}

TEST_F(Levels, ATunedCarUnlocksTheNext) {
    TuneCars(false);
    EXPECT_FALSE(place.CanUnlockNextLevel());
    TuneCars(true);
    EXPECT_TRUE(place.CanUnlockNextLevel());

    // A locked car can be looked at, and is not remembered.
    const LevelData* first = place.GetCurrentLevelData();
    // The second argument is the car shown before. The car counts as set when the two differ, even
    // though it is still locked.
    place.SetCurrentLevelData(*place.GetNextLevelData(), first);
    EXPECT_TRUE(place.SettedCurrentLevelData());
    EXPECT_TRUE(place.IsCurrentLevelLocked());
    EXPECT_EQ(Value("LastSelectedActiveCarID"), 1);
    EXPECT_TRUE(place.CanUnlockCurrentLevel());

    // One call raises the reached level, remembers the car as the last selected, publishes it
    // through the hub and writes the level to the preferences. The lines below check each of these
    // effects.
    place.UnlockCurrentLevel();
    EXPECT_FALSE(place.CanUnlockCurrentLevel());
    EXPECT_EQ(place.GetReachedMaxLevelID(), 2);
    EXPECT_EQ(Value("LastSelectedActiveCarID"), 2);
    EXPECT_EQ(Hub::CurrentLevelData, place.GetCurrentLevelData());
    EXPECT_EQ(Preferences::GetText("ReachedMaxLevelID"), "2");

    // The same car as new and as previous is no change, so the flag set by the earlier switch goes
    // back to false.
    place.SetCurrentLevelData(*place.GetCurrentLevelData(), place.GetCurrentLevelData());
    EXPECT_FALSE(place.SettedCurrentLevelData());
}

TEST_F(Levels, TheLastCarOfAGarageOpensTheNextGarage) {
    TuneCars(true);
    // Each row is the level, the highest level reached and the answer. Car 7 is not the last of
    // its garage; 8 is, but with 9 reached the next garage is already open; 24 has no garage after
    // it.
    for (const auto& [level, reached, opens] : std::vector<std::tuple<int, int, bool>>{
             {7, 8, false}, {8, 8, true}, {8, 9, false}, {16, 16, true}, {24, 24, false}}) {
        Set("ReachedMaxLevelID", reached);
        StandAt(level);
        EXPECT_EQ(place.CanUnlockNextGarage(), opens) << level << " of " << reached;
    }
    // The last row leaves the player at 24 of 24, so all three garages are active and the customer
    // garage can be opened.
    EXPECT_EQ(place.GetActiveGarageCount(), 3);
    EXPECT_TRUE(customers.CanUnlockCustomerGarage());
}

TEST_F(Levels, TheDungeonGoesOnToItsLastLevel) {
    Hub::DungeonModeActive = true;
    // Runs two completions past level 50, to show that finishing the last level again neither
    // raises the reached level nor leaves the list of cars.
    for (int level = 1; level <= 52; level++) {
        const CarType car = level <= 17 ? CarType::DC_001 : level <= 33 ? CarType::DC_002 : CarType::DC_003;
        EXPECT_EQ(place.GetCurrentLevelData()->CarType, car) << level;
        dungeon.CompleteDungeonLevel();
    }
    EXPECT_EQ(Value("ReachedMaxDungeonLevelID"), 50);
    // Here the ID counts cars and not dungeon levels: 2 is the second car, while dungeon level 2
    // is still driven with DC_001.
    EXPECT_EQ(levels.GetLevelDataByID(CollectionBook::CollectionEntryPoint::Dungeon, 2)->CarType,
              CarType::DC_002);
}

TEST_F(Levels, EmptyListsAnswerNone) {
    // The providers are the loaded assets themselves, so clearing a list here changes what every
    // later question finds. The casts are unchecked and hold only while these classes stand behind
    // the interfaces.
    auto& database = static_cast<Scriptables::LevelDatabaseSO&>(levels);
    auto& rewards = static_cast<Scriptables::LevelRewardsSO&>(Get<ILevelRewardsProvider>());
    database.LevelDataB.clear();
    database.DungeonLevelData.clear();
    rewards.CustomerGarageLevelCompleteRewards.Clear();

    // Without levels there is no car to return and no number to wrap, so the answers are null and
    // -1. An empty dungeon counts as being at its maximum, which leaves no further level to go to.
    EXPECT_EQ(place.GetCurrentLevelData(), nullptr);
    EXPECT_EQ(place.GetNextLevelData(), nullptr);
    EXPECT_EQ(place.GetRealLevelID(), -1);
    EXPECT_EQ(dungeon.GetCurrentDungeonLevelData(), nullptr);
    EXPECT_TRUE(dungeon.IsDungeonMaxLevel());
    EXPECT_FALSE(place.CanUnlockNextLevel() || place.CanUnlockNextGarage() ||
                 customers.CanJoinCustomerGarage());
    customers.JoinCustomerGarage();
    Set("CustomerGarageLevelID", 2);
    LogCapture log;
    EXPECT_EQ(rewards.GetCompletedLevelRewards(), nullptr);
    EXPECT_EQ(log.Count("No rewards found for level ID: 2", LogLevel::Error), 1);
}

TEST_F(Levels, EachModeHasItsOwnNumbers) {
    auto& settings = Get<Scriptables::LevelSettingsSO>();
    // The comparisons below are between addresses: the answer must be the row inside the table,
    // not an equal one. Level 25 is one past the 24 main levels and comes back to row 0.
    const auto rowFor = [&](int level) { return settings.GetCurrentLevelSettings(level, event.EventType); };
    EXPECT_EQ(rowFor(25), &settings.LevelSettings_ECO_B[0]);

    // Going to the next customer level draws a settings row and stores its index. From then on
    // this index picks the row and the level passed in does not.
    customers.JoinCustomerGarage();
    customers.ChangeToNextCustomerGarageLevel();
    const int drawn = Value("CustomerGarageLevelSettingsID");
    EXPECT_EQ(rowFor(1), &settings.CustomerGarageLevelSettings.at(drawn));
    EXPECT_EQ(Get<ILevelSettingsProvider>().LevelSettings(), rowFor(1));  // the garage shows them at once
    Set("CustomerGarageLevelSettingsID", 4);
    settings.CustomerGarageLevelSettings.resize(3);  // an update has a shorter table
    // The saved index 4 no longer fits three rows and goes round: 4 - 3 = 1.
    EXPECT_EQ(rowFor(1), &settings.CustomerGarageLevelSettings[1]);

    EnterEvent(EventTypes::DubaiDeserts);
    // Event settings go round after three levels, so 5 becomes 2, although the car lookup stays at
    // the last car of the event.
    EXPECT_EQ(rowFor(5)->LevelID, 2);
    EXPECT_EQ(rowFor(5)->EventTypes, EventTypes::DubaiDeserts);
    Hub::DungeonModeActive = true;  // entered from there
    EXPECT_EQ(rowFor(1), &settings.DungeonLevelSettings[0]);
}

TEST_F(Levels, UpgradesAndOffersMakeTheCarFaster) {
    Hub::GetOfferEffect.Add(OfferEffect);
    auto& car = Get<ILevelSettingsProvider>();
    Get<F1::F1BoostSettings>().f1StaminaMultiplier = 1.5f;
    const LevelSettings row{
        .StaminaBase = 10, .StaminaIncreaseRate = 2, .AccelerationBase = 5, .AccelerationIncreaseRate = 1};
    car.SetLevelSettings(&row);
    Set("StaminaUpgradeLevel", 3);
    Set("AccelerationUpgradeLevel", 2);

    // Base plus rate times upgrade level: 10 + 2 * 3 = 16, and the offer then doubles it to 32.
    EXPECT_EQ(car.GetStamina(), 16);
    offerEffect = 2;
    EXPECT_EQ(car.GetStamina(), 32);
    EXPECT_EQ(car.GetAcceleration(), 9);
    // With an offer of 2 the velocity gain is one and a half times the acceleration, 9 * 1.5 =
    // 13.5. At 1.01 this extra is gone and the two are equal.
    EXPECT_EQ(car.GetVelocityAdditionPerSecond(), 13.5f);
    offerEffect = 1.01f;
    EXPECT_EQ(car.GetVelocityAdditionPerSecond(), car.GetAcceleration());

    Hub::FormulaActive = true;
    // The formula multiplier gives 16 * 1.5 = 24. An active race goes back to 16 while
    // FormulaActive is still on.
    EXPECT_EQ(car.GetStamina(), 24);
    Set("RaceActive", true);  // with the player's own car
    offerEffect = 1;
    EXPECT_EQ(car.GetStamina(), 16);
}

TEST_F(Levels, EachCarIsFasterThanTheLastAndCostsMore) {
    auto& settings = Get<Scriptables::LevelSettingsSO>();
    auto& car = Get<ILevelSettingsProvider>();
    float lastSpeed = 0;
    double lastCost = 0;
    for (const LevelSettings& row : settings.LevelSettings_ECO_B) {
        car.SetLevelSettings(&row);
        // The speed of a full run: what the starting stamina gains in total on top of the idle
        // speed, capped at the limit. Growth must be strict, so two rows that both reach the same
        // limit would fail.
        const float gained = car.GetStartingStamina() * car.GetVelocityAdditionPerSecond();
        const float speed = std::min(car.GetTopSpeedLimit(), car.GetIdleSpeed() + gained);
        const double cost = car.GetCurrencyValues(CarUpgradeCondition_A::STAMINA).first;
        EXPECT_GT(speed, lastSpeed) << row.LevelID;
        EXPECT_GT(cost, lastCost) << row.LevelID;
        lastSpeed = speed;
        lastCost = cost;
    }
}

TEST_F(Levels, UpgradesPayWrenches) {
    using Scriptables::LevelUpgradeSettingsSO;
    const LevelUpgradeData limits{.RequiredUpgradeForWrench = 3, .MaxUpgradeAmount = 10};
    // Ten upgrades at three for a wrench make 3 in total. Level 4 has earned one, which leaves 2;
    // level 12 is past the maximum and leaves 0; a negative level has earned nothing and leaves
    // all 3.
    for (const auto& [level, wrenches] : std::vector<std::pair<int, int>>{{4, 2}, {12, 0}, {-2, 3}}) {
        EXPECT_EQ(LevelUpgradeSettingsSO::GetRemainingWrenches(level, &limits), wrenches) << level;
    }
    auto& settings = Get<ILevelUpgradeSettingsProvider>();
    EXPECT_EQ(settings.GetRemainingWrenchAmountFromUpgrades(), 9);  // three for each upgrade
    Set("TopSpeedUpgradeLevel", 5);
    EXPECT_EQ(settings.GetRemainingWrenchAmountFromUpgrades(), 8);
}

TEST_F(Levels, TheBalanceTestGoesStepByStep) {
    auto& steps = Get<Scriptables::TestUpgradeSO>();
    const int count = static_cast<int>(steps.UpgradeDatas.size());
    bool isLast = false;
    EXPECT_EQ(steps.GetNextUpgrade(0, isLast), steps.UpgradeDatas[0].UpgradeType);
    EXPECT_FALSE(isLast || steps.IsFinished(count - 1));
    // Both ends outside the list give None. The count comes last in the loop because the next line
    // reads the flag that this call leaves behind.
    for (const int id : {-1, count}) EXPECT_EQ(steps.GetNextUpgrade(id, isLast), TestUpgradeTypes::None);
    EXPECT_TRUE(isLast && steps.IsFinished(count));
}

TEST_F(Levels, CompletedLevelsAreRewardedOnce) {
    using enum InventorySystem::ChestType;
    auto& rewards = Get<ILevelRewardsProvider>();
    StandAt(5);  // the fourth is completed
    ASSERT_TRUE(rewards.GetCompletedLevelRewards());
    EXPECT_EQ(rewards.GetCompletedLevelRewards()->DriverChestRewards, (std::vector{RARE, COMMON}));
    EXPECT_FALSE(rewards.IsLevelCompleteRewardClaimed());
    // Claimed twice on purpose: the saved list must hold 4 only once, and the claim must survive
    // loading the rewards again.
    rewards.RewardClaimed();
    rewards.RewardClaimed();
    rewards.LoadCompletedLevelRewards();
    EXPECT_TRUE(rewards.IsLevelCompleteRewardClaimed());
    EXPECT_EQ(Managers::SaveSystem::Load<std::vector<int>>("ClaimedLevelCompleteRewardIDs"), std::vector{4});

    StandAt(24);
    Set("ReachedMaxLevelID", 24);
    customers.JoinCustomerGarage();  // the last main car is complete
    EXPECT_EQ(rewards.GetCompletedLevelRewards()->DriverChestRewards, (std::vector{LEGEND, LEGEND, EPIC}));
    rewards.RewardClaimed();
    EXPECT_EQ(Managers::SaveSystem::Load<std::vector<int>>("ClaimedLevelCompleteRewardIDs"),
              (std::vector{4, 24}));
    EXPECT_FALSE(rewards.IsLevelCompleteRewardClaimed());
    // The customer rewards repeat after five levels, so 10 shares the entry of 5 and 6 that of 1.
    // Pointers are compared, so it must be the very same entry.
    const auto rewardOf = [&](int level) {
        Set("CustomerGarageLevelID", level);
        return rewards.GetCompletedLevelRewards();
    };
    EXPECT_EQ(rewardOf(5), rewardOf(10));
    EXPECT_EQ(rewardOf(6), rewardOf(1));
    EXPECT_NE(rewardOf(5), rewardOf(1));
}

}  // namespace
