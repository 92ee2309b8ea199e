/*
 * Plays the card station as a player would, by taps on its widgets, and also draws cards directly
 * through the Hub. Either way the outcome is read from the live card data, from the balances in
 * the container and from the labels on the screen. Time passes only as far as a test lets it with
 * Play or moves the clock, so a tap on something that is still moving in needs a wait before it.
 * Tests of what is kept call Restart and then PlayToTheRoad, as the fixture does at the start.
 * Draws are random, so tests compare sums, or shares with some leeway.
 */
#include "GameTest.h"
#include "cards/CardUpgradeData.h"
#include "cards/CardUpgradeScreenController.h"
#include "core/hub/events/Cards.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/DeveloperTools.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/Offers.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Worlds.h"
#include "core/parameters/GenericParameter.h"
#include "core/time/Orrick.h"
#include "core/vocabulary/Screens.h"
#include "platform/injection/Container.h"
#include "platform/input/Input.h"
#include "platform/objects/SceneObject.h"
#include "platform/storage/Preferences.h"
#include "platform/time/Clock.h"

namespace Hub = Managers::EventManager;

namespace {

struct CardTest : GameTest {
    CardTest() { PlayToTheRoad(); }

    // For the first opening in a test, since it expects the popup for newcomers and fails without
    // it. Later openings change the screen directly.
    void OpenStation() {
        Hub::ChangeScreen(ScreenType::CardUpgradeScreen);
        Play(0.5);
        EXPECT_TRUE(Taps::Press("CardUpgradeInfo/Panel/Close"));  // tells newcomers what cards are
        Play(0.4);                                                // two quick taps would be one
        EXPECT_EQ(Hub::RecentMainScreen, ScreenType::CardUpgradeScreen);
    }
    // Fails the test if the widget can't be pressed. Where a tap may rightly do nothing, the tests
    // call Taps::Press themselves and leave its result alone.
    void Press(const char* widget) {
        EXPECT_TRUE(Taps::Press(std::string("CardUpgradeScreen/") + widget));
        Play(0.1);
    }
    void TakeDrawn() {
        Play(0.8);
        Press("Opened/Claim");
    }
    // Gives the live card and not a copy, so a reference that is kept shows later changes. The
    // type must be in the map, as the result of Find is used unchecked.
    static const CardUpgradeData& Card(CardUpgradeType type) { return **Hub::GetCardUpgrades()->Find(type); }
    // Adds up the cards in hand. An upgrade takes its target out of currentProgress, so this
    // equals the number of cards drawn only while none has been upgraded.
    static int Drawn() {
        int cards = 0;
        for (const auto& [type, card] : *Hub::GetCardUpgrades()) cards += card->currentProgress;
        return cards;
    }
    // The parameter must be registered under this id as a double, because the result of Find is
    // used at once.
    static GenericParameter<double>& Balance(const char* id) {
        return *Container::Root().Find<GenericParameter<double>>(id);
    }
    static std::string TextIn(const char* label) { return TextOf(std::string("CardUpgradeScreen/") + label); }
};

}  // namespace

// Of 15 bolts the first draw takes none and the second 10, which leaves 5, too few for a third.
TEST_F(CardTest, TheFirstCardIsFreeTheNextCostsBoltsAndAllAreKept) {
    Balance("UpgradeCurrency").SetValue(15);
    OpenStation();
    Press("Panel/Open1");
    EXPECT_EQ(Balance("UpgradeCurrency").Value(), 15);
    TakeDrawn();
    Press("Panel/Open1");
    TakeDrawn();
    EXPECT_EQ(Balance("UpgradeCurrency").Value(), 5);
    Taps::Press("CardUpgradeScreen/Panel/Open1");  // there are not enough bolts for another
    EXPECT_EQ(Drawn(), 2);
    EXPECT_EQ(TextIn("Panel/Collection/Bar/Progress"), "2/10");
    // From here on the values can only come from storage.
    Restart();
    PlayToTheRoad();
    EXPECT_EQ(Drawn(), 2);
    EXPECT_EQ(Balance("UpgradeCurrency").Value(), 5);
    EXPECT_EQ(Hub::GetTotalUnlockedCardCount(), 2);
    EXPECT_EQ(Hub::GetCollectionProgress(), 2);
}

TEST_F(CardTest, TenCardsAreRevealedOneByOneAndCompleteALevelOfTheCollection) {
    Balance("UpgradeCurrency").SetValue(100);
    OpenStation();
    Press("Panel/Open10");
    // All ten belong to the player as soon as he presses. The reveal that follows is only a show,
    // and its labels run behind the data: after 1.2 seconds the bar stands at 1/10.
    EXPECT_EQ(Drawn(), 10);  // whatever becomes of the show
    Play(1.2);
    EXPECT_EQ(TextIn("Opened/Collection/Bar/Progress"), "1/10");
    Press("Opened/Single");  // hurries
    Play(12);
    // Kept by reference and counted again after the screen has been opened anew.
    const auto& shown = Find("CardUpgradeScreen/Opened/All").Children();
    EXPECT_EQ(std::ranges::count_if(shown, &SceneObject::IsActive), 10);
    EXPECT_EQ(TextIn("Opened/Collection/Level"), "2");
    // The tenth card fills the first level, which asks for 10. The bar starts again at 0 of the 12
    // that the second asks for, and the ten cards drawn below bring it to 10/12.
    EXPECT_EQ(TextIn("Opened/Collection/Bar/Progress"), "0/12");

    // Another popup closed meanwhile, so the screen begins anew.
    Hub::UnlockCards(10);
    Play(1);
    Hub::ChangeScreen(ScreenType::CardUpgradeScreen);
    Play(15);
    EXPECT_EQ(std::ranges::count_if(shown, &SceneObject::IsActive), 0);
    EXPECT_EQ(TextIn("Panel/Collection/Bar/Progress"), "10/12");
}

TEST_F(CardTest, OneOfEachKindThatThePlayerHadNotIsMarkedAsNew) {
    OpenStation();
    // Skips to the end of the show and counts the visible cards that bear the mark. The inactive
    // ones must be left out.
    const auto marked = [this] {
        Press("Opened/SkipAll");
        Play(2);
        return std::ranges::count_if(
            Find("CardUpgradeScreen/Opened/All").Children(),
            [](const SceneObject* card) { return card->IsActive() && card->Find("Face/New")->IsActive(); });
    };
    // Counts the kinds with at least one card in hand. That is the same as the kinds ever drawn,
    // because nothing is upgraded in this test.
    const auto had = [] {
        int kinds = 0;
        for (const auto& [type, card] : *Hub::GetCardUpgrades()) kinds += card->currentProgress > 0;
        return kinds;
    };
    Hub::UnlockCards(60);  // of some kinds enough for the next level
    Play(0.5);
    // Taken before the second draw. In the first every kind is new, so there is one mark for each,
    // however many cards of it came. In the second only the kinds added since may be marked.
    const int kinds = had();
    EXPECT_EQ(marked(), kinds);
    Hub::UnlockCards(10);
    Play(0.5);
    EXPECT_EQ(marked(), had() - kinds);
}

TEST_F(CardTest, GoldBringsAFullCardToItsNextLevelAndSurplusCardsGoAlong) {
    // Enough draws to take this card beyond its target. As they are random, the ASSERT below stops
    // the test if they didn't.
    Hub::UnlockCards(400);
    OpenStation();
    // A copy on purpose: the live card changes with the upgrade, and the old cost, target and
    // progress are needed for comparison.
    const CardUpgradeData before = Card(CardUpgradeType::OverallIncome);
    ASSERT_GT(before.currentProgress, before.targetProgress);
    Hub::CardUpgradeInfoPanelRequested(*Hub::GetCardUpgrades()->Find(before.upgradeType));
    CardUpgradeSystem::CardUpgradeScreenController::ChangePanel(CardUpgradeSystem::CardPanelType::Upgrade);
    EXPECT_FALSE(Card(before.upgradeType).hasNotif);

    // One short of the price, so the level stays at 1 and the popup about gold comes up, which is
    // closed below. One above the price then leaves exactly 1.
    Balance("HardCurrency").SetValue(before.cost - 1);
    Press("Upgrade/Panel/Upgrade");
    EXPECT_EQ(Card(before.upgradeType).level, 1);
    Play(0.3);
    Press("Upgrade/GoldPopup/Panel/Close");
    Play(0.3);
    Balance("HardCurrency").SetValue(before.cost + 1);
    Press("Upgrade/Panel/Upgrade");
    EXPECT_EQ(Balance("HardCurrency").Value(), 1);
    EXPECT_EQ(Card(before.upgradeType).level, 2);
    // Only the target is used up. With 13 cards and a target of 10, say, 3 would stay for the next
    // level.
    EXPECT_EQ(Card(before.upgradeType).currentProgress, before.currentProgress - before.targetProgress);
    EXPECT_EQ(TextIn("Upgrade/Panel/Effect/Before"), "25%");
}

TEST_F(CardTest, WhatCardsAreWorth) {
    using enum CardUpgradeType;
    const struct {
        CardUpgradeType type;
        float locked;
        float unlocked;
    } cases[] = {{BoltBoost, 1, 1.5f},           {DoubleChest, 0, 5},
                 {AdBoostMultiplier, 2, 2.2f},   {AdBoostDuration, 60, 72},
                 {OfflineEarningTime, 120, 144}, {StaminaReload, 4, 3.5f}};
    // The locked values must be read first, as nothing in the test locks the cards again. A locked
    // card still has an effect value, such as 120 for the offline time, and a better one may be
    // smaller: stamina goes from 4 to 3.5.
    for (const auto& [type, locked, unlocked] : cases) EXPECT_FLOAT_EQ(Hub::GetCardEffectValue(type), locked);
    EXPECT_FALSE(Hub::IsCardUnlocked(OverallIncome));
    Hub::UnlockAllCards();
    for (const auto& [type, locked, unlocked] : cases)
        EXPECT_FLOAT_EQ(Hub::GetCardEffectValue(type), unlocked);
    EXPECT_EQ(Drawn(), 12);
}

TEST_F(CardTest, TimeAwayCountsUpToItsLimitWhichCardsRaiseAsTheyPromise) {
    while (!OrrickSDK::Orrick::IsInitialized()) Play(0.1);
    Play(40);  // until the time is noted
    // The jumps add up, as nothing is collected in between: the three calls ask after about 1, 10
    // and 110 hours.
    const auto rewardAfter = [](double hours) {
        Clock::Advance(hours * 3600);
        return Hub::GetOfflineEarningReward();
    };
    const double anHour = rewardAfter(1);
    const double aNight = rewardAfter(9);
    // Without cards the limit is 120 minutes, so ten hours away bring twice the reward of one, and
    // a hundred more add nothing.
    EXPECT_NEAR(aNight, 2 * anHour, anHour / 50);
    EXPECT_EQ(rewardAfter(100), aNight);

    Hub::UnlockAllCards();
    // For this card the exact value is a factor on the time limit, whereas GetCardEffectValue
    // gives 120 or 144. Both factors multiply the capped reward.
    const float time = Hub::GetCardExactEffectValue(CardUpgradeType::OfflineEarningTime);
    const float money = Hub::GetCardEffectValue(CardUpgradeType::OfflineEarningMultiplier);
    EXPECT_GT(time, 1);
    EXPECT_GT(money, 1);
    EXPECT_NEAR(Hub::GetOfflineEarningReward(), aNight * time * money, aNight / 1000);
}

TEST_F(CardTest, ANewCarBeginsWithTheMoneyOfItsCard) {
    const auto firstMoneyOf = [this](int car) {
        // All three ids move to the same car, and the flag for rewards is set before the start.
        // The second call takes car 3, so that it is again a new one.
        for (const char* id : {"CurrentLevelID", "ReachedMaxLevelID", "LastSelectedActiveCarID"})
            Container::Root().Find<GenericParameter<int>>(id)->SetValue(car);
        Hub::GiveLevelRewards = true;
        Hub::StartIdleWithNewCar();
        Play(5);
        return Hub::GetSoftCurrency();
    };
    EXPECT_EQ(firstMoneyOf(2), 0);
    Hub::UnlockAllCards();
    EXPECT_EQ(firstMoneyOf(3), 300);
}

TEST_F(CardTest, StaminaComesBackSoonerWithItsCard) {
    const auto& stamina = *Container::Root().Find<GenericParameter<float>>("StaminaValue");
    // Holds for 4 seconds both times, so the two rests begin from a like strain, and then counts
    // the seconds until the value is down to 0. It gives up after 60, so a value that never falls
    // can't hang the test.
    const auto secondsToRest = [&] {
        Input::TouchChanged(1, TouchPhase::Began, {540, 1000});
        Play(4);
        Input::TouchChanged(1, TouchPhase::Ended, {540, 1000});
        Play(0.1);
        const double start = Clock::Time();
        while (stamina.Value() > 0 && Clock::Time() < start + 60) Play(1.0 / 60);
        return Clock::Time() - start;
    };
    const double without = secondsToRest();
    Hub::UnlockAllCards();
    // The card changes the stamina value from 4 to 3.5, so the rest should take 0.875 of the time.
    // The leeway covers the steps of a frame.
    EXPECT_NEAR(secondsToRest() / without, 3.5 / 4, 0.03);
}

TEST_F(CardTest, FullTiersLeaveTheirShareToTheMostCommonOne) {
    using enum CardUpgradeType;
    // Three cards that are not among those filled below, so their sum shows whether the share of
    // the full cards has gone to them.
    const auto countRare = [] {
        return Card(DropCount).currentProgress + Card(MoneyPile).currentProgress +
               Card(OpeningBonus).currentProgress;
    };
    // On the first levels of the collection 70 to 66 of 100 cards are common, 24 or 25 rare.
    Hub::UnlockCards(60);
    // A quarter of 60 draws is 15. The leeway is for chance.
    EXPECT_NEAR(countRare(), 15, 6);
    // Written straight into the live cards, so that these five count as full and are not drawn any
    // more.
    for (const CardUpgradeType full :
         {GoldOffer, AdBoostMultiplier, OfflineEarningMultiplier, DoubleChest, OverallIncome})
        (*Hub::GetCardUpgrades()->Find(full))->currentProgress = 1000;
    const int before = countRare();
    Hub::UnlockCards(200);
    // 52 of 200 is 26 in 100, still about the share from before. Had the rare cards inherited from
    // the full ones, there would be more.
    EXPECT_NEAR(countRare() - before, 52, 12);
    EXPECT_EQ(Card(DoubleChest).currentProgress, 1000);
}

TEST_F(CardTest, DamagedCountsDoNoHarm) {
    Hub::UnlockCards(1);
    // A copy, so that both rounds start from the same undamaged text.
    const std::string cards(Preferences::GetText("CardUpgradeData"));
    for (const char* count : {"2147483647", "-2147483648"}) {
        std::string damaged = cards;
        // The key with its quotes and colon is 18 characters long, so the one replaced is the
        // first digit of the count. It is the whole number, since only one card has been drawn.
        damaged.replace(damaged.find("\"CurrentProgress\":") + 18, 1, count);
        Preferences::Set("CardUpgradeData", damaged);
        Preferences::Set("TotalCardUnlocked", count);
        Preferences::Set("CardMiniRewardedCount", count);
        Restart();
        PlayToTheRoad();
        Hub::UnlockCards(10);
        // The largest int must not overflow when ten are added, and the smallest must not swallow
        // them.
        EXPECT_GE(Hub::GetTotalUnlockedCardCount(), 10);
        EXPECT_TRUE(Hub::CanOpenCards(10));
    }
}

/// Once they asked for more than the 10, 12 and 14 of today.
TEST_F(CardTest, CollectedCardsCompleteAsManyLevelsAsTheyReach) {
    Hub::UnlockCards(5);
    std::string collection(Preferences::GetText("CardCollectionData"));
    // The key takes 11 characters, and five cards make a progress of one digit. Of the 25 put
    // there, 10 complete the first level and 12 the second, which leaves 3 on level 3.
    collection.replace(collection.find("\"Progress\":") + 11, 1, "25");
    Preferences::Set("CardCollectionData", collection);
    Restart();
    PlayToTheRoad();
    EXPECT_EQ(Hub::GetCollectionLevel(), 3);
    EXPECT_EQ(Hub::GetCollectionProgress(), 3);
}

TEST_F(CardTest, DrawingEndsWhenEveryCardIsFull) {
    // Begins to listen before the draw. The message comes once for the whole draw, not for each
    // card that couldn't be given.
    LogCapture log;
    Hub::UnlockCards(5000);
    EXPECT_EQ(log.Count("no card left"), 1);
    EXPECT_FALSE(Hub::CanOpenCards(1));
    const int full = Drawn();
    Hub::UnlockCards(1);
    EXPECT_EQ(Drawn(), full);
    OpenStation();
    EXPECT_EQ(TextIn("Panel/AllFound"), "All cards found");
    for (const char* button : {"Open1", "Open10", "Mini", "Mega"})
        EXPECT_EQ(World::FindObject(std::string("CardUpgradeScreen/Panel/") + button), nullptr) << button;
}

TEST_F(CardTest, BoltsForAdsComeBackOnceADay) {
    OpenStation();
    Play(6);  // until an ad is there
    Press("Panel/Mini");
    Play(10);
    EXPECT_EQ(Balance("UpgradeCurrency").Value(), 10);
    EXPECT_EQ(TextIn("Panel/Mini/Left"), "Available: 4 / 5");
    // Moves the day on, so the first midnight brings all five back. The stored count is then set
    // to 4, and a second midnight on the same day must leave it so. The count holds what is left,
    // not what was used.
    OrrickSDK::Orrick::AddDay(1);
    for (const char* left : {"Available: 5 / 5", "Available: 4 / 5"}) {
        Hub::UtcMidnightReached();
        EXPECT_EQ(TextIn("Panel/Mini/Left"), left);
        Preferences::Set("CardMiniRewardedCount", 4);
    }
}

TEST_F(CardTest, WhatThePlayerBreaksOffIsGoneOnTheNextShow) {
    OpenStation();
    Hub::UnlockCards(10);
    Play(0.3);
    Press("Opened/SkipAll");
    Play(1.3);  // the new level of the collection bounces
    Press("Opened/Claim");
    Play(1);
    // Claiming in the middle of the bounce must not leave the label at the size it had just then.
    EXPECT_EQ(Find("CardUpgradeScreen/Panel/Collection/Level").transform.LocalScale().x, 1);

    Hub::UnlockCards(400);
    const auto lookAtACard = [] {
        Hub::CardUpgradeInfoPanelRequested(*Hub::GetCardUpgrades()->Find(CardUpgradeType::OverallIncome));
        CardUpgradeSystem::CardUpgradeScreenController::ChangePanel(
            CardUpgradeSystem::CardPanelType::Upgrade);
    };
    lookAtACard();
    Press("Upgrade/Panel/Upgrade");  // there is no gold, so a popup says
    // Leaves with the popup still open. On the return it must be gone, or the last press wouldn't
    // reach the Close button of the panel.
    Hub::ChangeScreen(ScreenType::Idle);
    Hub::ChangeScreen(ScreenType::CardUpgradeScreen);
    lookAtACard();
    Press("Upgrade/Panel/Close");
}
