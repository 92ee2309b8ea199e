#include <gtest/gtest.h>

#include "core/data/ActiveEventInstance.h"
#include "core/data/DataInstaller.h"
#include "core/data/F1BoostSettings.h"
#include "core/data/LevelRewardData.h"
#include "core/data/LevelSettingsSO.h"
#include "core/data/LevelUpgradeSettingsSO.h"
#include "core/data/StandIns.h"
#include "core/data/rows/LevelData.h"
#include "core/hub/EventManager.h"
#include "core/interfaces/ILevelDatabaseProvider.h"
#include "core/interfaces/ILevelRewardsProvider.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/parameters/ParameterInstaller.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Levels.h"
#include "core/vocabulary/Offers.h"
#include "core/vocabulary/Races.h"
#include "core/vocabulary/Upgrades.h"
#include "platform/injection/Container.h"
#include "platform/log/Log.h"
#include "platform/random/Random.h"
#include "platform/storage/Preferences.h"

using Managers::EventManager;

namespace {

struct TestEvents : StandIns::Events {
    ActiveEventInstance event;
    const ActiveEventInstance* GetCurrentEventInstance() const override { return &event; }
    EventTypes GetCurrentEventType() const override { return event.EventType; }
};

struct TestTunings : StandIns::Tunings {
    bool completed = false;
    bool IsAllTuningCompleted(CarType, CarVariantType) const override { return completed; }
};

float offerEffect = 1;
float OfferEffect(OfferType) { return offerEffect; }

/// The levels of the real content, with a player who stands where a test puts him.
class Levels : public testing::Test {
protected:
    Interfaces::ILevelDatabaseProvider& Install() {
        container.Bind<Random>().To(random);
        container.Bind<Events::Interface::ICurrentEventProvider>().To(events);
        container.Bind<Interfaces::ICarTuningHolderProvider>().To(tunings);
        container.Bind<Interfaces::IFeatureDataProvider>().New<StandIns::Features>();
        container.Bind<Interfaces::ITutorialConditionProvider>().New<StandIns::TutorialConditions>();
        container.Bind<Interfaces::IVaultData>().New<StandIns::Vault>();
        container.Bind<Interfaces::ICarUpgradeQuestHolderProvider>().New<StandIns::CarUpgradeQuests>();
        container.Bind<Interfaces::ICarCustomizationHolder>().New<StandIns::Customizations>();
        container.Bind<Interfaces::ITuningCostHolderProvider>().New<StandIns::TuningCosts>();
        parameters.InstallBindings(container);
        data.InstallBindings(container);
        container.Start();
        EXPECT_EQ(Log::ErrorCount(), 0);
        return *container.Find<Interfaces::ILevelDatabaseProvider>();
    }

    template <class T>
    GenericParameter<T>& Parameter(const char* name) {
        return *container.Find<GenericParameter<T>>(name);
    }
    void StandAt(int level) { Parameter<int>("CurrentLevelID").SetValue(level); }
    void EnterEvent(EventTypes event) {
        events.event.EventType = event;
        EventManager::WeekendEventLoaded = true;
    }

    Random random{1};
    TestEvents events;
    TestTunings tunings;
    QuillmereSDK::ParameterSystem::ParameterInstaller parameters;
    DataInstaller data;
    Container container;  // goes first
    Interfaces::ILevelDatabaseProvider& levels = Install();
};

int IdOf(const LevelData* level) { return level ? level->LevelID : 0; }

TEST_F(Levels, TheMainListBeginsAgainAfterItsEnd) {
    ASSERT_EQ(levels.GetUniqueLevelCount(), 24);
    StandAt(27);
    EXPECT_EQ(levels.GetRealLevelID(), 3);
    EXPECT_EQ(levels.GetCurrentLevelData(), &levels.GetMainFunnelLevelDataList()[2]);
    EXPECT_EQ(levels.GetCurrentGarageID(), 1);
    EXPECT_EQ(levels.GetGarageCars().size(), 8u);
    StandAt(0);  // no place for it, and no crash
    EXPECT_EQ(IdOf(levels.GetCurrentLevelData()), 1);
}

TEST_F(Levels, NextAndPreviousStayInTheGarage) {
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
        EventManager::WeekendEventLoaded = false;
        if (each.event != EventTypes::None) EnterEvent(each.event);
        StandAt(each.level);
        EXPECT_EQ(IdOf(levels.GetPreviousLevelData()), each.previous) << each.level;
        EXPECT_EQ(IdOf(levels.GetNextLevelData()), each.next) << each.level;
        EXPECT_EQ(IdOf(levels.GetNextGaragesFirstLevelData()), each.nextGarage) << each.level;
    }
}

TEST_F(Levels, EventsEndWithTheirLastLevel) {
    EnterEvent(EventTypes::GermanAutobahn);
    StandAt(9);
    const LevelData* last = levels.GetCurrentLevelData();
    ASSERT_TRUE(last);
    EXPECT_EQ(last->CarType, CarType::EC_E003);
    StandAt(0);
    EXPECT_EQ(IdOf(levels.GetCurrentLevelData()), 1);

    LogCapture log;
    events.event.EventType = EventTypes::Milestone;
    EXPECT_EQ(levels.GetCurrentLevelData(), nullptr);
    EXPECT_EQ(log.Count("No level data found for the current event type: Milestone", LogLevel::Error), 1);
}

TEST_F(Levels, SaveKeysTellCarsAndModesApart) {
    const LevelData car{.CarType = CarType::H003, .CarVariantType = CarVariantType::Variant2};
    EXPECT_EQ(levels.GetUniqueSaveKey(&car), "H003_Variant2");
    levels.JoinCustomerGarage();
    Parameter<int>("CustomerGarageLevelID").SetValue(4);
    EXPECT_EQ(levels.GetUniqueSaveKey(&car), "H003_Variant2_CustomerGarage_4");
    EventManager::DungeonModeActive = true;
    EXPECT_EQ(levels.GetUniqueSaveKey(&car), "H003_Variant2_CustomerGarage_4_Dungeon");
    EXPECT_EQ(levels.GetSaveKeyToDeleteForWeekendEvents(&car), "H003_Variant2");
    EventManager::DungeonModeActive = false;
    EnterEvent(EventTypes::TokyoStreets);
    EXPECT_EQ(levels.GetUniqueSaveKey(&car), "H003_Variant2");
    EXPECT_EQ(levels.GetUniqueSaveKey(nullptr), "");
}

TEST_F(Levels, ATunedCarUnlocksTheNext) {
    EXPECT_FALSE(levels.CanUnlockNextLevel());
    tunings.completed = true;
    EXPECT_TRUE(levels.CanUnlockNextLevel());

    // A locked car can be looked at, and is not remembered.
    const LevelData* first = levels.GetCurrentLevelData();
    levels.SetCurrentLevelData(*levels.GetNextLevelData(), first);
    EXPECT_TRUE(levels.SettedCurrentLevelData());
    EXPECT_TRUE(levels.IsCurrentLevelLocked());
    EXPECT_EQ(Parameter<int>("LastSelectedActiveCarID").Value(), 1);
    EXPECT_TRUE(levels.CanUnlockCurrentLevel());

    levels.UnlockCurrentLevel();
    EXPECT_FALSE(levels.CanUnlockCurrentLevel());
    EXPECT_EQ(levels.GetReachedMaxLevelID(), 2);
    EXPECT_EQ(Parameter<int>("LastSelectedActiveCarID").Value(), 2);
    EXPECT_EQ(EventManager::CurrentLevelData, levels.GetCurrentLevelData());
    EXPECT_EQ(Preferences::GetText("ReachedMaxLevelID"), "2");

    levels.SetCurrentLevelData(*levels.GetCurrentLevelData(), levels.GetCurrentLevelData());
    EXPECT_FALSE(levels.SettedCurrentLevelData());
}

TEST_F(Levels, TheLastCarOfAGarageOpensTheNextGarage) {
    tunings.completed = true;
    for (const auto& [level, reached, opens] : std::vector<std::tuple<int, int, bool>>{
             {7, 8, false}, {8, 8, true}, {8, 9, false}, {16, 16, true}, {24, 24, false}}) {
        Parameter<int>("ReachedMaxLevelID").SetValue(reached);
        StandAt(level);
        EXPECT_EQ(levels.CanUnlockNextGarage(), opens) << level << " of " << reached;
    }
    EXPECT_EQ(levels.GetActiveGarageCount(), 3);
    EXPECT_TRUE(levels.CanUnlockCustomerGarage());
}

TEST_F(Levels, TheDungeonGoesOnToItsLastLevel) {
    EventManager::DungeonModeActive = true;
    for (CarType car : {CarType::DC_001, CarType::DC_002, CarType::DC_003, CarType::DC_003}) {
        EXPECT_EQ(levels.GetCurrentLevelData()->CarType, car);
        levels.CompleteDungeonLevel();
    }
    EXPECT_EQ(Parameter<int>("ReachedMaxDungeonLevelID").Value(), 3);
    EXPECT_EQ(levels.GetLevelDataByID(CollectionBook::CollectionEntryPoint::Dungeon, 2)->CarType,
              CarType::DC_002);
}

TEST_F(Levels, EachModeHasItsOwnNumbers) {
    auto& settings = *container.Find<Scriptables::LevelSettingsSO>();
    const auto rowFor = [&](int level) {
        return settings.GetCurrentLevelSettings(level, events.event.EventType);
    };
    EXPECT_EQ(rowFor(25), &settings.LevelSettings_ECO_B[0]);

    levels.JoinCustomerGarage();
    levels.ChangeToNextCustomerGarageLevel();
    const int drawn = Parameter<int>("CustomerGarageLevelSettingsID").Value();
    EXPECT_EQ(rowFor(1), &settings.CustomerGarageLevelSettings.at(drawn));

    EnterEvent(EventTypes::DubaiDeserts);
    EXPECT_EQ(rowFor(5)->LevelID, 2);
    EXPECT_EQ(rowFor(5)->EventTypes, EventTypes::DubaiDeserts);
    EventManager::WeekendEventLoaded = false;
    EventManager::DungeonModeActive = true;
    EXPECT_EQ(rowFor(1), &settings.DungeonLevelSettings[0]);
}

TEST_F(Levels, UpgradesAndOffersMakeTheCarFaster) {
    EventManager::GetOfferEffect.Add(OfferEffect);
    auto& car = *container.Find<Interfaces::ILevelSettingsProvider>();
    container.Find<F1::F1BoostSettings>()->f1StaminaMultiplier = 1.5f;
    const LevelSettings row{
        .StaminaBase = 10, .StaminaIncreaseRate = 2, .AccelerationBase = 5, .AccelerationIncreaseRate = 1};
    car.SetLevelSettings(&row);
    Parameter<int>("StaminaUpgradeLevel").SetValue(3);
    Parameter<int>("AccelerationUpgradeLevel").SetValue(2);

    EXPECT_EQ(car.GetStamina(), 16);
    offerEffect = 2;
    EXPECT_EQ(car.GetStamina(), 32);
    EXPECT_EQ(car.GetAcceleration(), 9);
    EXPECT_EQ(car.GetVelocityAdditionPerSecond(), 13.5f);
    offerEffect = 1.01f;
    EXPECT_EQ(car.GetVelocityAdditionPerSecond(), car.GetAcceleration());

    EventManager::FormulaActive = true;
    EXPECT_EQ(car.GetStamina(), 24);
    Parameter<bool>("RaceActive").SetValue(true);  // with the player's own car
    offerEffect = 1;
    EXPECT_EQ(car.GetStamina(), 16);
}

TEST_F(Levels, EachCarIsFasterThanTheLastAndCostsMore) {
    auto& settings = *container.Find<Scriptables::LevelSettingsSO>();
    auto& car = *container.Find<Interfaces::ILevelSettingsProvider>();
    float lastSpeed = 0;
    double lastCost = 0;
    for (const LevelSettings& row : settings.LevelSettings_ECO_B) {
        car.SetLevelSettings(&row);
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
    for (const auto& [level, wrenches] : std::vector<std::pair<int, int>>{{4, 2}, {12, 0}, {-2, 3}}) {
        EXPECT_EQ(LevelUpgradeSettingsSO::GetRemainingWrenches(level, &limits), wrenches) << level;
    }
    auto& settings = *container.Find<Interfaces::ILevelUpgradeSettingsProvider>();
    EXPECT_EQ(settings.GetRemainingWrenchAmountFromUpgrades(), 9);  // three for each upgrade
    Parameter<int>("TopSpeedUpgradeLevel").SetValue(5);
    EXPECT_EQ(settings.GetRemainingWrenchAmountFromUpgrades(), 8);
}

TEST_F(Levels, CompletedLevelsAreRewardedOnce) {
    using enum InventorySystem::ChestType;
    auto& rewards = *container.Find<Interfaces::ILevelRewardsProvider>();
    StandAt(5);  // the fourth is completed
    ASSERT_TRUE(rewards.GetCompletedLevelRewards());
    EXPECT_EQ(rewards.GetCompletedLevelRewards()->DriverChestRewards, (std::vector{RARE, COMMON}));
    EXPECT_FALSE(rewards.IsLevelCompleteRewardClaimed());
    rewards.RewardClaimed();
    rewards.RewardClaimed();
    rewards.LoadCompletedLevelRewards();
    EXPECT_TRUE(rewards.IsLevelCompleteRewardClaimed());
    EXPECT_EQ(Managers::SaveSystem::Load<std::vector<int>>("ClaimedLevelCompleteRewardIDs"), std::vector{4});

    levels.JoinCustomerGarage();
    EXPECT_FALSE(rewards.IsLevelCompleteRewardClaimed());
    const auto rewardOf = [&](int level) {
        Parameter<int>("CustomerGarageLevelID").SetValue(level);
        return rewards.GetCompletedLevelRewards();
    };
    EXPECT_EQ(rewardOf(5), rewardOf(10));
    EXPECT_EQ(rewardOf(6), rewardOf(1));
    EXPECT_NE(rewardOf(5), rewardOf(1));
}

}  // namespace
