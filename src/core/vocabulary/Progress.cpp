/*
 * Decides which kinds of progress count for which use, and names the rewards of quest groups. Both
 * work from fixed lists, so a change to the enums has to be checked against them.
 */
#include "core/vocabulary/Progress.h"

#include <algorithm>
#include <initializer_list>

bool IsCounted(ProgressUseType use, ProgressType type) {
    using enum ProgressType;
    const auto isOneOf = [type](std::initializer_list<ProgressType> types) {
        return std::ranges::find(types, type) != types.end();
    };
    // These count for no use, so they are refused before the use is looked at.
    if (isOneOf(
            {None, CurrencySoft, CurrencyKey, CurrencyArcadeKey, Customization, CardLevel, EarnGoldEvent}))
        return false;
    // Quests and events both leave these out, but the seven-day challenge counts them:
    // `MoneyRaceWin` is false for the first two and true for the third.
    const bool isOfChallenges =
        isOneOf({MoneyRaceWin, MoneyRaceHighScore, RivalBossWin, ReachSpeed, OvertakeDTier, OvertakeCTier,
                 OvertakeBTier, CardUpgrade, HighestCardLevel, DriverItemUpgrade, DriverItemLevel,
                 DailyDriverChest, LegendaryCarChest, EpicCarChest, LegendaryCarPart});
    switch (use) {
        case ProgressUseType::Quest:
            return !isOfChallenges && !isOneOf({WatchAd, CardUnlocked, CarCompleted});
        case ProgressUseType::Event:
            return !isOfChallenges && !isOneOf({SpendGold, SpendBolt, EarnGold, EarnBolt, GeneratorDrift,
                                                GeneratorOvertake, GeneratorShift, Rating, UnlockGarage,
                                                PlayerUpgradeUnlocked, PlayerUpgradeShiftSpeed,
                                                PlayerUpgradeStaminaReload, PlayerUpgradeBrakeDeceleration});
        case ProgressUseType::SevenDayChallenge:
            return !isOneOf({Tuning, RaceWin, CardUnlocked});
        default:
            // Daily missions come here and count whatever passed the first list.
            return true;
    }
}

std::string_view QuestSystem::GetQuestGroupRewardType(QuestGroupRewardType rewardType) {
    constexpr std::string_view names[] = {"none",    "garageD",       "timeRace",     "garageC",
                                          "carSlot", "playerUpgrade", "chestUpgrade", "city",
                                          "toolbox", "rivalRace",     "garageB",      "garageA"};
    // The names follow the order of the enum. A negative number turns into a huge index, so it
    // gets "none" just like one past the end.
    const auto index = static_cast<size_t>(rewardType);
    return names[index < std::size(names) ? index : 0];
}
