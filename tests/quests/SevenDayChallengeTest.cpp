/*
 * Runs the seven-day challenge against a clock that the tests move: days open, quests pay once,
 * experience fills a track with boxes, and a wrong date must not cost the player his progress.
 * Time moves in two ways: Orrick shifts it within a run, while a changed date followed by a
 * restart stands for coming back later. Progress is reported through the quest manager, and claims
 * go through the challenge manager or a tap. Opening the screen matters for the order of steps,
 * since that is what begins a new challenge after the old one is over.
 */
#include <fstream>

#include "GameTest.h"
#include "TestService.h"
#include "core/hub/ChallengeEventManagers.h"
#include "core/hub/QuestEventManager.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Driving.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/IChestManager.h"
#include "core/time/Orrick.h"
#include "core/vocabulary/Screens.h"
#include "platform/injection/Container.h"
#include "platform/storage/Preferences.h"
#include "platform/text/Format.h"
#include "platform/ui/CanvasGroup.h"
#include "quests/challenge/SevenDayChallengeManager.h"

namespace Hub = Managers::EventManager;
using OrrickSDK::Orrick;
using QuestSystem::QuestEventManager;
using SevenDayChallenge::QuestConfig;
using SevenDayChallenge::SevenDayChallengeManager;

namespace {

struct ChallengeTest : GameTest {
    ChallengeTest() {
        PlayToTheRoad();
        Play(5);  // until it is known what time it is
    }
    static SevenDayChallengeManager& Challenge() {
        // Found anew at each call, so it also fits the run after a Restart().
        return *Container::Root().Find<SevenDayChallengeManager>();
    }
    void Open() {
        Hub::ChangeScreen(ScreenType::SevenDayChallenge);
        Play(1);
    }
    void Reach(const QuestConfig& quest) {
        // This reports progress but claims nothing; the reward still has to be taken by a tap or
        // Claim().
        QuestEventManager::UpdateProgress(ProgressUseType::SevenDayChallenge, quest.progressType,
                                          quest.targetValue, true, quest.day);
        Play(0.1);
    }
    // The first day counts as 1. It is 0 while the clock stands before the start of the challenge.
    static int OpenDays() { return SevenDayChallenge::EventManager::GetElapsedDays(); }
    const std::string quests = "SevenDayChallenge/Panel/Content/Quests/";
    const std::string track = "SevenDayChallenge/Panel/Content/Track/";
};

TEST_F(ChallengeTest, ADayOpensEach24HoursAndAfterEightAllBeginsAnew) {
    Open();
    // 23 hours 58 minutes are still the first day; three minutes more make 24:01, and the second
    // one opens.
    Orrick::AddMinutes(23 * 60 + 58);
    EXPECT_EQ(OpenDays(), 1);
    Orrick::AddMinutes(3);
    EXPECT_EQ(OpenDays(), 2);
    // Now seven days and a minute have passed, but the count stops at 7 and progress no longer
    // counts.
    Orrick::AddDay(6);
    EXPECT_EQ(OpenDays(), 7);
    EXPECT_FALSE(SevenDayChallenge::EventManager::CanCountProgress());
    Restart();
    PlayToTheRoad();
    Play(5);
    Open();
    EXPECT_EQ(TextOf("SevenDayChallenge/Panel/Time"), "FINISHED");
    Reach(Challenge().QuestsOf(3)[0]);
    EXPECT_TRUE(Challenge().Claim(3, 1));  // the eighth day is for this

    Orrick::AddDay(1);
    Play(3);
    EXPECT_GT(Challenge().CollectedXp(), 0);  // the player still looks at it
    Hub::ChangeScreen(ScreenType::Idle);
    Play(3);
    EXPECT_EQ(Challenge().CollectedXp(), 0);
    // Leaving the screen has dropped the experience but begun nothing: the id goes from 1 to 2 at
    // the next Open().
    EXPECT_EQ(Preferences::GetInt("SevenDayChallengeID"), 1);
    Open();
    EXPECT_EQ(Preferences::GetInt("SevenDayChallengeID"), 2);
    // A second or so of the seven days is gone and hours are rounded down, hence not 7d.
    EXPECT_EQ(TextOf("SevenDayChallenge/Panel/Time"), "6d 23h");
}

TEST_F(ChallengeTest, AClaimPaysOnceAndTheTrackPaysOnItsWay) {
    Open();
    const std::vector<QuestConfig> first = Challenge().QuestsOf(1);
    const double gold = Hub::GetHardCurrency();
    Reach(first[0]);
    EXPECT_TRUE(SevenDayChallenge::EventManager::HasButtonNotification());
    EXPECT_TRUE(Taps::Press(quests + "Quest1/Text/Claim"));
    // The tap has already claimed it, so the second claim is refused and the gold below grows by
    // one reward.
    EXPECT_FALSE(Challenge().Claim(1, first[0].questId));
    EXPECT_EQ(Hub::GetHardCurrency() - gold, first[0].reward.rewardAmount);
    // The manager has the experience at once, while the label on the track waits for the icons.
    EXPECT_EQ(Challenge().CollectedXp(), first[0].xpAmount);
    EXPECT_FALSE(World::FindObject(quests + "Quest1/Reward"));
    EXPECT_EQ(TextOf(track + "Xp"), "0");  // the icons are on their way
    Play(3);
    EXPECT_EQ(TextOf(track + "Xp"), ToText(first[0].xpAmount));
    Hub::ChangeScreen(ScreenType::Idle);

    // Opens the later days too, so that the quests of days 1 to 3 together bring enough for the
    // first box.
    Orrick::AddDay(6);
    for (int day = 1; day <= 3; day++)
        for (const QuestConfig& quest : Challenge().QuestsOf(day)) {
            Reach(quest);
            // The result is ignored because the first quest of day 1 was claimed above and is
            // refused here.
            Challenge().Claim(day, quest.questId);
        }
    Open();
    auto& chests = *Container::Root().Find<ChestSystem::IChestManager>();
    const int before = chests.TotalChestCount();
    EXPECT_TRUE(Taps::Press(track + "Bar/Point1/Box"));
    EXPECT_EQ(chests.TotalChestCount(), before + 1);
    // Index 0 is the box at Point1, which the tap has just emptied.
    EXPECT_FALSE(Challenge().ClaimPinPoint(0));
}

TEST_F(ChallengeTest, WhatThePlayerCannotTakeYetShowsLargerUntilTheNextPress) {
    Open();
    const std::string point = track + "Bar/Point1/";
    const auto& preview = *Find(point + "Preview").GetComponent<CanvasGroup>();
    // The presses take turns: shown, hidden, shown. The third leaves the preview open for reading
    // its amount.
    for (const float shown : {1, 0, 1}) {
        EXPECT_TRUE(Taps::Press(point + "Box"));
        EXPECT_EQ(preview.Alpha(), shown);
    }
    EXPECT_EQ(TextOf(point + "Preview/Second/Amount"), "x10");
    // Any press elsewhere will do, so whether this one hits something isn't checked.
    Taps::Press(quests + "Quest2");
    EXPECT_EQ(preview.Alpha(), 0);
}

TEST_F(ChallengeTest, ItsCounterOnlyGoesUpWhileTwoQuestsBringExperience) {
    Open();
    for (const size_t quest : {0, 1}) Reach(Challenge().QuestsOf(1)[quest]);
    int shown = 0;
    // 400 frames are about 6.7 seconds. The second claim comes at frame 110, which leaves its
    // icons 290 frames, or 4.8 seconds, to arrive before the final comparison.
    for (int frame = 0; frame < 400; frame++) {
        if (frame == 0) EXPECT_TRUE(Taps::Press(quests + "Quest1/Text/Claim"));
        if (frame == 60) Hub::ChangeScreen(ScreenType::SevenDayChallenge);  // he has left and come back
        if (frame == 110) EXPECT_TRUE(Taps::Press(quests + "Quest2/Text/Claim"));
        Play(1.0 / 60);
        const int now = std::stoi(TextOf(track + "Xp"));
        // Checked in each frame, since a counter that falls back for a moment would look right
        // again at the end.
        EXPECT_GE(now, shown);
        shown = now;
    }
    EXPECT_EQ(shown, Challenge().CollectedXp());
}

TEST_F(ChallengeTest, AWrongDateClosesNoDayForLong) {
    Orrick::AddDay(100);
    Open();
    Orrick::AddDay(-100);
    // The challenge began 100 days ahead, so after the way back its start lies in the future and
    // no day is open. Two seconds of play must put that right.
    EXPECT_EQ(OpenDays(), 0);
    Play(2);
    EXPECT_EQ(OpenDays(), 1);
}

/// So long as nobody has confirmed it.
TEST_F(ChallengeTest, AWrongDateEndsNoWeekForGood) {
    const int before = -14;  // an earlier challenge
    // Days count from today, which is 14 days after the date the test began with: -14 leads back
    // to that date and 0 to today. The minutes grow with each call, so that every return is a
    // little later than the one before; the lambda is mutable for their sake.
    auto comeBackAfter = [this, today = date.AddDays(-before), minutes = 0](int days) mutable {
        date = today.AddDays(days).AddMinutes(++minutes);
        Restart();
        PlayToTheRoad();
        Play(5);
    };
    // Begins two challenges, one 14 days ago and one today. The older one is left without
    // experience.
    for (const int day : {before, 0}) {
        comeBackAfter(day);
        Open();
    }
    const QuestConfig first = Challenge().QuestsOf(1)[0];
    Reach(first);
    EXPECT_TRUE(Challenge().Claim(1, first.questId));
    for (const int wrong : {-30, before, 1, 8, 30}) {
        comeBackAfter(wrong);
        // The condition covers both comparisons. At -14 the empty earlier challenge is found, and
        // from day 8 on this one is over, so both show 0. At -30 and 1 the experience stays.
        EXPECT_EQ(Challenge().CollectedXp(), wrong == before || wrong >= 8 ? 0 : first.xpAmount);
        Open();  // the next one begins
        // Back at the right date the first challenge must return with its progress, although
        // another may have begun meanwhile.
        comeBackAfter(0);
        EXPECT_EQ(Challenge().CollectedXp(), first.xpAmount);
        EXPECT_TRUE(Challenge().IsReached(first));
        EXPECT_EQ(OpenDays(), 1);
    }
    comeBackAfter(30);
    Open();
    TestService time;
    const auto confirm = [&time](DateTime now) {
        time.On("GET /general/time",
                {{.body = Text::Format(R"({"timestamp":{0}})", now.ToUnixMilliseconds())}});
    };
    // The temporary stream closes at the end of the statement, so the file is complete before the
    // next restart reads it.
    std::ofstream(folder + "/settings.json")
        << Text::Format(R"({ "service": { "address": "{0}" } })", time.url);
    // The date stands 30 days ahead here, so the service confirms today while the device claims
    // day 30. The service wins and the experience is back.
    confirm(date.AddDays(-30));
    comeBackAfter(30);  // by the device
    EXPECT_EQ(Challenge().CollectedXp(), first.xpAmount);
    // Again from day 30, so the confirmed time is day 9 and the challenge has really ended.
    confirm(date.AddDays(-21));
    // The first pass still has the service. The second runs without its settings, and the end it
    // confirmed must hold even though the device says day 0.
    for (const bool isConfirmed : {true, false}) {
        comeBackAfter(0);
        EXPECT_EQ(Challenge().CollectedXp(), 0);
        if (isConfirmed) std::filesystem::remove(folder + "/settings.json");
    }
}

}  // namespace
