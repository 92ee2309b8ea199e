/*
 * Turns the numbered reward columns of race rows into lists without the empty ones, in column
 * order.
 */
#include "core/data/rows/Races.h"

std::vector<RaceRewardPack> RaceRewardPack::Filled(std::initializer_list<RaceRewardPack> packs) {
    std::vector<RaceRewardPack> filled;
    for (const RaceRewardPack& pack : packs) {
        // The type alone decides, not the amount. If the first of two packs is `None`, the second
        // becomes element 0.
        if (pack.RewardType != RewardType::None) filled.push_back(pack);
    }
    return filled;
}

std::vector<RaceRewardPack> RaceFunnelData::GetRaceRewardPacks() const {
    return RaceRewardPack::Filled({{RewardType, RewardAmount}, {RewardType2, RewardAmount2}});
}

std::vector<RaceRewardPack> RaceRivalData::GetRaceRewardPacks() const {
    return RaceRewardPack::Filled({{RewardType, RewardAmount}, {RewardType2, RewardAmount2}});
}

// Empty rewards stay in here, so an index always means the same milestone, unlike in the packs
// below.
std::array<MoneyRaceData::Milestone, MoneyRaceData::TotalMilestones> MoneyRaceData::Milestones() const {
    return {{{MilestoneScore1, {RewardType, RewardAmount}},
             {MilestoneScore2, {RewardType2, RewardAmount2}},
             {MilestoneScore3, {RewardType3, RewardAmount3}},
             {MilestoneScore4, {RewardType4, RewardAmount4}}}};
}

std::vector<RaceRewardPack> MoneyRaceData::GetRaceRewardPacks() const {
    // Four names are bound, so this compiles only while `TotalMilestones` is 4.
    const auto [first, second, third, fourth] = Milestones();
    return RaceRewardPack::Filled({first.reward, second.reward, third.reward, fourth.reward});
}
