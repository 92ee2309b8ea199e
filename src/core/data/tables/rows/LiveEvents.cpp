/*
 * Gives copied event rows fresh ids and turns the numbered reward fields of a row into a list of
 * packs. RaceRewardPack::Filled leaves out the unused ones, so callers get between none and three
 * packs.
 */
#include "core/data/tables/rows/LiveEvents.h"

#include "platform/random/Random.h"

std::string NewRowId() {
    static Random random(Random::NewSeed());  // not the game's: an id must not come again in the next game
    return random.UniqueId();
}

std::vector<RaceRewardPack> LeaderboardEventReward::GetRaceRewardPacks() const {
    return RaceRewardPack::Filled(
        {{RewardType, RewardAmount}, {RewardType2, RewardAmount2}, {RewardType3, RewardAmount3}});
}

ChallengeEventRewards ChallengeEventRewards::Clone() const {
    ChallengeEventRewards copy = *this;
    // Copying takes the old Id along, since the NewRowId() default runs only for a row built
    // afresh.
    copy.Id = NewRowId();
    return copy;
}

std::vector<RaceRewardPack> ChallengeEventRewards::GetRaceRewardPacks() const {
    return RaceRewardPack::Filled({{RewardType, RewardAmount}, {RewardType2, RewardAmount2}});
}

std::vector<RaceRewardPack> ShopEventItems::GetRaceRewardPacks() const {
    return RaceRewardPack::Filled({{RewardType, RewardAmount}});
}

WeekendEventData WeekendEventData::Clone() const {
    WeekendEventData copy = *this;
    copy.Id = NewRowId();
    copy.IsCompleted = copy.PassRewardClaimed = copy.FreeRewardClaimed = false;
    return copy;
}
