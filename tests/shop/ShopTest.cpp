/*
 * Plays through purchases in the shop with a test store that can cancel, fail, delay or fall
 * silent, and checks that what was paid arrives once. The fixture waits for the store and opens
 * the shop, and Buy() presses an item and measures the gold it brings. Other tests cover daily
 * offers, boosts, membership and the weekend event. The last part runs the game in lives that are
 * cut short during a purchase, with the results kept in Seen.
 */
#include "FullDisk.h"
#include "GameTest.h"
#include "LiveEvent.h"
#include "Lives.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Purchases.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tutorials.h"
#include "core/interfaces/IChestManager.h"
#include "core/interfaces/IFeatureDataProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/time/Orrick.h"
#include "core/time/Stopwatch.h"
#include "core/vocabulary/Offers.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "platform/injection/Container.h"
#include "platform/log/Log.h"
#include "platform/partners/TestPartners.h"
#include "platform/storage/Preferences.h"
#include "platform/time/Clock.h"
#include "platform/ui/ScrollView.h"

namespace Hub = Managers::EventManager;
using OrrickSDK::Orrick;

namespace {

const std::string list = "Shop/Panel/List/Content/";

struct ShopTest : GameTest {
    ShopTest() {
        PlayToTheRoad();
        Play(8);  // until the store has answered
        Open();
    }
    void Open() {
        Hub::ChangeScreen(ScreenType::Shop);
        Play(1);
    }
    // The cast is valid because tests run with TestPurchases behind IPurchases. The store is
    // looked up at each call, so it also fits the game after a Restart().
    TestPurchases& Store() { return static_cast<TestPurchases&>(Get<IPurchases>()); }
    void Choose(const char* answer) { Container::Root().Find<TestCards>()->Choose(answer); }
    /// Answers what it brought.
    double Buy(const std::string& item) {
        const double before = Hub::GetHardCurrency();
        EXPECT_TRUE(Taps::Press(list + item + "/Buy"));
        // Four seconds cover the store's answer and the loading popup, which must be gone again.
        // Gold from an earlier payment that lands in this time would be counted too.
        Play(4);
        EXPECT_EQ(Hub::RecentMainScreen, ScreenType::Shop);
        EXPECT_EQ(Hub::RecentPopupScreen, ScreenType::None);
        return Hub::GetHardCurrency() - before;
    }
};

TEST_F(ShopTest, WhatIsPaidIsThereAndNothingElse) {
    // The fixture has already opened the shop, so the section is set first and the screen then
    // left and opened anew to show it. Other tests here do the same.
    Hub::ShopSection = ShopSectionType::Hard;
    Hub::ChangeScreen(ScreenType::Idle);
    Open();
    EXPECT_EQ(Buy("Hard/Row1/Gold1"), 100);
    for (const char* answer : {TestPurchases::cancel, TestPurchases::fail}) {
        Choose(answer);
        EXPECT_EQ(Buy("Hard/Row1/Gold1"), 0) << answer;
    }
    Hub::ShopSection = ShopSectionType::None;  // the top, for who comes from elsewhere
    Choose(TestPurchases::payLater);
    // The delayed payment brings nothing within the four seconds of Buy(), and its 100 come during
    // the next five. With the first purchase that makes 200.
    EXPECT_EQ(Buy("Hard/Row1/Gold1"), 0);
    Play(5);
    EXPECT_EQ(Hub::GetHardCurrency(), 200);
    // Two purchases at 0.99 were completed. The cancelled and the failed one must not count as
    // revenue.
    EXPECT_NEAR(Container::Root().Find<GenericParameter<double>>("cumulativeIapRevenue")->Value(), 2 * 0.99,
                0.001);
    // The list still stands at the Hard section. The late payment must not have moved it to the
    // top, which the section None now stands for.
    EXPECT_LT(Find("Shop/Panel/List").GetComponent<ScrollView>()->NormalisedPosition().y, 0.2);
}

TEST_F(ShopTest, APaymentThatIsTakenBackHoldsUpNoOther) {
    Hub::ShopSection = ShopSectionType::Hard;
    Hub::ChangeScreen(ScreenType::Idle);
    Open();
    Store().emptyUntil = Clock::RealTime() + 10;
    EXPECT_TRUE(Taps::Press(list + "Hard/Row1/Gold1/Buy"));
    Play(5);
    // Closes the payment in the store before the game has heard of it, so it can never be
    // delivered.
    Store().Finish("test-1");
    // The loading popup gives up between 25 and 35 seconds, as the test of the slow store shows.
    // After that a new purchase must work and bring its own 100 alone.
    Play(35);
    EXPECT_EQ(Buy("Hard/Row1/Gold1"), 100);
}

/// A store's window pauses the game, and paying may take minutes.
TEST_F(ShopTest, WhoPaidSlowlyIsCoveredUntilHeHasIt) {
    constexpr double minutes = 10;
    Hub::ShopSection = ShopSectionType::Hard;
    Hub::ChangeScreen(ScreenType::Idle);
    Open();
    // The store stays silent for 605 seconds, and the game is away for 600 of them.
    Store().silentUntil = Clock::RealTime() + minutes * 60 + 5;
    EXPECT_TRUE(Taps::Press(list + "Hard/Row1/Gold1/Buy"));
    Play(0.1);
    PutAway(minutes * 60);
    // About 603 seconds have passed, so the store is still silent. The popup must cover the shop
    // even so: time spent away may not use up its patience.
    Play(3);
    EXPECT_EQ(Hub::RecentPopupScreen, ScreenType::ShopLoading) << "he could buy it again";
    Play(5);
    EXPECT_EQ(Hub::RecentPopupScreen, ScreenType::None);
    EXPECT_EQ(Hub::GetHardCurrency(), 100);
}

TEST_F(ShopTest, WhoWaitsForTheStoreSeesItsPrices) {
    Restart();
    // Set after the restart, so that it reaches the new store, and before the game plays on and
    // asks for prices.
    Store().failingAnswers = 3;
    PlayToTheRoad();
    for (const auto& [screen, price] :
         {std::pair(ScreenType::Shop, list + "Hard/Row1/Gold1/Buy/Price"),
          {ScreenType::PremiumPlusMembership, "PremiumPlusMembership/Panel/Buy/Price"}}) {
        Hub::ChangeScreen(screen);
        Play(1);
        EXPECT_EQ(TextOf(price), "--");
    }
    Play(20);
    EXPECT_NE(TextOf("PremiumPlusMembership/Panel/Buy/Price"), "--");
    // A price that arrives late must also make the button of an open screen work.
    EXPECT_TRUE(Taps::Press("PremiumPlusMembership/Panel/Buy"));
}

TEST_F(ShopTest, TheWeekendComesOnceASlowTimeServiceHasToldTheDay) {
    Get<Interfaces::IFeatureDataProvider>().FeatureUnlocked(FeatureType::Events);
    RunEvent(nullptr);
    // Drops the screens that are already built, so that the road is built again without an event.
    Hub::CleanLoadedScreens();
    Hub::ChangeScreen(ScreenType::Idle);
    Play(1);
    EXPECT_FALSE(World::FindObject("Idle/Panel/EventButton"));
    Open();
    EXPECT_FALSE(World::FindObject(list + "Event"));

    const ActiveEventInstance tokyo{.EventType = EventTypes::TokyoStreets};
    RunEvent(&tokyo);
    Hub::EventInitialized();
    // The shop is still open, so the event's entry has to appear in it without a reopening.
    Play(0.1);
    EXPECT_EQ(TextOf(list + "Event/Header"), "This weekend");
    Hub::ChangeScreen(ScreenType::Idle);
    Play(1);
    EXPECT_TRUE(Taps::Press("Idle/Panel/EventButton"));
}

/// It takes the money, and says minutes later what for.
TEST_F(ShopTest, NobodyWaitsForEverBeforeASlowStore) {
    Hub::ShopSection = ShopSectionType::Hard;
    Hub::ChangeScreen(ScreenType::Idle);
    Open();
    // The store names no payment for 100 seconds. The two purchases take about 70, so both are
    // still unknown when the gold is checked.
    Store().emptyUntil = Clock::RealTime() + 100;
    for (int purchase = 0; purchase < 2; purchase++) {  // the second time he thinks that it went wrong
        EXPECT_TRUE(Taps::Press(list + "Hard/Row1/Gold1/Buy"));
        Play(25);
        EXPECT_EQ(Hub::RecentPopupScreen, ScreenType::ShopLoading);
        Play(10);
        EXPECT_EQ(Hub::RecentPopupScreen, ScreenType::None);
    }
    EXPECT_EQ(Hub::GetHardCurrency(), 0);
    Play(100);
    // Both payments arrive although the game had stopped waiting for them, 100 each.
    EXPECT_EQ(Hub::GetHardCurrency(), 200);
}

/// The store's own book is elsewhere, and small enough for the room that is left.
TEST_F(ShopTest, WhatIsPaidWhileTheDiskIsFullComesWithTheNextStart) {
    Hub::ShopSection = ShopSectionType::Hard;
    Hub::ChangeScreen(ScreenType::Idle);
    Open();
    LogCapture log;
    {
        // The disk is full during the purchase and also while the game ends, so End() stands
        // inside the block. The gold is seen in this life but can't be saved.
        const FullDisk disk(1000);
        EXPECT_EQ(Buy("Hard/Row1/Gold1"), 100);
        End();
    }
    EXPECT_GT(log.Count("Progress cannot be written", LogLevel::Error), 0);
    Start();
    PlayToTheRoad();
    Play(8);
    // The gold comes from the store, which still holds the payment as unfinished. The second
    // restart shows that it was then saved and isn't given again.
    EXPECT_EQ(Hub::GetHardCurrency(), 100);
    Restart();
    PlayToTheRoad();
    Play(8);
    EXPECT_EQ(Hub::GetHardCurrency(), 100);
}

TEST_F(ShopTest, GoldIsSpentOnceAndOnlyWhenThereIsEnough) {
    auto& chests = *Container::Root().Find<ChestSystem::IChestManager>();
    const int before = chests.TotalChestCount();
    Hub::AddHardCurrency(70);
    Play(0.1);
    Hub::ShopSection = ShopSectionType::Customization;
    Hub::ChangeScreen(ScreenType::Idle);
    Open();
    EXPECT_TRUE(Taps::Press(list + "Customization/Row1/Epic/Buy"));
    Play(0.2);
    EXPECT_TRUE(Taps::Press("PurchaseConfirm/Panel/Buy"));  // before he can have read what it asks
    // The press lands, but 0.2 seconds after opening it must not count. At about 0.8 seconds it
    // does, and the chest takes 60 of the 70.
    EXPECT_EQ(Hub::GetHardCurrency(), 70);
    Play(0.6);
    EXPECT_TRUE(Taps::Press("PurchaseConfirm/Panel/Buy"));
    EXPECT_EQ(Hub::GetHardCurrency(), 10);
    EXPECT_EQ(chests.TotalChestCount(), before + 1);
    Play(1);
    Find(list + "Customization/Row1/Epic/Buy")
        .GetComponent<Button>()
        ->onClick();  // whatever the tap gets past
    Play(1);
    // The clicks are called directly, so a button that merely looks locked wouldn't be enough.
    // With 10 gold left, the purchase itself has to refuse.
    Find("PurchaseConfirm/Panel/Buy").GetComponent<Button>()->onClick();
    EXPECT_EQ(Hub::GetHardCurrency(), 10);
}

TEST_F(ShopTest, ABoostThatRunsBeginsAnewAndSaysSo) {
    Hub::AddHardCurrency(200);
    Play(0.1);
    for (const bool runs : {false, true}) {
        EXPECT_TRUE(Taps::Press(list + "Soft/Row1/X2/Buy"));
        Play(1);
        // The note has to be missing the first time and present the second, when the boost from
        // the first round still runs.
        EXPECT_EQ(World::FindObject("PurchaseConfirm/Panel/RunsAlready") != nullptr, runs);
        EXPECT_TRUE(Taps::Press("PurchaseConfirm/Panel/Buy"));
        Play(60);
    }
    // One minute after the second purchase 29 remain, so the boost began again at 30. Added to the
    // first, it would show about 58.
    EXPECT_NEAR(StopwatchLib::Stopwatch::Get("ProfitX2")->RemainingTime().TotalMinutes(), 29, 0.1);
}

TEST_F(ShopTest, EachDayBringsOneForNothingAndThreeForAds) {
    for (int day = 0; day < 2; day++) {
        EXPECT_TRUE(Taps::Press(list + "Daily/Row1/Gold/Buy"));
        Taps::Press(list + "Daily/Row1/Gold/Buy");  // of the same hasty finger: no ad for that
        Play(1);
        // A day brings 5 for nothing and three times 5 for ads, 20 in all. So the free one leaves
        // 5 on the first day and 25 on the second. A second press that had started an ad would
        // show here or in the count of ads.
        EXPECT_EQ(Hub::GetHardCurrency(), 20 * day + 5);
        for (int ad = 0; ad < 3; ad++) EXPECT_EQ(Buy("Daily/Row1/Gold"), 5) << ad;
        EXPECT_FALSE(Find(list + "Daily/Row1/Gold/Buy").GetComponent<Button>()->IsInteractable());
        Orrick::AddDay(1);
        Play(1.5);
    }
}

TEST_F(ShopTest, WhatIsFreeTodayShowsFromTheFirstPictureOn) {
    Hub::ChangeScreen(ScreenType::Idle);
    // No frame passes between opening and checking, here or below, so the state must be right as
    // the screen is built.
    EXPECT_TRUE(World::FindObject("Idle/Panel/ShopButton/Notification"));
    Hub::ChangeScreen(ScreenType::Shop);
    EXPECT_TRUE(Find(list + "Daily/Row1/Gold/Buy").GetComponent<Button>()->IsInteractable());
}

TEST_F(ShopTest, TheCounterOnlyGoesUpWhileGoldFliesToIt) {
    // Kept across both purchases, so that a reopened shop may not start its counter below what was
    // last shown.
    int shown = 0;
    for (const char* item : {"Daily/Row1/Gold/Buy", "Hard/Row1/Gold1/Buy"}) {
        EXPECT_TRUE(Taps::Press(list + item));
        // Looks at each of 240 frames, four seconds, because a brief drop would be missed by a
        // check at the end.
        for (int frame = 0; frame < 240; frame++) {
            Play(1.0 / 60);
            const int now = std::stoi(TextOf("Shop/Panel/Gold"));
            EXPECT_GE(now, shown) << item;
            shown = now;
        }
        Hub::ShopSection = ShopSectionType::Hard;
        Hub::ChangeScreen(ScreenType::Idle);
        Open();
    }
    EXPECT_EQ(shown, 5 + 100);
}

TEST_F(ShopTest, AMemberGetsHisRewardOnceADay) {
    for (const auto lesson : {TutorialType::InventoryChestOpenButton, TutorialType::InventoryButtonForce})
        Hub::CompleteSpesificTutorial(lesson);  // it would interrupt
    Hub::ChangeScreen(ScreenType::PremiumPlusMembership);
    Play(1);
    EXPECT_EQ(TextOf("PremiumPlusMembership/Panel/Rewards/Gold/Amount"), "Daily 25 Gold");
    EXPECT_TRUE(Taps::Press("PremiumPlusMembership/Panel/Buy"));
    Play(4);
    for (int day = 0; day < 3; day++) {
        if (day == 2) {  // abroad, where the gift's money would be worth little
            EnterWeekend();
            Play(21);
            // During the event the reward must hold off for 21 seconds, and then come within three
            // once the player is back on the road.
            EXPECT_NE(Hub::RecentPopupScreen, ScreenType::PremiumPlusDailyRewardPopup);
            LeaveWeekend();
        }
        Hub::ChangeScreen(ScreenType::Idle);
        Play(3);
        ASSERT_EQ(Hub::RecentPopupScreen, ScreenType::PremiumPlusDailyRewardPopup) << day;
        const double gold = Hub::GetHardCurrency();
        EXPECT_TRUE(Taps::Press("PremiumPlusDailyRewardPopup/Panel/Claim"));
        EXPECT_EQ(Hub::GetHardCurrency(), gold + 25);
        // The reward is claimed, so nothing may offer it again until the day changes.
        Play(21);
        EXPECT_NE(Hub::RecentPopupScreen, ScreenType::PremiumPlusDailyRewardPopup);
        Orrick::AddDay(1);
    }
}

// What a life reports to the test. It lies outside the game, which is cut off without a chance to
// return anything, and is atomic because both sides use it at the same time.
struct Seen {
    std::atomic<bool> canDie;
    std::atomic<int> wrong, given;
};

// One life of the game: settle what earlier lives left unfinished, compare, then start another
// purchase and run until stopped from outside. It never returns. The folder carries the save from
// life to life.
void BuyAgainAndAgain(const std::string& folder, unsigned number, Seen& seen) {
    Program game(Options{.seed = number, .data = folder});
    while (!Hub::GameStarted) game.Play(1.0 / 60);
    game.Play(8);  // unfinished payments arrive
    const int paid = TestPurchases::PaymentCount();
    // After three payments there must be 300 gold: 200 would mean one was lost, and 400 that one
    // was given twice.
    if (Hub::GetHardCurrency() != 100 * paid) seen.wrong++;
    seen.given = paid;
    Hub::ChangeScreen(ScreenType::Shop);
    game.Play(1);
    World::FindObject(list + "Hard/Row1/Gold1/Buy")->GetComponent<Button>()->onClick();
    game.Play(0.9);
    // Raised 0.9 seconds after the click, so the end comes while the purchase is under way, and
    // not before there is anything to lose.
    seen.canDie = true;
    for (;;) {
        game.Play(1.0 / 60);
        usleep(1000);
    }
}

/// `LIVES=200` tries more.
TEST(KilledShop, EveryPaymentIsGivenOnce) {
    const char* wanted = std::getenv("LIVES");
    Lives<Seen> player;
    for (int life = 0; life < (wanted ? std::atoi(wanted) : 8); life++)
        ASSERT_TRUE(player.Live(&BuyAgainAndAgain, 60));
    EXPECT_EQ(player.seen->wrong, 0);
    // Guards against a run in which no payment was made and which would therefore find nothing
    // wrong.
    EXPECT_GT(player.seen->given, 0);
}

}  // namespace
