#pragma once
#include "platform/data/Enum.h"

inline namespace Enums {

/// The three upgrades of a car.
ENUM(CarUpgradeCondition_A, STAMINA, TOPSPEED, ACCELERATION)

/// The player's upgrades in the hall.
ENUM(PlayerUpgradeType, None, ShiftSpeed, StaminaReload, BrakeDeceleration)

}  // namespace Enums

/// What the generators of income pay for.
ENUM(CarUpgradeQuestType, Shift, Overtake, Drift)

ENUM(DriverUpgradeType, None, ShiftSpeed, StaminaReload, BrakeDeceleration, Stamina, Acceleration, TopSpeed,
     OverallIncome)

ENUM(AutopilotTierType, COMMON, RARE, EPIC, LEGEND, MYTHIC)

/// The upgrades of the vault. Saves hold the names.
ENUM(VaultType, None, OfflineEarningProfit, OfflineEarningTime, InvestorMoneyIncrease,
     InvestorGoldOfferPercentage, AdBoostMultiplier, AdBoostTime, StartCash, ReceiveKey, GearShiftSpeed,
     FuelReloadTime, StaminaCoolTime)

/// The upgrades that a balance test may buy.
ENUM(TestUpgradeTypes, None, Shift, Overtake, Drift, Stamina, TopSpeed, Acceleration, Tuning)
