/*
 * Fills single table rows by hand and checks how races and challenges remember what the player has
 * done. A money race keeps a high score and pays the milestones passed since then, while funnel
 * and rival races keep their victories in the preferences. The calls build on each other, since
 * each one changes what the next may still grant.
 */
#include <gtest/gtest.h>

#include "core/data/tables/rows/LiveEvents.h"
#include "core/data/tables/rows/Races.h"
#include "core/util/Extensions.h"
#include "platform/storage/Preferences.h"

namespace {

std::vector<RewardType> TypesOf(const std::vector<RaceRewardPack>& packs) {
    std::vector<RewardType> types;
    for (const RaceRewardPack& pack : packs) types.push_back(pack.RewardType);
    return types;
}

TEST(Races, AMilestoneOfAMoneyRaceIsRewardedOnce) {
    using enum RewardType;
    MoneyRaceData race;
    race.MilestoneScore1 = 100;
    race.MilestoneScore2 = 200;
    race.MilestoneScore3 = 300;
    race.MilestoneScore4 = 400;
    race.RewardType = Money;
    race.RewardType2 = Gold;
    race.RewardType4 = Wrench;

    // With false the call only previews the rewards and leaves the high score at 0. With true it
    // stores 250, so asking again with the same score grants nothing.
    EXPECT_EQ(TypesOf(race.GetGrantedRaceRewardPacks(250, false)), (std::vector{Money, Gold}));
    EXPECT_EQ(race.GetPlayerHighScore(), 0);
    EXPECT_EQ(TypesOf(race.GetGrantedRaceRewardPacks(250, true)), (std::vector{Money, Gold}));
    EXPECT_TRUE(race.GetGrantedRaceRewardPacks(250, true).empty());
    // At 250 the second milestone is done, the third at 300 is the next to reach, and the one
    // after it stays locked.
    EXPECT_EQ(race.GetUIData()[1].ItemState, RacePopupUIItemState::Completed);
    EXPECT_EQ(race.GetUIData()[2].ItemState, RacePopupUIItemState::Available);
    EXPECT_EQ(race.GetUIData()[3].ItemState, RacePopupUIItemState::Lock);

    // An empty slot counts as a milestone all the same.
    EXPECT_EQ(TypesOf(race.GetGrantedRaceRewardPacks(450, true)), (std::vector{None, Wrench}));
    EXPECT_EQ(race.GetPlayerHighScore(), 450);
    EXPECT_TRUE(race.IsCompleted(4));
    // This list leaves out the slot without a reward, although the grant above reported it as
    // None.
    EXPECT_EQ(TypesOf(race.GetRaceRewardPacks()), (std::vector{Money, Gold, Wrench}));
}

TEST(Races, VictoriesAreKeptByLevelGarageAndMode) {
    RaceFunnelData first, second;
    first.RaceFunnelId = 1;
    second.RaceFunnelId = 2;
    second.MarkAsCompleted(3);
    const std::string saved(Preferences::GetText("RaceFunnel_3"));
    // Marking the same level again must leave the saved text as it is, without a second entry.
    second.MarkAsCompleted(3);
    EXPECT_EQ(Preferences::GetText("RaceFunnel_3"), saved);
    EXPECT_TRUE(second.IsCompleted(3));
    EXPECT_FALSE(second.IsCompleted(4));
    EXPECT_FALSE(first.IsCompleted(3));

    RaceRivalData rival;
    rival.RaceFunnelId = 4;
    rival.MarkAsCompleted(7, LevelMode::MainFunnel);
    // The key holds the level and then the funnel ID. The customer garage adds its name, so level
    // 7 is won separately in each mode.
    EXPECT_TRUE(Preferences::Has("RivalFunnel_Updated7_4"));
    EXPECT_FALSE(rival.IsCompleted(7, LevelMode::CustomerGarage));
    rival.MarkAsCompleted(7, LevelMode::CustomerGarage);
    EXPECT_TRUE(Preferences::Has("RivalFunnel_UpdatedCustomerGarage_7_4"));
}

TEST(Races, AnEventPlaysOnAFreshCopyOfAChallenge) {
    WeekendEventData row;
    row.Description = "Overtake";
    row.MarkAsCompleted();
    const WeekendEventData copy = Clone(std::vector{row}).front();
    EXPECT_EQ(copy.Description, "Overtake");
    EXPECT_FALSE(copy.IsCompleted);
    // The copy takes over the content but neither the completion nor the ID. Its new ID has 36
    // characters, the length of a UUID written with hyphens.
    EXPECT_NE(copy.Id, row.Id);
    EXPECT_EQ(copy.Id.size(), 36u);
}

}  // namespace
