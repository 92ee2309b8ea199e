#pragma once
#include <vector>

#include "core/data/events/LeaderboardData.h"
#include "core/data/tables/rows/LiveEvents.h"

/// The challenges of one weekend. Analytics know each by its place here.
struct WeekendEventPool {
    std::vector<WeekendEventData> SelectedRecords;
    FIELDS(SelectedRecords)
    SAVED_AS("WeekendEventPool")

    /// The completed ones that still owe the player something; with the pass, each pays a second time.
    std::vector<const WeekendEventData*> GetAvailableRewardData(bool eventPass) const;
};

/// A step of the event's rival races. They count from 1, in the order in which they are won.
struct WeekendEventRivalData {
    int funnelId = 0;
    bool isCompleted = false;
    FIELDS(funnelId, isCompleted)
    SAVED_AS("WeekendEventRivalData")
};

/// What the player has reached in a weekend event. Saved under the event's `UniqueKey`; who changes it saves
/// it.
struct WeekendEventSerializedData {
    ::WeekendEventPool WeekendEventPool;
    Events::Model::LeaderboardData LeaderboardData;
    std::vector<::WeekendEventRivalData> WeekendEventRivalData;
    bool IsPassActive = false;          // bought: each challenge pays twice
    bool IsEventStartedBefore = false;  // the player has been there
    FIELDS(WeekendEventPool, LeaderboardData, WeekendEventRivalData, IsPassActive, IsEventStartedBefore)
    SAVED_AS("WeekendEventSerializedData")

    int CompletedChallengeCount() const;
    int GetTotalChallengeCount() const { return static_cast<int>(WeekendEventPool.SelectedRecords.size()); }
    /// An event that has no challenges as yet isn't complete.
    bool AllChallengeCompleted() const;
    std::vector<const WeekendEventData*> GetAvailableRewards() const {
        return WeekendEventPool.GetAvailableRewardData(IsPassActive);
    }

    void CompleteRivalFunnel(int funnelId);
    bool IsRivalFunnelCompleted(int funnelId) const;
    int GetRivalFunnelCompletedCount() const;
    /// 0 before the first.
    int GetLastCompletedRivalFunnelId() const;
};
