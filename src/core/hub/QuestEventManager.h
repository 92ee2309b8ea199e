#pragma once
#include <optional>

#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

enum class ProgressType;
enum class ProgressUseType;

namespace QuestSystem {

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

    // One frame after a change, for those for whom it counts.

    inline static Event<ProgressType> ProgressUpdated;
    inline static Event<ProgressType> EventProgressUpdated;
    inline static Event<ProgressType> SevenDayChallengeProgressUpdated;
    inline static Event<ProgressType> DailyMissionProgressUpdated;
};

PER_GAME_END

}  // namespace QuestSystem
