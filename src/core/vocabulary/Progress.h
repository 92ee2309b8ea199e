#pragma once
#include "platform/data/Enum.h"

/// Who counts: each use has a progress of its own.
ENUM(ProgressUseType, None, Quest, Event, SevenDayChallenge, DailyMission)

/// What quests, missions and challenges count. Content and saves hold the numbers.
ENUM(ProgressType, None, CurrencySoft, SpendGold, SpendBolt, CurrencyKey, CurrencyArcadeKey, UpgradeStamina,
     UpgradeTopSpeed, UpgradeAcceleration, UpgradeTotal, GeneratorDrift, GeneratorOvertake, GeneratorShift,
     Tuning, Customization, Chest, Rating, UnlockCar, UnlockGarage, PlayerUpgradeUnlocked, RaceWin = 22,
     PlayerUpgradeShiftSpeed = 25, PlayerUpgradeStaminaReload, PlayerUpgradeBrakeDeceleration, RivalRaceWin,
     WatchAd, CardUnlocked = 31, CarCompleted, MoneyRaceWin, EarnGold, EarnBolt, ReachSpeed, LegendaryCarPart,
     OvertakeDTier, OvertakeCTier, OvertakeBTier, CardUpgrade, CardLevel, DriverItemUpgrade, DriverItemLevel,
     LegendaryCarChest, EpicCarChest, MoneyRaceHighScore, DailyDriverChest, EarnGoldEvent, RivalBossWin,
     HighestCardLevel)

/// Whether events count it whatever car is driven. The rest belongs to the car.
constexpr bool CountsWithAnyCar(ProgressType type) {
    return type == ProgressType::WatchAd || type == ProgressType::CardUnlocked ||
           type == ProgressType::RaceWin;
}

/// Whether `QuestProgressEventRouter` counts it for this use: content that asks for anything else would never
/// be done. It names what isn't counted, so a new kind passes for all uses.
bool IsCounted(ProgressUseType use, ProgressType type);

namespace QuestSystem {

/// What completing a group of quests gives.
ENUM(QuestGroupRewardType, None, Garage_D, Race, Garage_C, CarSlot, PlayerUpgrade, ChestUpgrade, City,
     Toolbox, RaceRival, Garage_B, Garage_A)
/// The name by which analytics know it.
std::string_view GetQuestGroupRewardType(QuestGroupRewardType rewardType);  // spare

}  // namespace QuestSystem
