#pragma once
#include <vector>

#include "platform/data/OrderedMap.h"
#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

enum class RewardType;
struct TimeSpan;

namespace SevenDayChallenge {

class ChallengeReward;
struct PinPointConfig;
struct QuestConfig;

PER_GAME_BEGIN

/// Where the seven-day challenge, its screen and what counts for it meet. Days count from 1.
class EventManager {
public:
    inline static Event<> ChallengeScreenOpened;  // the first time begins it
    inline static Event<int> ChangeDayTab;
    inline static Event<int, int> QuestCompleted;  // day, quest: it was claimed
    inline static Event<int> PinPointCompleted;
    inline static Event<int> PinPointNotifStateChanged;
    inline static Event<ChallengeReward&> GiveReward;
    inline static Event<> XpFlyCompleted;
    inline static Event<> ProgressBarAnimationCompleted;
    inline static Event<> NotificationStateChanged;
    inline static Event<TimeSpan> RemainingTimePublished;
    inline static Event<> DataLoaded;
    inline static Event<> ChallengeExpired;
    inline static Event<> ResetChallenge;

    inline static Provider<bool()> CanCountProgress;
    inline static Provider<int()> GetElapsedDays;
    inline static Provider<bool(int)> IsDayTabOpen;
    inline static Provider<bool(int)> IsDayCompleted;
    inline static Provider<bool(int)> HasDayNotification;
    inline static Provider<bool()> HasButtonNotification;
    inline static Provider<bool()> IsChallengeStarted;
    inline static Provider<int()> GetChallengeID;
    inline static Provider<TimeSpan()> GetRemainingTime;
    /// A reward that is still flying counts.
    inline static Provider<int()> GetCollectedXp;
    inline static Provider<OrderedMap<int, PinPointConfig>*()>
        GetPinPoints;                                                       // by the experience they ask for
    inline static Provider<std::vector<QuestConfig>*(int)> GetQuestsByDay;  // none while they load
    inline static Provider<RewardType(RewardType)> GetRewardType;
};

PER_GAME_END

}  // namespace SevenDayChallenge

namespace DailyMission {

PER_GAME_BEGIN

/// The same for daily missions.
class EventManager {
public:
    inline static Event<> ResetChallenge;

    inline static Provider<bool()> CanCountProgress;
    inline static Provider<int()> GetCollectedXp;
};

PER_GAME_END

}  // namespace DailyMission
