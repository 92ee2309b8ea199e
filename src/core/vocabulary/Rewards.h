#pragma once
#include "platform/data/Enum.h"

/// All that the player can be given or pay with.
ENUM(RewardType, Gold, Money, X2Timer, X5Timer, X2AllProfit, ChestCommon, ChestRare, ChestEpic,
     ChestLegendary, ChestMythic, Wrench, UpgradeCurrency, PitStopCurrency, RaceEventCurrency, EventPassJapan,
     EventPassAmerica, EventPassDubai, EventPassGermany, DriverChestCommon, DriverChestRare, DriverChestEpic,
     DriverChestLegendary, DriverMythicAmerica, DriverMythicDubai, DriverMythicTokyo, DriverMythicGerman,
     CommonItem, RareItem, EpicItem, LegendaryItem, PremiumMembership, DriverPremiumChest, ChallengeXp,
     PremiumPlusMembership, DailyMissionXp, DriverToken, ReflexXp, AwarenessXp, WildcardXp, StaminaUpgrade,
     AccelerationUpgrade, TopSpeedUpgrade, ArcadeWrench, None = 99)

namespace UI::Dungeon {

/// Whether the dungeon was played for its rewards, or skipped in the menu.
ENUM(GivenRewardType, None, Dungeon, Menu)

}  // namespace UI::Dungeon
