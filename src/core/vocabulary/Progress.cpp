#include "core/vocabulary/Progress.h"

std::string_view QuestSystem::GetQuestGroupRewardType(QuestGroupRewardType rewardType) {
    constexpr std::string_view names[] = {"none",    "garageD",       "timeRace",     "garageC",
                                          "carSlot", "playerUpgrade", "chestUpgrade", "city",
                                          "toolbox", "rivalRace",     "garageB",      "garageA"};
    const auto index = static_cast<size_t>(rewardType);
    return names[index < std::size(names) ? index : 0];
}
