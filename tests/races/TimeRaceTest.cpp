/*
 * Plays time races from the entry to the payment: the end at the finish line or by the clock, the
 * rewards, the guide, the wait for the next race, and a game that is killed in between. Begin
 * enters a race and returns when it is launched, Race lets the clock run out and sets a score, and
 * Close leaves the win screen by one of its buttons. The tests steer by moving the player's path
 * follower and by writing named parameters, and they follow the race by the hub's RaceLaunch and
 * RecentMainScreen. The last stages of a win are separate: the race is marked and paid first, and
 * the win screen comes later.
 */
#include <glm/geometric.hpp>

#include "GameTest.h"
#include "KilledAnywhere.h"
#include "Lives.h"
#include "core/data/levels/UpgradeQuest.h"
#include "core/data/tables/rows/Races.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Pause.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tutorials.h"
#include "core/interfaces/ICarUpgradeQuestHolderProvider.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/ILevelMoneySettingsProvider.h"
#include "core/interfaces/IRaceFunnelDataProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/screens/ScreenAnimator.h"
#include "core/time/IStopwatch.h"
#include "core/vocabulary/Levels.h"
#include "core/vocabulary/Races.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "driving/ICarContext.h"
#include "driving/path/PathFollower.h"
#include "platform/input/Input.h"
#include "platform/text/Format.h"
#include "platform/text/NumberFormat.h"
#include "races/entry/TimeRaces.h"
#include "races/result/RaceResults.h"
#include "races/result/WinArrowRotator.h"

namespace Hub = Managers::EventManager;
using Race::TimeRaces;
using Race::RaceFunnel::Interface::IMoneyRaceDataProvider;
using Race::RaceFunnel::Interface::IRaceFunnelDataProvider;

namespace {

// The type belongs to the key as much as the name does, so it has to be the one the game uses for
// that parameter.
template <class T>
GenericParameter<T>& Parameter(const char* name) {
    return Get<GenericParameter<T>>(name);
}
// The player's place on the road. Moving it lets a test cover hundreds of metres without driving
// them.
Mechanic::Path::PathFollower& Road() { return *Get<Mechanic::Car::ICarContext>("Player").PathFollower; }
bool IsWon() { return Hub::RecentMainScreen == ScreenType::RaceWinScreen; }

struct TimeRaceTest : GameTest {
    TimeRaceTest() {
        PlayToTheRoad();
        Play(3);
    }
    // Up to 900 steps of 0.1 s, so 90 s of game time. The condition is asked once more after the
    // loop, so it must not change anything. A failed ASSERT returns only from here; the calling
    // test goes on.
    template <class Condition>
    void PlayUntil(Condition condition) {
        for (int step = 0; !condition() && step < 900; step++) Play(0.1);
        ASSERT_TRUE(condition());
    }
    /// Up to "GO!".
    void Begin(bool knowsRaces = true) {
        // Without this the guide comes in and holds the clock, which only the test of the first
        // race wants.
        if (knowsRaces) Hub::CompleteSpesificTutorial(TutorialType::RaceInsideInfo);
        Get<TimeRaces>().Enter();
        // The flag may still be up from the drive before. Waiting only for it to rise would then
        // return at once, before the race has begun.
        PlayUntil([] { return !Hub::RaceLaunch; });  // of the one that he has left
        PlayUntil([] { return Hub::RaceLaunch; });
    }
    /// By the clock, with this score.
    void Race(float score) {
        Begin();
        // The score is set only when the time is up, so that driving can add nothing to it.
        PlayUntil([] { return !Hub::RaceLaunch; });
        Parameter<float>("MoneyRaceScore").SetValue(score);
        PlayUntil(IsWon);
    }
    // Takes the last part of the button's path, such as "Multiply" or "NoThanks", and returns when
    // the idle screen is back.
    void Close(const char* button) {
        Play(5);  // until all of it shows
        EXPECT_TRUE(Taps::Press(std::string("RaceWinScreen/Panel/") + button));
        PlayUntil([] { return Hub::RecentMainScreen == ScreenType::Idle; });
    }
};

TEST_F(TimeRaceTest, ItEndsAtTheFinishLineAlsoInTheNextLap) {
    const RaceFunnelData& race = *Get<IRaceFunnelDataProvider>().GetAvailableFunnelData();
    Begin();
    // The race of 800 starts 100 before the seam, so its line lies 700 into the next lap. Progress
    // has to be counted across the seam and not read from the position alone.
    Road().SetAbsolutePosition(-100);  // just before the road begins anew
    Hub::RaceStarted(800);
    Hub::RaceLaunched();
    Road().AddDeltaPosition(400);
    Play(0.05);
    // 400 of 800 driven.
    EXPECT_NEAR(Parameter<float>("RaceProgress").Value(), 0.5, 0.01);
    // Now 750 of 800. Standing 50 short of the line for two seconds must not end the race.
    Road().AddDeltaPosition(350);
    Play(2);
    EXPECT_FALSE(IsWon());
    // Read just before the line, so that only what the race itself pays is compared below.
    const double gold = Hub::GetHardCurrency();
    EXPECT_EQ(Hub::GetDriverToken(), 0);
    Road().AddDeltaPosition(50);
    Play(0.05);
    EXPECT_FALSE(IsWon());  // he sees himself cross the line first
    const glm::vec3 line = Find("GameBuilder(Clone)/FinishLine").transform.Position();
    EXPECT_LT(glm::distance(line, Road().Place().Position()), 50);  // he has rolled on a little
    // Marked and paid as soon as the line is crossed, though the win screen has yet to come.
    EXPECT_TRUE(Get<IRaceFunnelDataProvider>().RaceCompleted(race.RaceFunnelId));
    EXPECT_EQ(Hub::GetHardCurrency(), gold + race.RewardAmount);
    EXPECT_EQ(Hub::GetDriverToken(), race.RewardAmount2);
    PlayUntil(IsWon);
    Play(3);
    EXPECT_EQ(TextOf("RaceWinScreen/Panel/Counters/Gold"), ToText(gold));  // until it flies there
    EXPECT_EQ(TextOf("RaceWinScreen/Panel/Counters/Tokens"), "0");

    constexpr const char* end = "RaceScreen/Panel/LastMeters";
    Close("NoThanks");
    Get<TimeRaces>().Enter();
    // Single frames instead of PlayUntil's 0.1 s, so that a label showing only on the first frame
    // of the race is not skipped.
    for (int frame = 0; Hub::RecentMainScreen != ScreenType::RaceScreen && frame < 600; frame++)
        Play(1.0 / 60);
    EXPECT_FALSE(World::FindObject(end));  // from the first frame of the next one
    Play(0.5);
    EXPECT_FALSE(World::FindObject(end));  // while it is counted down
}

TEST_F(TimeRaceTest, AFingerThatWaitsDrivesOffAndTheClockEndsTheRace) {
    // Begin is not used, because the fingers must already be down before the race is launched.
    Hub::CompleteSpesificTutorial(TutorialType::RaceInsideInfo);
    Get<TimeRaces>().Enter();
    Play(0.1);  // the race is still covered
    const glm::vec2 road = Input::ScreenSize() * glm::vec2(0.5, 0.55);
    const auto touch = [&](int thumb, TouchPhase phase) {
        Input::TouchChanged(thumb, phase, road);
        Play(0.1);
    };
    // Both thumbs come down and the second one goes up again; thumb 0 stays down for the rest of
    // the test.
    for (const int thumb : {1, 0}) touch(thumb, TouchPhase::Began);
    touch(1, TouchPhase::Ended);
    PlayUntil([] { return Hub::RaceLaunch; });
    Play(0.1);
    EXPECT_TRUE(Parameter<bool>("CarThrottleInput").Value());
    // A tap of the other thumb in the middle of the race must not let go of the throttle that
    // thumb 0 still holds.
    for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) touch(1, phase);
    EXPECT_TRUE(Parameter<bool>("CarThrottleInput").Value());
    EXPECT_EQ(TextOf("RaceScreen/Panel/Top/Clock/Time"), "00:45");
    Play(2);
    EXPECT_GT(Parameter<float>("MoneyRaceScore").Value(), 0);
    const std::string time = TextOf("RaceScreen/Panel/Top/Clock/Time");
    Hub::PauseGame();
    Play(5);
    Hub::ResumeGame();
    EXPECT_LE(time.compare(TextOf("RaceScreen/Panel/Top/Clock/Time")), 1);

    PlayUntil([] { return !Hub::RaceLaunch; });
    // Noted when the time is up. What the car still rolls until the win screen comes must not
    // count.
    const float score = Parameter<float>("MoneyRaceScore").Value();
    PlayUntil(IsWon);
    EXPECT_EQ(Parameter<float>("MoneyRaceScore").Value(), score);  // the finger is still down
}

TEST_F(TimeRaceTest, WithoutAFinishLineNoLastStretchIsHeard) {
    const int car = Get<Interfaces::ICurrentLevelProvider>().GetCurrentLevelID();
    // Marks the races one by one until the provider has none left and gives null. The race that
    // follows has only its clock.
    while (const auto* race = Get<IRaceFunnelDataProvider>().GetAvailableFunnelData())
        race->MarkAsCompleted(car);
    Begin();
    // However far he drives, there is no length to measure it against, so the progress stays 0.
    Road().AddDeltaPosition(900);
    Play(0.05);
    EXPECT_EQ(Parameter<float>("RaceProgress").Value(), 0);
}

TEST_F(TimeRaceTest, TheFirstOneWaitsForTheGuide) {
    Begin(false);
    Play(0.5);
    // Leaving before the guide has spoken must not count as having heard him, so the second Begin
    // has to bring him again.
    Get<TimeRaces>().Leave();  // before he has said a word
    PlayUntil([] { return Hub::RecentMainScreen == ScreenType::Idle && Hub::GameStarted; });
    Begin(false);
    Play(4);
    ASSERT_TRUE(Hub::IsScreenActive(ScreenType::TutorialScreen));
    EXPECT_TRUE(World::FindObject("RaceScreen/Panel/Top/Money/Frame"));
    // The clock stands while the guide talks: five seconds later it must show the same text.
    const std::string time = TextOf("RaceScreen/Panel/Top/Clock/Time");
    Play(5);
    EXPECT_EQ(TextOf("RaceScreen/Panel/Top/Clock/Time"), time);
    // Up to 40 half seconds. The button is not there at every step, so it is pressed only when
    // found.
    for (int step = 0; Hub::IsTutorialRunning && step < 40; step++) {
        Play(0.5);
        if (const SceneObject* next = World::FindObject("TutorialScreen/Box/Next")) Taps::Press(*next);
    }
    Play(3);
    EXPECT_NE(TextOf("RaceScreen/Panel/Top/Clock/Time"), time);
    EXPECT_FALSE(World::FindObject("RaceScreen/Panel/Top/Money/Frame"));
}

TEST_F(TimeRaceTest, EveryRewardIsPaidOnceWhateverThePlayerChooses) {
    const MoneyRaceData& race = *Get<IMoneyRaceDataProvider>().GetAvailableFunnelData();
    // What the whole race is worth in cash. The amounts below are parts or multiples of it.
    const float full = Get<Interfaces::ILevelMoneySettingsProvider>().GetMoneyRaceMoney();
    const double gold = Hub::GetHardCurrency();
    double money = Hub::GetSoftCurrency();
    // Gives what has come in since the last call and moves the mark to now. With the mark at 100
    // and 250 in hand it returns 150 and leaves the mark at 250. Called for its effect alone, it
    // just forgets what came before.
    const auto earned = [&money] {
        const double before = std::exchange(money, Hub::GetSoftCurrency());
        return money - before;
    };

    Begin();
    earned();  // what idle driving has brought
    PlayUntil([] { return !Hub::RaceLaunch; });
    // Exactly the first milestone, which is enough for the full amount and for the gold.
    Parameter<float>("MoneyRaceScore").SetValue(race.MilestoneScore1);
    PlayUntil(IsWon);
    EXPECT_NEAR(earned(), full, 1);
    EXPECT_EQ(Hub::GetHardCurrency(), gold + race.RewardAmount);
    Play(5);
    EXPECT_TRUE(Taps::Press("RaceWinScreen/Panel/Multiply"));
    // The last earned() has moved the mark past the win's own payment, so any rise now comes from
    // the ad.
    PlayUntil([&money] { return Hub::GetSoftCurrency() > money; });
    const float factor = Parameter<float>("WinSpinMultiplier").Value();
    EXPECT_GE(factor, 2);
    // The full amount has been paid already, so the ad adds only the rest: with a factor of 3 it
    // brings two more, three in all.
    EXPECT_NEAR(earned(), full * (factor - 1), 1);
    PlayUntil([] { return Hub::RecentMainScreen == ScreenType::Idle; });

    Begin();
    earned();
    PlayUntil([] { return !Hub::RaceLaunch; });
    // Half of the first milestone's score still brings 55 % of the cash, but no gold.
    Parameter<float>("MoneyRaceScore").SetValue(race.MilestoneScore1 / 2);
    PlayUntil(IsWon);
    EXPECT_NEAR(earned(), full * 0.55, 1);
    EXPECT_EQ(Hub::GetHardCurrency(), gold + race.RewardAmount);
    Close("NoThanks");
    // Asked again after the screen has closed, since leaving it must not pay either.
    EXPECT_EQ(Hub::GetHardCurrency(), gold + race.RewardAmount);
}

TEST_F(TimeRaceTest, ItsGearsArePaidNeitherThenNorAfterwards) {
    auto& generators = Get<Interfaces::ICarUpgradeQuestHolderProvider>();
    // All of them are unlocked, so that a gear has something to pay and a zero below means that it
    // was held back.
    for (UpgradeQuest_A& generator : generators.GetCurrentLevelQuests()) generator.IsUnlocked = true;
    generators.SaveCurrentLevelQuestData();
    // Changes the gear, lets the game notice it for 0.05 s and gives the cash that this has
    // brought.
    const auto shift = [this](int gear) {
        const double before = Hub::GetSoftCurrency();
        Parameter<int>("Gear").SetValue(gear);
        Play(0.05);
        return Hub::GetSoftCurrency() - before;
    };
    shift(1);
    Parameter<bool>("RaceActive").SetValue(true);
    EXPECT_EQ(shift(2), 0);
    Parameter<bool>("RaceActive").SetValue(false);
    // The gear is still 2, so nothing changes, and what it would have brought during the race is
    // not made up for afterwards.
    EXPECT_EQ(shift(2), 0);
    // The next real change pays again, so the zeros before were due to the race.
    EXPECT_GT(shift(3), 0);
}

TEST_F(TimeRaceTest, OneRaceAfterTheOther) {
    // These races go straight through Enter and not through the popup, so the wait between races
    // does not hold them up.
    for (const char* button : {"Multiply", "NoThanks", "NoThanks"}) {
        Race(100);
        Close(button);
        // The next race begins with another loop id, so nothing remembered from the lap before may
        // stop it.
        Road().SetLoopId(Road().GetLoopId() + 1);  // a lap later
    }
}

TEST_F(TimeRaceTest, TheNextOneWaitsAlsoInAnotherLifeUnlessAnAdBuysIt) {
    Race(100);
    Close("NoThanks");
    // Only what has been saved outlives this; the wait and the best score must be among it.
    Restart();
    PlayToTheRoad();
    ASSERT_TRUE(Get<TimeRaces>().Cooldown());
    // About 150 s are left. The tolerance covers the time spent on closing the screen and on
    // getting back to the road.
    EXPECT_NEAR(Get<TimeRaces>().Cooldown()->RemainingTime().TotalSeconds(), 150, 15);
    Hub::ChangeScreen(ScreenType::RaceProgressPopup);
    Play(5);  // until there is an ad
    // While he has to wait, the button for a free race is hidden and the one for an ad stands in.
    EXPECT_FALSE(World::FindObject("RaceProgressPopup/Panel/Scores/Race"));
    EXPECT_TRUE(Taps::Press("RaceProgressPopup/Panel/Scores/RaceForAd"));
    PlayUntil([] { return Hub::RaceLaunch; });
    EXPECT_EQ(TextOf("RaceScreen/Panel/Top/Money/Best"), "100");

    // What it has bought is his until the race ends.
    Restart();
    PlayToTheRoad();
    // The race that the ad bought was cut off by the restart, so he may still begin it without a
    // wait.
    EXPECT_FALSE(Get<TimeRaces>().Cooldown());
    // Once it has been driven to its end, the wait starts afresh.
    Race(50);
    EXPECT_TRUE(Get<TimeRaces>().Cooldown());
}

TEST_F(TimeRaceTest, NothingOfTheCountdownStaysWhenTheSettingsClose) {
    Begin();
    // Begin returns at the launch, so the settings open while the end of the countdown may still
    // be on the screen.
    Play(0.3);
    EXPECT_TRUE(Taps::Press("RaceScreen/Panel/Settings"));
    Play(0.3);
    EXPECT_TRUE(Taps::Press("Settings/Panel/Close"));
    Play(2);
    EXPECT_FALSE(World::FindObject("RaceScreen/Panel/Countdown/Area"));
}

// Tells the player's state as one line of text: races won, best score, cash, gold and tokens. A
// win that was saved only in part would give a line that fits neither before nor after it.
struct KilledAtTheFinish : KilledAnywhere<TimeRaceTest> {
    /// Long before the win screen.
    void ExpectItIsWon() {
        PlayOn(0.5);
        // The win must already count here, and not only when its screen opens.
        EXPECT_FALSE(IsWon());
        ExpectAllOrNothing(+[] {
            return Text::Format("{0} races won, best score {1:F0}, {2:F0} in cash, {3} gold, {4} tokens",
                                Get<IRaceFunnelDataProvider>().CompletedRaceCount(),
                                Get<IMoneyRaceDataProvider>().GetAvailableFunnelData()->GetPlayerHighScore(),
                                Hub::GetSoftCurrency(), Hub::GetHardCurrency(), Hub::GetDriverToken());
        });
    }
};

TEST_F(KilledAtTheFinish, TheRaceIsWonFromTheLineOn) {
    // Both bases have a Begin, so each call names its own. The race comes first, and only what
    // follows is watched for the kill.
    TimeRaceTest::Begin();
    KilledAnywhere::Begin();
    Road().AddDeltaPosition(3000);
    ExpectItIsWon();
}

TEST_F(KilledAtTheFinish, AndOnceItsTimeIsUpAndTheCarStands) {
    TimeRaceTest::Begin();
    Parameter<float>("MoneyRaceScore").SetValue(100);
    // Skips ahead to 6 s before the end, so that the watched part holds the end of the time and
    // the car rolling out.
    Play(Get<IMoneyRaceDataProvider>().GetCurrentRaceTime() - 6);
    KilledAnywhere::Begin();
    while (Hub::RaceLaunch || Parameter<float>("Speed").Value() > 5) PlayOn(0.1);
    ExpectItIsWon();
}

// Written by the running game and read by the test that ends it, hence the atomics.
struct Seen {
    std::atomic<bool> canDie;
    // Despite its name, races holds the gold due for what was found marked as won; above 0 it
    // shows that a win of an earlier life was kept.
    std::atomic<int> races, wrong;
};

/// What is marked as won is what the player has.
void RaceOnce(const std::string& folder, unsigned number, Seen& seen) {
    // Each life gets its own seed but the same folder, so it starts from whatever the life before
    // had saved.
    Program game(Options{.seed = number, .data = folder});
    while (!Hub::GameStarted) game.Play(1.0 / 60);
    const MoneyRaceData& race = *Get<IMoneyRaceDataProvider>().GetAvailableFunnelData();
    // Adds up the gold of everything marked as won: the races with a finish line, then the first
    // and the third milestone of the money race.
    double due = 0;
    for (const RaceFunnelData* each : Get<IRaceFunnelDataProvider>().GetCurrentFunnelDataList())
        due += each->IsCompleted(1) ? each->RewardAmount : 0;
    due += race.IsCompleted(1) ? race.RewardAmount : 0;
    due += race.IsCompleted(3) ? race.RewardAmount3 : 0;
    // Compared before this life wins anything. A mark without its gold, or gold without its mark,
    // comes from the moment the last life ended.
    if (Hub::GetHardCurrency() != due) seen.wrong++;
    seen.races = static_cast<int>(due);

    Hub::CompleteSpesificTutorial(TutorialType::RaceInsideInfo);
    Get<TimeRaces>().Enter();
    while (!Hub::RaceLaunch) game.Play(1.0 / 60);
    game.Play(1);
    // Odd lives reach the first milestone and even ones the fourth, so that different sets of
    // rewards are being paid when the end comes.
    Parameter<float>("MoneyRaceScore").SetValue(number % 2 ? race.MilestoneScore1 : race.MilestoneScore4);
    // Raised before the jump over the line, so that the marking and the paying fall into the time
    // when he may die.
    seen.canDie = true;
    Road().AddDeltaPosition(3000);
    // Never returns; the life has to be ended from outside.
    for (;;) {
        game.Play(1.0 / 60);
        usleep(1000);
    }
}

TEST(KilledRace, WhatIsMarkedAsWonIsPaid) {
    Lives<Seen> player;
    // On a busy machine he may die before anything is won, again and again.
    for (int life = 0; life < 6 || (life < 30 && player.seen->races == 0); life++)
        ASSERT_TRUE(player.Live(&RaceOnce, 30));
    EXPECT_EQ(player.seen->wrong, 0);
    // Without a win that was kept, the check for wrong sums would have proved nothing.
    EXPECT_GT(player.seen->races, 0);
}

TEST_F(TimeRaceTest, WhatComesAfterTheScoreCanWaitForIt) {
    Parameter<RaceMode>("RaceMode").SetValue(RaceMode::TimeAgainst);
    // Opens the win screen with a score of 20000 and gives how visible the money is after that
    // many seconds.
    const auto shown = [this](double seconds) {
        Parameter<float>("MoneyRaceScore").SetValue(20000);
        Get<Race::RaceResults>().WinForMoney();
        Play(seconds);
        return Find("RaceWinScreen/Panel/Money").GetComponent<CanvasGroup>()->Alpha();
    };
    EXPECT_EQ(shown(2.5), 1);
    auto* screen = Find("RaceWinScreen").GetComponent<UI::Screens::ScreenAnimator>();
    // Finds the step that shows the scores and gives it two calls to make when it is done: one
    // that starts the popup's count and one that halts the screen's other steps.
    for (auto& item : screen->items) {
        if (item.target->Object().name != "Scores") continue;
        item.onCompleteAction = {{.call = "InitializeMoneyRacePopup"},
                                 {.call = "StopScreenAnimations", .with = Json::Parse("true")}};
    }
    // Leaves the win screen, so that the next call opens it from the start with the new actions.
    Hub::ChangeScreen(ScreenType::Idle);
    Play(1);
    // Without the halt it was fully there after 2.5 s; now it is still hidden after 3.
    EXPECT_EQ(shown(3), 0);
    // 7 s in all: the steps have gone on by themselves.
    Play(4);
    EXPECT_EQ(Find("RaceWinScreen/Panel/Money").GetComponent<CanvasGroup>()->Alpha(), 1);
}

TEST(WinArrow, MultipliesByTheFieldUnderIt) {
    // Pairs on both sides of each border: 172.2 still gives 5 and 172.21 already 4. The field from
    // 135 gives 5, and 134, just before it, gives 2 like the far end at 345.
    const std::pair<float, float> fields[] = {{135, 5},     {172.2f, 5},  {172.21f, 4},
                                              {239.2f, 4},  {239.28f, 3}, {307.2f, 3},
                                              {307.28f, 2}, {345, 2},     {134, 2}};
    for (const auto& [angle, factor] : fields)
        EXPECT_EQ(Race::WinArrowRotator::MultiplierAt(angle), factor) << angle;
}

TEST_F(TimeRaceTest, EachCustomersCarHasRacesOfItsOwn) {
    const auto& races = Get<IRaceFunnelDataProvider>();
    const auto& money = Get<IMoneyRaceDataProvider>();
    const auto& level = Get<Interfaces::ICurrentLevelProvider>();
    // The same number is used for a customer's car below, to show that the two do not share their
    // wins.
    Parameter<int>("CurrentLevelID").SetValue(24);
    // Wins the finish line race whose turn it is and books a score of 50000 in the money race,
    // both for the car chosen at the moment.
    const auto win = [&] {
        races.GetAvailableFunnelData()->MarkAsCompleted(level.GetCurrentLevelID());
        money.GetAvailableFunnelData()->GetGrantedRaceRewardPacks(50000, true);
    };
    const auto expect = [&](int won, float best) {
        EXPECT_EQ(races.CompletedRaceCount(), won);
        EXPECT_EQ(money.GetAvailableFunnelData()->GetPlayerHighScore(), best);
    };
    win();
    Parameter<LevelMode>("LevelMode").SetValue(LevelMode::CustomerGarage);
    // Both cars start with nothing: 24 in spite of the win in the main funnel, and 40 in spite of
    // the two wins of 24.
    for (const int car : {24, 40}) {
        Parameter<int>("CustomerGarageLevelID").SetValue(car);
        expect(0, 0);
        EXPECT_EQ(races.GetCurrentRaceRating(), static_cast<float>(level.GetCurrentBaseCarRating() + 5));
        win();
        win();
        expect(2, 50000);
    }
    Parameter<LevelMode>("LevelMode").SetValue(LevelMode::MainFunnel);
    // Still the one win from the beginning; the four on customers' cars have not been added.
    expect(1, 50000);
}

}  // namespace
