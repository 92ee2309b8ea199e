/*
 * Answers what the player has reached in a weekend event: which rewards are owed, how many
 * challenges are complete and which rival steps are won. Each answer is worked out from the saved
 * rows when asked, so there are no totals to keep in step with them.
 */
#include "core/data/events/WeekendEventSerializedData.h"

#include <algorithm>

// The pointers lead into SelectedRecords, so they are good only until rows are added or removed.
std::vector<const WeekendEventData*> WeekendEventPool::GetAvailableRewardData(bool eventPass) const {
    std::vector<const WeekendEventData*> available;
    for (const WeekendEventData& row : SelectedRecords) {
        // A row whose free reward is claimed and whose pass reward isn't is owed only with the
        // pass. Buying the pass late therefore brings back challenges that were already paid once.
        const bool isOwed = !row.FreeRewardClaimed || (eventPass && !row.PassRewardClaimed);
        if (row.IsCompleted && isOwed) available.push_back(&row);
    }
    return available;
}

int WeekendEventSerializedData::CompletedChallengeCount() const {
    return static_cast<int>(
        std::ranges::count(WeekendEventPool.SelectedRecords, true, &WeekendEventData::IsCompleted));
}
bool WeekendEventSerializedData::AllChallengeCompleted() const {
    return GetTotalChallengeCount() > 0 && CompletedChallengeCount() == GetTotalChallengeCount();
}

void WeekendEventSerializedData::CompleteRivalFunnel(int funnelId) {
    // The member has the same name as its type and hides it here, hence the leading ::.
    const auto step = std::ranges::find(WeekendEventRivalData, funnelId, &::WeekendEventRivalData::funnelId);
    if (step == WeekendEventRivalData.end()) {
        WeekendEventRivalData.push_back({funnelId, true});
    } else {
        step->isCompleted = true;
    }
}
bool WeekendEventSerializedData::IsRivalFunnelCompleted(int funnelId) const {
    return std::ranges::any_of(WeekendEventRivalData, [&](const ::WeekendEventRivalData& step) {
        return step.funnelId == funnelId && step.isCompleted;
    });
}
int WeekendEventSerializedData::GetRivalFunnelCompletedCount() const {
    return static_cast<int>(
        std::ranges::count(WeekendEventRivalData, true, &::WeekendEventRivalData::isCompleted));
}
int WeekendEventSerializedData::GetLastCompletedRivalFunnelId() const {
    int last = 0;
    // The place in the list decides, not the size of the id.
    for (const ::WeekendEventRivalData& step : WeekendEventRivalData)
        if (step.isCompleted) last = step.funnelId;
    return last;
}
