/*
 * Plays the daily mission screen inside the running game: missions are reached, claimed and
 * replaced while the clock is moved across midnights and weeks. The fixture opens the challenge,
 * sets the clock to noon and shows the screen. Reach then reports progress through
 * QuestEventManager, and a claim goes by a press on the screen or straight to DailyMissionManager.
 * After a change of date the tests play 1.1 seconds, so that the game notices it. Missions are
 * counted from 0 in the manager but from 1 in the screen's object names.
 */
#include "GameTest.h"
#include "core/hub/ChallengeEventManagers.h"
#include "core/hub/QuestEventManager.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/FormulaCar.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/IFeatureDataProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/save/SaveSystem.h"
#include "core/time/Orrick.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "platform/injection/Container.h"
#include "quests/daily/DailyMissionManager.h"

namespace Hub = Managers::EventManager;
using DailyMission::DailyMissionManager;
using DailyMission::DailyMissionRecord;
using OrrickSDK::Orrick;
using QuestSystem::QuestEventManager;

namespace {

struct DailyMissionScreenTest : GameTest {
    DailyMissionScreenTest() {
        for (const char* level : {"CurrentLevelID", "ReachedMaxLevelID", "LastSelectedActiveCarID"})
            Container::Root().Find<GenericParameter<int>>(level)->SetValue(3);  // the challenge is open
        Managers::SaveSystem::SaveCommonParameterAssets();
        PlayToTheRoad();
        Play(5);  // until it is known what time it is
        // Noon, so that no test meets midnight by itself.
        Orrick::AddMinutes(static_cast<int>(12 * 60 - Orrick::GetTime().TimeOfDay().TotalMinutes()));
        Hub::ChangeScreen(ScreenType::DailyMission);
        Play(2);
    }
    static DailyMissionManager& Missions() { return *Container::Root().Find<DailyMissionManager>(); }
    void Reach(size_t place) {
        const DailyMissionRecord& mission = Missions().Missions().at(place);
        // Reports just the count the mission asks for, which makes it reached but not yet claimed.
        // The lookup by at() throws if there is no such mission.
        QuestEventManager::UpdateProgress(ProgressUseType::DailyMission, mission.ChallengeType,
                                          mission.ChallengeCount, true, -1);
        Play(0.2);
    }
    const std::string quests = "DailyMission/Panel/Content/Quests/";
};

TEST_F(DailyMissionScreenTest, AMissionIsPaidOnceAndAnAdBringsOneMore) {
    ASSERT_EQ(Missions().Missions().size(), 3u);
    EXPECT_FALSE(Missions().Claim(0));  // nothing is done yet
    Reach(0);
    const int xp = Missions().Missions()[0].XpAmount;
    EXPECT_TRUE(Taps::Press(quests + "Quest1/Text/Claim"));
    EXPECT_FALSE(Missions().Claim(0));
    EXPECT_EQ(Missions().CollectedXp(), xp);
    Play(2);

    EXPECT_TRUE(Taps::Press(quests + "Quest1/Another"));
    Play(5);  // the ad
    // Looked up after the ad, as the new mission takes the place of the claimed one and starts
    // with nothing done.
    const DailyMissionRecord& next = Missions().Missions()[0];
    EXPECT_TRUE(next.IsRwQuest);
    EXPECT_FALSE(next.IsCompleted);
    EXPECT_FALSE(next.IsReached());
}

TEST_F(DailyMissionScreenTest, ARewardLandsAlsoWhenItsScreenHasGone) {
    Reach(0);
    EXPECT_TRUE(Taps::Press(quests + "Quest1/Text/Claim"));
    Play(0.3);
    Hub::CleanLoadedScreens();  // as a weekend begins
    Hub::ChangeScreen(ScreenType::Idle);
    // Rewards are still on their way when their screen is gone; the count must come down to 0
    // without it.
    EXPECT_GT(Hub::FlyingRewards, 0);
    Play(3);
    EXPECT_EQ(Hub::FlyingRewards, 0);
}

TEST_F(DailyMissionScreenTest, WhatIsDoneOnTheRoadIsPointedAtThere) {
    Container::Root().Find<Interfaces::IFeatureDataProvider>()->FeatureUnlocked(FeatureType::Garage);
    Hub::ChangeScreen(ScreenType::Idle);
    Play(1);
    // The first entry is written as a std::pair to give the list its element type; the others can
    // then be bare braces.
    for (const auto& [task, button] : {std::pair(ProgressType::EarnGold, "ShopButton"),
                                       {ProgressType::WatchAd, "Boosts/IncomeBoost/Face"},
                                       {ProgressType::UpgradeStamina, "Upgrades/Stamina"},
                                       {ProgressType::Chest, "Chests"},
                                       {ProgressType::Tuning, "TuningButton/Open"}}) {
        QuestEventManager::HighlightCurrentQuest(task, true);
        EXPECT_TRUE(World::FindObject(fmt::format("Idle/Panel/{}/QuestHint/Frame", button))) << button;
    }
}

TEST_F(DailyMissionScreenTest, NobodyIsLedToTuningWhileHeDrivesTheRaceCar) {
    const auto tuning = [] {
        const auto& all = Missions().Missions();
        // Gives the place of the tuning mission, or 3, one past the last place, when none was
        // drawn; the loop below draws again until there is one.
        return std::ranges::find(all, ProgressType::Tuning, &DailyMissionRecord::ChallengeType) - all.begin();
    };
    while (tuning() == 3) Missions().ResetMission();
    for (const bool isRaceCar : {true, false}) {
        Hub::FormulaActive = isRaceCar;
        Hub::ChangeScreen(ScreenType::DailyMission);
        Play(0.5);
        EXPECT_TRUE(Taps::Press(fmt::format("{}Quest{}/Go", quests, tuning() + 1)));
        Play(0.2);
        EXPECT_EQ(Hub::CurrentPanelType, isRaceCar ? PanelType::Upgrade : PanelType::Tuning);
    }
}

TEST_F(DailyMissionScreenTest, MidnightBringsNewMissionsAndTheEighthDayANewTrack) {
    Reach(0);
    EXPECT_TRUE(Missions().Claim(0));
    // Taken while the mission is still today's. By the time it is used midnight has passed, and it
    // must replace nothing.
    const auto claimed = Missions().NoteClaimed(0);
    const int xp = Missions().CollectedXp();
    Orrick::AddHour(12);
    Play(1.1);
    EXPECT_FALSE(Missions().Missions()[0].IsCompleted);
    EXPECT_FALSE(Missions().Missions()[0].IsReached());
    Missions().Replace(claimed);  // the ad was longer than the day
    EXPECT_FALSE(Missions().Missions()[0].IsRwQuest);
    EXPECT_EQ(Missions().CollectedXp(), xp);
    EXPECT_EQ(TextOf("DailyMission/Panel/Content/Week"), "Weekly Prizes (Day 2/7)");

    // Day 2 plus 5 is day 7, the last one, and the experience stays; one day more starts again at
    // day 1 with 0.
    Orrick::AddDay(5);
    Play(1.1);
    EXPECT_EQ(Missions().DayOfWeek(), 7);
    EXPECT_EQ(Missions().CollectedXp(), xp);
    Orrick::AddDay(1);
    Play(1.1);
    EXPECT_EQ(Missions().DayOfWeek(), 1);
    EXPECT_EQ(Missions().CollectedXp(), 0);
}

TEST_F(DailyMissionScreenTest, WeeksCountFromTheFirstLookWhichKeepsItsExperience) {
    Hub::ChangeScreen(ScreenType::Idle);
    // Three days pass between this reset and the next look at the screen; what is earned at that
    // look must last beyond the following midnight.
    Missions().ResetMission();
    Orrick::AddDay(3);
    Play(1.1);
    Hub::ChangeScreen(ScreenType::DailyMission);
    Play(0.1);
    Reach(0);
    EXPECT_TRUE(Missions().Claim(0));
    const int xp = Missions().CollectedXp();
    Orrick::AddDay(1);
    Play(1.1);
    EXPECT_EQ(Missions().CollectedXp(), xp);
}

TEST_F(DailyMissionScreenTest, AWrongDateStopsNothing) {
    Orrick::AddDay(400);
    Play(1.1);
    // Now the date lies before the last one the game has seen. Missions can still be claimed, and
    // the next day still renews them.
    Orrick::AddDay(-400);
    Play(1.1);
    Reach(0);
    EXPECT_TRUE(Missions().Claim(0));
    Orrick::AddDay(1);
    Play(1.1);
    EXPECT_FALSE(Missions().Missions()[0].IsCompleted);
}

}  // namespace
