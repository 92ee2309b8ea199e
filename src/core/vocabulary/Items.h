#pragma once
#include "platform/data/Enum.h"

namespace InventorySystem {

/// What the driver wears, one tab of the inventory each. The names are part of save keys.
ENUM(ItemType, HatTab, OutfitTab, AccessoriesTab, GlovesTab, ShoesTab, CharmsTab)

ENUM(ItemTierType, COMMON, RARE, EPIC, LEGEND, MYTHIC)

/// What an item may do while the player drives.
ENUM(StaticAttributeType, None, AccelerationBoost, TopSpeedBoost, InstantStamina, FreezeStamina, InstantShift,
     ShiftIncome, OvertakeIncome, DriftIncome, BulkGold, BulkMoney)

/// When attributes are rolled: now and then while driving, at an up-shift, at top speed, at an income.
ENUM(StaticAttributeTriggerCondition, Duration, Shift, TopSpeed, MoneySpawn)

}  // namespace InventorySystem
