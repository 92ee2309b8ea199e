#pragma once
#include "platform/data/Enum.h"

/// The cards of the boost station, by what they improve.
ENUM(CardUpgradeType, None, BoltBoost, DoubleChest, DropCount, MoneyPile, GoldOffer, AdBoostMultiplier,
     AdBoostDuration, OpeningBonus, OfflineEarningMultiplier, OfflineEarningTime, StaminaReload,
     OverallIncome)

ENUM(CardTierType, Common, Rare, Epic, Legendary)
