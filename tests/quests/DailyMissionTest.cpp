/*
 * Draws daily missions straight from the content, without the screen, and checks the rules of the
 * draw and what is saved of it. Data() gives the content that GetInitialDailyMissionPool and
 * GetRwMission choose from, player tells them what may be asked, and SaveSystem writes a pool and
 * its date and reads them back.
 */
#include "GameTest.h"
#include "core/hub/ChallengeEventManagers.h"
#include "core/interfaces/IFeatureDataProvider.h"
#include "core/vocabulary/Tutorials.h"
#include "platform/injection/Container.h"
#include "platform/random/Random.h"
#include "platform/storage/Preferences.h"
#include "quests/daily/DailyMissionSaveSystem.h"

using namespace DailyMission;

namespace {

struct DailyMissionTest : GameTest {
    DailyMissionTest() { PlayToTheRoad(); }
    static DailyMissionDataSo& Data() { return *Container::Root().Find<DailyMissionDataSo>(); }
    // A fixed seed makes the draws repeat from run to run. It is declared before player, which is
    // built from it.
    Random random{1};
    const DailyMissionDataSo::Player player{*Container::Root().Find<Interfaces::IFeatureDataProvider>(),
                                            nullptr, random};
};

TEST_F(DailyMissionTest, EachDayHasThreeMissionsThatCanBeDone) {
    std::set<ProgressType> drawn;
    for (int day = 0; day < 200; day++) {
        const DailyMissionPool pool = Data().GetInitialDailyMissionPool(player);
        ASSERT_EQ(pool.SelectedRecords.size(), 3);
        std::map<ProgressType, int> uses;
        for (size_t i = 0; i < 3; i++) {
            const DailyMissionRecord& mission = pool.SelectedRecords[i];
            // The places run by difficulty: 0, 1, 2, with Normal in the middle.
            EXPECT_EQ(static_cast<size_t>(mission.Difficulty), i);
            EXPECT_NE(mission.ChallengeType, ProgressType::SpendBolt);  // the player has no cards yet
            drawn.insert(mission.ChallengeType);
            // The count is raised before it is compared, so a second ad or a third mission of
            // another kind fails.
            EXPECT_LE(++uses[mission.ChallengeType], mission.ChallengeType == ProgressType::WatchAd ? 1 : 2);
        }
        const auto other = Data().GetRwMission(pool, pool.SelectedRecords[1], player);
        ASSERT_TRUE(other);
        EXPECT_TRUE(other->IsRwQuest && other->Difficulty == ChallengeDifficultyType::Normal);
    }
    EXPECT_GT(drawn.size(), 5);
}

TEST_F(DailyMissionTest, ANewDayAsksForWhatThePlayerHasUnlocked) {
    Get<Interfaces::IFeatureDataProvider>().FeatureUnlocked(FeatureType::CardUpgrade);
    date = date.AddDays(1);
    Restart();
    // Static because the handler below is a plain function pointer and can't capture. It is added
    // before the game is played on, so that it sees the refresh of the start.
    static bool mayAskForCards = false;
    DailyMission::EventManager::DailyRefresh.Add(+[] {
        mayAskForCards = Get<Interfaces::IFeatureDataProvider>().IsFeatureUnlocked(FeatureType::CardUpgrade);
    });
    PlayToTheRoad();
    EXPECT_TRUE(mayAskForCards);
}

TEST_F(DailyMissionTest, WithoutMuchToChooseFromMissionsRepeat) {
    // Leaves the ads that aren't hard. Nothing fits the hard place, so two missions remain, and
    // both are ads although a day otherwise has one at most.
    std::erase_if(Data().dailyMissionItems, [](const DailyMissionItems& item) {
        return item.ChallengeType != ProgressType::WatchAd ||
               item.Difficulty == ChallengeDifficultyType::Hard;
    });
    const LogCapture log;
    const DailyMissionPool pool = Data().GetInitialDailyMissionPool(player);
    EXPECT_EQ(pool.SelectedRecords.size(), 2);
    EXPECT_EQ(log.Count("No valid candidates found for difficulty: Hard"), 1);
    EXPECT_FALSE(Data().GetRwMission(pool, pool.SelectedRecords[0], player));
}

TEST_F(DailyMissionTest, WhatIsSavedComesBack) {
    const DateTime day(2026, 12, 23);
    SaveSystem::SaveMissionPool(Data().GetInitialDailyMissionPool(player));
    SaveSystem::SaveLastRefreshDate(day);
    EXPECT_EQ(SaveSystem::LoadMissionPool().SelectedRecords.size(), 3);
    EXPECT_EQ(SaveSystem::LoadLastRefreshDate(), day);
    Preferences::Set("DailyMissionLastRefreshDate", "soon");
    // A date that can't be read counts as none and does not throw.
    EXPECT_EQ(SaveSystem::LoadLastRefreshDate(), DateTime());
    SaveSystem::ResetData();
    EXPECT_TRUE(SaveSystem::LoadMissionPool().SelectedRecords.empty());
}

}  // namespace
