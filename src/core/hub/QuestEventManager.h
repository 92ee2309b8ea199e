#pragma once
#include <optional>
#include <string>

#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

enum class ProgressType;
enum class ProgressUseType;

namespace QuestSystem {

enum class QuestGroupRewardType;
struct QuestData;

/// Which group of quests is meant.
enum class TargetQuestOrder { Previous, Current, Next };

PER_GAME_BEGIN

/// Where all that counts the player's progress meets: who counts, who keeps the counts, and who compares them
/// with targets.
class QuestEventManager {
public:
    /// For whom, what, how much, whether that is the new count and not added to it, and under which level or
    /// day. It is kept before the call returns.
    inline static Event<ProgressUseType, ProgressType, double, bool, std::optional<int>> UpdateProgress;
    inline static Event<ProgressUseType, ProgressType, double, bool, std::optional<int>> ResetProgress;
    inline static Provider<double(ProgressUseType, ProgressType, int)> GetProgress;

    // What follows the calendar shares one set of counts. That of an event or a week that makes room for
    // another is kept under a key of its own.

    inline static Event<ProgressUseType, const std::string&> KeepProgress;
    inline static Event<ProgressUseType, const std::string&> TakeProgressBack;

    // One frame after a change, for those for whom it counts.

    inline static Event<ProgressType> ProgressUpdated;
    inline static Event<ProgressType> EventProgressUpdated;
    inline static Event<ProgressType> SevenDayChallengeProgressUpdated;
    inline static Event<ProgressType> DailyMissionProgressUpdated;

    /// Quests of a car that is new to the store begin with what the player has reached there.
    inline static Event<> FirstInitialization;
    /// The same for a weekend event.
    inline static Event<> EventInitialization;

    // The line of quests, one group after the other. The quest manager answers; its own records are handed
    // out.

    inline static Event<QuestData*> CompleteQuest;  // it was claimed, or its last step was done
    inline static Event<> CompleteQuests;           // each can be claimed; for developers
    inline static Event<int> QuestGroupCompleted;   // which
    inline static Event<QuestGroupRewardType> GiveQuestGroupReward;
    inline static Event<> QuestDataInitialized;
    /// Points at what makes progress of this kind, or no longer.
    inline static Event<ProgressType, bool> HighlightCurrentQuest;
    inline static Event<bool> ChangeQuestTrackerState;  // spare

    inline static Provider<bool()> IsQuestDataReady;        // spare
    inline static Provider<QuestData*()> GetCurrentQuest;   // or none
    inline static Provider<int(bool)> CompletedQuestCount;  // whether only those without a step left
    inline static Provider<int()> TotalQuestCount;
    inline static Provider<bool()> IsAnyQuestAvailable;
    inline static Provider<bool()> IsAnyQuestAvailableForCar;
    inline static Provider<bool(const QuestData&)> IsLastQuest;
    inline static Provider<QuestGroupRewardType(TargetQuestOrder)> GetGroupReward;
    inline static Provider<int()> GetCurrentGroupCarID;  // a level id, or -1
};

PER_GAME_END

}  // namespace QuestSystem
