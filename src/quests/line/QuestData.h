#pragma once
#include <string>

#include "core/vocabulary/Progress.h"
#include "core/vocabulary/Rewards.h"
#include "platform/data/Fields.h"

namespace QuestSystem {

/// One quest of the line, and how far the player is with it.
struct QuestData {
    int questID = 0;  // unique; saves hold it
    int levelID = 0;  // for which car it counts
    std::string header;
    std::string colorizedHeader;  // spare; the same with its colours
    ::ProgressType progressType{};
    double targetValue = 0;
    ::RewardType rewardType{};
    double rewardAmount = 0;

    bool isCompleted = false;  // claimed
    bool goCompleted = false;  // nothing is left to do; the last of a group may send him somewhere first

    bool IsOpen() const { return !goCompleted; }
};

/// What saves hold of a quest.
struct SerializableQuestData {
    int ID = 0;
    bool IsCompleted = false, GoCompleted = false;
    FIELDS(ID, IsCompleted, GoCompleted)
    SAVED_AS("QuestSystem::SerializableQuestData")
};

}  // namespace QuestSystem
