/*
 * Describes what can be upgraded, what it costs and what it gains: cars, income generators, the
 * player, drivers and the autopilot. The rows hold base values and rates; no method here works out
 * a price or an effect. Rows of cars and generators serve several tables each, so a LevelID means
 * something only together with the table it was read from.
 */
#pragma once
#include <string>

#include "core/data/tables/Table.h"
#include "core/vocabulary/Rewards.h"
#include "core/vocabulary/Upgrades.h"
#include "platform/data/Fields.h"

/// How far the car of a level can be upgraded, and how many upgrades pay a wrench.
struct UpgradeData {
    int LevelID = 0, RequiredUpgradeForWrench = 0, MaxUpgradeAmount = 0;
    FIELDS(LevelID, RequiredUpgradeForWrench, MaxUpgradeAmount)
};
TABLE(UpgradeData, LevelUpgradeData)
TABLE(UpgradeData, EventLevelUpgradeData)
TABLE(UpgradeData, DungeonLevelUpgradeData)

/// A generator of income on the car of a level.
struct CarQuestUpgradeData {
    int LevelID = 0;
    CarUpgradeQuestType QuestType{};
    double UnlockCost = 0;
    int MaxLevel = 0;
    // Amounts of money are double, as a float keeps only about seven digits; the factors beside
    // them are float.
    double BaseCost = 0;
    float CostMultiplier = 0;
    double BaseIncome = 0;
    float IncomeIncreaseRate = 0;
    int DoubleIncomeInterval = 0;
    std::string Header;
    FIELDS(LevelID, QuestType, UnlockCost, MaxLevel, BaseCost, CostMultiplier, BaseIncome, IncomeIncreaseRate,
           DoubleIncomeInterval, Header)
};
TABLE(CarQuestUpgradeData, QuestUpgradeData)
TABLE(CarQuestUpgradeData, QuestUpgradeData_ER_A, .mayBeMissing = true)
TABLE(CarQuestUpgradeData, QuestUpgradeData_ECO_A, .mayBeMissing = true)
TABLE(CarQuestUpgradeData, QuestUpgradeData_ID_D, .mayBeMissing = true)
TABLE(CarQuestUpgradeData, CustomerGarageQuests)
TABLE(CarQuestUpgradeData, QuestEventUpgradeData)
TABLE(CarQuestUpgradeData, DungeonQuestUpgradeData)

/// One of the player's upgrades in the hall.
struct PlayerUpgradeData {
    PlayerUpgradeType UpgradeType{};
    double UnlockCost = 0;
    int MaxLevel = 0;
    double BaseCost = 0;
    float CostMultiplier = 0, BaseValue = 0, ValueChangeRate = 0;
    std::string Header, Description;
    FIELDS(UpgradeType, UnlockCost, MaxLevel, BaseCost, CostMultiplier, BaseValue, ValueChangeRate, Header,
           Description)
};
// UnlockCost is not in this table and stays 0 in its rows.
TABLE(PlayerUpgradeData, PlayerUpgradeData, .without = "UnlockCost")

struct DriverUpgradeExcelData {
    // A row is for one level and one upgrade type; DriverUpgradeBaseMultiplierData has a
    // multiplier by type alone.
    int LevelID = 0;
    DriverUpgradeType UpgradeType{};
    float UpgradeMultiplier = 0;
    int UpgradesNeeded = 0;
    double UpgradeCost = 0;
    FIELDS(LevelID, UpgradeType, UpgradeMultiplier, UpgradesNeeded, UpgradeCost)
};
TABLE(DriverUpgradeExcelData, DriverUpgradeData)

struct DriverUpgradeBaseMultiplierData {
    DriverUpgradeType UpgradeType{};
    float DefaultMultiplier = 0;
    FIELDS(UpgradeType, DefaultMultiplier)
};
// The type is the key, so each type has at most one default multiplier.
TABLE(DriverUpgradeBaseMultiplierData, DriverUpgradeBaseMultiplierData, .key = "UpgradeType")

/// How well the autopilot drives at a tier, and what reaching it gives.
struct AutopilotTierUpgradeData {
    AutopilotTierType Tier{};
    int SubTier = 0;
    double XpRequired = 0;
    float IncomeBonus = 0;
    RewardType RewardType1{};
    double RewardAmount1 = 0;
    RewardType RewardType2{};
    double RewardAmount2 = 0;
    RewardType RewardType3{};
    double RewardAmount3 = 0;
    float MinStaminaThresholdLevel = 0, MaxStaminaThresholdLevel = 0, EarlyReleaseChanceLevel = 0,
          EarlyReleaseIntervalLevel = 0, MinReactionDelayLevel = 0, MaxReactionDelayLevel = 0;
    FIELDS(Tier, SubTier, XpRequired, IncomeBonus, RewardType1, RewardAmount1, RewardType2, RewardAmount2,
           RewardType3, RewardAmount3, MinStaminaThresholdLevel, MaxStaminaThresholdLevel,
           EarlyReleaseChanceLevel, EarlyReleaseIntervalLevel, MinReactionDelayLevel, MaxReactionDelayLevel)
};
// XpRequired is not in this table, so a row as read holds 0; AutopilotUpgradeConfigData carries
// the base XP and its increase rate.
TABLE(AutopilotTierUpgradeData, AutopilotTierUpgradeData, .without = "XpRequired")

struct AutopilotUpgradeConfigData {
    // No level, tier or type is stored here, so nothing in a row ties its values to one step.
    double BaseCost = 0, CostIncreaseRate = 0, BaseXp = 0, XpIncreaseRate = 0;
    FIELDS(BaseCost, CostIncreaseRate, BaseXp, XpIncreaseRate)
};
TABLE(AutopilotUpgradeConfigData, AutopilotUpgradeConfigData)

/// What the balance test buys, in this order.
struct TestUpgradeDataRaw {
    TestUpgradeTypes UpgradeType{};
    std::string Debug;
    FIELDS(UpgradeType, Debug)
};
// Rows may repeat because buying the same upgrade twice in succession takes two equal rows, and
// merging them would change the purchases.
TABLE(TestUpgradeDataRaw, TestUpgradeData, .mayRepeatRows = true)
