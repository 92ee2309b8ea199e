/*
 * Holds the rows of the vault: the values of its upgrades by level, their texts and their unlock
 * costs. VaultType links a text to its cost.
 */
#pragma once
#include <string>

#include "core/data/tables/Table.h"
#include "core/vocabulary/Upgrades.h"
#include "platform/data/Fields.h"

/// What each upgrade of the vault is worth at a level.
struct VaultUpgradeData {
    int Level = 0;
    double Cost = 0;
    float InvestorMoneyIncrease = 0, InvestorGoldOfferPercentage = 0, AdBoostMultiplier = 0, AdBoostTime = 0;
    double StartCash = 0;
    float GearShiftSpeed = 0, FuelReloadTime = 0, StaminaCoolTime = 0;
    FIELDS(Level, Cost, InvestorMoneyIncrease, InvestorGoldOfferPercentage, AdBoostMultiplier, AdBoostTime,
           StartCash, GearShiftSpeed, FuelReloadTime, StaminaCoolTime)
};
// Of the values, only AdBoostTime, StartCash and FuelReloadTime come from the table. The two
// strings join into one, so the comma after GearShiftSpeed must stay.
TABLE(VaultUpgradeData, VaultUpgradeData,
      .without =
          "InvestorMoneyIncrease, InvestorGoldOfferPercentage, AdBoostMultiplier, GearShiftSpeed, "
          "StaminaCoolTime")

struct VaultDescriptionData {
    ::VaultType VaultType{};
    std::string Header, Description, UpgradeInfo;
    FIELDS(VaultType, Header, Description, UpgradeInfo)
};
TABLE(VaultDescriptionData, VaultDescriptionData)

struct VaultUnlockCostData {
    // Holds the upgrade itself, not its position in an order.
    VaultType UnlockOrder{};
    double UnlockCosts = 0;
    FIELDS(UnlockOrder, UnlockCosts)
};
TABLE(VaultUnlockCostData, VaultUnlockData)
