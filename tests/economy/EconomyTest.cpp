/*
 * Follows money, gold, wrenches and keys from where they are earned to where they are spent and
 * shown. The fixture starts each test on the road with the first tuning behind it, and the tests
 * then hold the throttle, tap buttons or call the Hub directly. Many of them compare two things
 * that may differ for a while: the balance, which changes at once, and the counter on screen,
 * which waits for flying icons. Others cover the boosts, the formula car that replaces the
 * player's, and the generators.
 */
#include <cmath>

#include "GameTest.h"
#include "LiveEvent.h"
#include "core/data/levels/UpgradeQuest.h"
#include "core/data/rewards/IAPRewardMap.h"
#include "core/hub/VessikStaminaLeaderboard.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/FormulaCar.h"
#include "core/hub/events/Offers.h"
#include "core/hub/events/Purchases.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tutorials.h"
#include "core/hub/events/Upgrades.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/IAdManager.h"
#include "core/interfaces/ICarUpgradeQuestHolderProvider.h"
#include "core/interfaces/ICarUpgrades.h"
#include "core/interfaces/ICurrencyFlyActionHandler.h"
#include "core/parameters/GenericParameter.h"
#include "core/time/Stopwatch.h"
#include "core/vocabulary/Offers.h"
#include "core/vocabulary/Rewards.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "driving/ICarContext.h"
#include "driving/formula/F1CarActivityController.h"
#include "economy/Upgrades.h"
#include "economy/currency/CurrencyManager.h"
#include "economy/fly/CurrencyFlyAnimatorService.h"
#include "economy/income/BoostManager.h"
#include "platform/assets/Template.h"
#include "platform/injection/Container.h"
#include "platform/input/Input.h"
#include "platform/objects/Copy.h"

namespace Hub = Managers::EventManager;

namespace {

// Answers 3 for whatever offer is asked about, so that the boost test can tell this factor from
// the doubling.
float IncomeOffer(OfferType) { return 3; }
int rewardsShown = 0;
void CountShown() { rewardsShown++; }

struct EconomyTest : GameTest {
    EconomyTest() {
        PlayToTheRoad();
        Hub::CompleteSpesificTutorial(TutorialType::FirstTuning);  // which the first upgrade begins
    }

    static Interfaces::ICarUpgradeQuestHolderProvider& Generators() {
        return *Container::Root().Find<Interfaces::ICarUpgradeQuestHolderProvider>();
    }
    static double Money() { return Hub::GetSoftCurrency(); }
    // Began and Ended must name the same finger, here 0, or the game would go on seeing it held.
    static void Hold(bool held, glm::vec2 where = Input::ScreenSize() / 2.0f) {
        Input::TouchChanged(0, held ? TouchPhase::Began : TouchPhase::Ended, where);
    }
    static constexpr auto stamina = "Idle/Panel/Upgrades/Stamina";
};

}  // namespace

TEST_F(EconomyTest, HoldingTheThrottleEarnsUntilItIsLetGo) {
    Play(3);
    const double before = Money();
    Hold(true);
    // Ticks fall at 0.5, 1.0, 1.5 and 2.0 seconds, so four of them fit, and the extra 0.1 keeps
    // the last one off the edge.
    Play(2.1);
    const double after = Money();
    EXPECT_GE(after, before + 4 * Generators().GetUpgradeValues().DriftIncome);  // a tick every half second
    Hold(false);
    // The car may still earn a little while it comes to rest, so the balance to compare with is
    // taken only after this.
    Play(0.4);
    const double rest = Money();
    Play(3);
    EXPECT_EQ(Money(), rest);
    EXPECT_EQ(TextOf("Idle/Panel/Money"), std::to_string(static_cast<int>(rest)));
}

TEST_F(EconomyTest, AnUpgradeIsPaidOnceIsFeltAndStays) {
    // Adding the difference sets the balance exactly, whatever the start has earned: one upgrade
    // is affordable and 5 remain.
    Hub::AddSoftCurrency(StaminaPrice() + 5 - Money());
    const std::string value = TextOf("Idle/Panel/Upgrades/Stamina/valueText");
    EXPECT_TRUE(Taps::Press(stamina));
    EXPECT_EQ(StaminaLevel(), 2);
    EXPECT_EQ(Money(), 5);
    EXPECT_NE(TextOf("Idle/Panel/Upgrades/Stamina/valueText"), value);
    EXPECT_EQ(TextOf("Idle/Panel/Upgrades/Stamina/Gain"), "+0.3 s");
    Taps::Press(stamina);  // too expensive now
    EXPECT_EQ(StaminaLevel(), 2);
    Restart();
    PlayToTheRoad();
    EXPECT_EQ(StaminaLevel(), 2);
    EXPECT_EQ(Money(), 5);
}

TEST_F(EconomyTest, WhoTapsUntilHisMoneyIsGoneBeginsNoAd) {
    // Static, because the + below turns the lambda into a plain function pointer, which can't
    // capture a local.
    static int ads;
    Managers::IAdManager::OnBeforeRewardedDisplayed.Add(+[] { ads++; });
    Hub::CompleteSpesificTutorial(TutorialType::FirstUpgrade);  // it would interrupt
    auto& upgrades = *Container::Root().Find<Interfaces::ICarUpgrades>();
    while (StaminaLevel() < 13) upgrades.Upgrade(CarUpgradeCondition_A::STAMINA, true);
    Play(5);
    // The money covers only the first of the four taps. The other three follow within 0.4 seconds
    // and hit a button that has just changed its meaning, so they must neither buy nor begin an
    // ad. The fifth comes about a second after the first and does begin one.
    Hub::AddSoftCurrency(StaminaPrice() + 5 - Money());
    const glm::vec2 price = *Taps::MiddleOf(Find("Idle/Panel/Upgrades/Stamina/Price"));
    for (int tap = 0; tap < 4; tap++) {
        Taps::Tap(price);
        Play(0.1);
    }
    EXPECT_EQ(StaminaLevel(), 14);
    EXPECT_EQ(ads, 0);
    Play(0.6);
    Taps::Tap(price);  // now he has seen that it changed
    EXPECT_EQ(ads, 1);
}

TEST_F(EconomyTest, TheLeaderboardHearsOfMainCarsOnly) {
    static int reports;
    VessikStaminaLeaderboard::Report.Add(+[](int, int) { reports++; });
    auto& upgrades = *Container::Root().Find<Interfaces::ICarUpgrades>();
    upgrades.Upgrade(CarUpgradeCondition_A::STAMINA, true);
    EXPECT_EQ(reports, 1);
    EnterWeekend();
    Play(3);
    // The upgrade itself must succeed, or the unchanged count of reports below would prove
    // nothing.
    EXPECT_TRUE(upgrades.Upgrade(CarUpgradeCondition_A::STAMINA, true));
    EXPECT_EQ(reports, 1);
}

TEST_F(EconomyTest, HeldAnUpgradeGoesOnAndItsMilestonePaysAWrenchAndDoublesTheIncome) {
    Hub::CompleteSpesificTutorial(TutorialType::FirstUpgrade);  // it would interrupt
    Hub::AddSoftCurrency(1e6);
    const double wrenches = Hub::GetWrenchCount();
    const double gold = Hub::GetHardCurrency();
    Hub::RemoveWrench(wrenches);
    Hold(true, *Taps::MiddleOf(Find(stamina)));
    // A hold has to last about half a second before it buys: nothing at 0.45 seconds, level 2 by
    // 0.6. After that it repeats by itself.
    Play(0.45);
    EXPECT_EQ(StaminaLevel(), 1);
    Play(0.15);
    EXPECT_EQ(StaminaLevel(), 2);
    while (StaminaLevel() < 5) Play(0.05);
    // Level 5 is the milestone that gives 1 gold and doubles the income. Letting go may still
    // count as one press, hence 6 as the limit below.
    Hold(false, *Taps::MiddleOf(Find(stamina)));
    EXPECT_EQ(Container::Root().Find<Interfaces::ICarUpgrades>()->GetIncomeMultiplier(), 2);
    EXPECT_EQ(Hub::GetHardCurrency(), gold + 1);
    Play(5);
    EXPECT_LE(StaminaLevel(), 6);  // one more on release, and no more
}

TEST_F(EconomyTest, BalancesTakeWhatTheyAreToldButNoNonsense) {
    // Takes 70 more than there is: a balance may go below zero, and only values that aren't finite
    // are refused.
    Hub::RemoveSoftCurrency(Money() + 70);
    EXPECT_EQ(Money(), -70);
    {
        const LogCapture expected;
        Hub::AddSoftCurrency(std::numeric_limits<double>::infinity());
    }
    EXPECT_EQ(Money(), -70);

    const double cap = World::Find<Managers::CurrencyManager>()->GetWrenchCap();
    Hub::AddWrench(1e9);
    EXPECT_EQ(Hub::GetWrenchCount(), cap);

    // With the daily pile empty, the key spent has to come from the shop's: 2 - 1 = 1, which is
    // then also the total.
    Hub::SetDungeonKey(0);
    Hub::AddDungeonKeyShop(2);
    Hub::SpendDungeonKey(1);
    EXPECT_EQ(Hub::GetDungeonKeyShopAmount(), 1);
    EXPECT_EQ(Hub::GetTotalDungeonKeyAmount(), 1);
}

TEST_F(EconomyTest, BoostsMultiplyAndEndOnTime) {
    using StopwatchLib::Stopwatch;
    while (!Stopwatch::IsInitialized()) Play(0.1);
    Hub::GetOfferEffect.Add(&IncomeOffer);
    // The two boosts overlap: 2 * 3 = 6 while both run, 3 once the 4 seconds are over, and 1 after
    // the 8. The checks come at 1.1, 5.1 and 9.1 seconds, clear of both ends.
    Stopwatch::Create("ProfitX2", TimeSpan::FromSeconds(4));
    Stopwatch::Create("IncomeBoost", TimeSpan::FromSeconds(8));
    Play(1.1);
    EXPECT_EQ(Boosters::BoostManager::TotalMutiplier, 6);
    Play(4);
    EXPECT_EQ(Boosters::BoostManager::TotalMutiplier, 3);
    Play(4);
    EXPECT_EQ(Boosters::BoostManager::TotalMutiplier, 1);
    // Otherwise IncomeOffer would go on answering for the tests that follow.
    Hub::GetOfferEffect.RemoveAll();
}

TEST_F(EconomyTest, GeneratorsAreBoughtOnTheirPanel) {
    Hub::AddSoftCurrency(1000 - Money());
    Hub::ChangeScreen(ScreenType::UpgradeQuest);
    Play(0.5);
    const SceneObject& sections = Find("UpgradeQuest/Panel/Sections");
    ASSERT_EQ(sections.Children().size(), 3u);
    const std::vector<UpgradeQuest_A>& quests = Generators().GetCurrentLevelQuests();
    const SceneObject& shift = *sections.Children()[0];
    EXPECT_TRUE(Taps::Press(*shift.Find("button")));
    EXPECT_EQ(shift.Find("levelText")->GetComponent<Label>()->Text(), "Lv 1");
    // New players get the first for nothing.
    EXPECT_EQ(Money(), 1000);
    // Sections stand in the order of the quests, so child 1 costs what quests[1] says. It is the
    // first purchase here that takes money.
    EXPECT_TRUE(Taps::Press(*sections.Children()[1]->Find("button")));
    EXPECT_EQ(Money(), 1000 - quests[1].UnlockCost);
}

TEST_F(EconomyTest, NoUpgradeSaysThatItGaveNothingToTheFormulaCar) {
    Hub::AddSoftCurrency(1e4);
    Hub::FormulaActive = true;
    // Raised after the flag, so that whoever listens already finds the formula car active.
    Hub::RewardedEffectStatusChanged();
    EXPECT_TRUE(Taps::Press("Idle/Panel/Upgrades/TopSpeed"));
    EXPECT_EQ(TextOf("Idle/Panel/Upgrades/TopSpeed/levelText"), "Level 2");
    EXPECT_EQ(TextOf("Idle/Panel/Upgrades/TopSpeed/Gain"), "");
}

TEST_F(EconomyTest, TheFormulaCarStandsInForThePlayersForAsLongAsItsBoostLasts) {
    const auto& car = *Container::Root().Find<Mechanic::Car::ICarContext>("Player");
    const auto isFormulaShown = [] { return World::Find<F1::F1WheelsParent>() != nullptr; };
    // Sets the flag before raising the event, because listeners may read it. The condition picks
    // which of the two events is called.
    const auto boost = [](bool on) {
        Hub::FormulaActive = on;
        (on ? Hub::RewardedEffectActivated : Hub::RewardedOfferCounterExpired)(OfferType::F1);
    };
    // No frame passes between on and off, so the formula car is called off before it can arrive,
    // and the player's own must be left standing.
    boost(true);
    boost(false);  // before it has come
    Play(1);
    EXPECT_TRUE(car.Car->IsActive());
    // Runs twice to show that the swap can be repeated, and that the player's car comes back at
    // its full size each time.
    for (int times = 0; times < 2; times++) {
        boost(true);
        Play(1);
        EXPECT_FALSE(car.Car->IsActive());
        EXPECT_TRUE(isFormulaShown());
        boost(false);
        Play(1);
        EXPECT_TRUE(car.Car->IsActive());
        EXPECT_FALSE(isFormulaShown());
        EXPECT_EQ(car.Car->transform.LocalScale().x, 1);
    }
    boost(true);
    Play(1);
    Hub::StartIdleWithNewCar();  // it doesn't drive inside the new one
    Play(6);
    // Looked up again, because the new car may come with a context of its own. It has to stay
    // hidden while the formula car takes over its place.
    const auto& newCar = *Container::Root().Find<Mechanic::Car::ICarContext>("Player");
    EXPECT_FALSE(newCar.Car->IsActive());
    EXPECT_TRUE(isFormulaShown());
}

TEST_F(EconomyTest, ARewardIsPaidAtOnceAndItsCounterOnlyGoesUpWhileTheCarEarns) {
    // The wrench icon's handler is only borrowed as a starting point; the type set next decides
    // what flies and which balance is paid.
    auto& fly = *Find("Idle/Panel/Upgrades/Stamina/Wrench").GetComponent<ICurrencyFlyActionHandler>();
    fly.SetCurrencyType(RewardType::Money);
    fly.ChangeCurrencyAmount(10);
    Hold(true);
    Play(1);
    const double before = Money();
    EXPECT_TRUE(fly.HandleCurrencyFly(500, true));
    // Exact even with the throttle held, since no frame has run in between for the car to earn in.
    EXPECT_EQ(Money(), before + 500);
    int shown = 0;
    // Covers 2.5 seconds, with the second reward starting at 0.5. The car's income and both
    // flights push the same counter, which must never step back, must not show the 500 in the
    // first frame, and must end on the balance.
    for (int frame = 0; frame < 150; frame++) {
        if (frame == 30) fly.HandleCurrencyFly(300, true);  // the first one is still on its way
        Play(1.0 / 60);
        const int now = std::stoi(TextOf("Idle/Panel/Money"));
        EXPECT_GE(now, shown);
        if (frame == 0) EXPECT_LT(now, 500);
        shown = now;
    }
    EXPECT_EQ(shown, std::floor(Money()));
}

TEST_F(EconomyTest, IconsLandOneAfterAnotherAndQueuedRewardsStartOneAfterAnother) {
    auto& fly = *Find("Idle/Panel/Upgrades/Stamina/Wrench").GetComponent<ICurrencyFlyActionHandler>();
    fly.SetCurrencyType(RewardType::Gold);
    fly.ChangeCurrencyAmount(25);  // 20 at most
    int landed = 0;
    fly.HandleCurrencyFly(3, true, {.everyFlyComplete = [&landed] { landed++; }});
    Play(3);
    EXPECT_EQ(landed, 20);

    fly.ChangeCurrencyAmount(10);
    double time = 0;
    std::vector<double> ends;
    const auto end = [&] { ends.push_back(time); };
    // Each queued reward starts 0.1 seconds after the one before and takes about 1.5, so the ends
    // are expected near 1.6, 1.7 and 1.8. Together with the first reward that makes 3 + 3 * 3 = 12
    // gold.
    for (int times = 0; times < 3; times++) fly.QueueCurrencyFly(3, true, {.onComplete = end, .delay = 0.1f});
    for (; time < 3; time += 1.0 / 60) Play(1.0 / 60);
    ASSERT_EQ(ends.size(), 3u);
    for (size_t i = 0; i < 3; i++) EXPECT_NEAR(ends[i], 1.5 + 0.1 * static_cast<double>(i + 1), 0.15);
    EXPECT_EQ(TextOf("Idle/Panel/Gold"), "12");
}

TEST_F(EconomyTest, WhatIsCalledOffShowsAtOnceAndTheNextStillFlies) {
    auto& fly = *Find("Idle/Panel/Upgrades/Stamina/Wrench").GetComponent<ICurrencyFlyActionHandler>();
    int landed = 0;
    fly.Pay(RewardType::Gold, 5, 5, {.everyFlyComplete = [&landed] { landed++; }});
    Play(0.5);
    EXPECT_EQ(TextOf("Idle/Panel/Gold"), "0");
    // Cancelling must bring the counter up to the balance without waiting for a frame, and the
    // icons it removes must not report that they landed. The next payment still has to fly: its
    // gold is missing after 0.5 seconds and there after 1.5.
    Container::Root().Find<CurrencyFlyAnimatorService>()->CancelAnimation();
    EXPECT_EQ(TextOf("Idle/Panel/Gold"), "5");
    Play(3);
    EXPECT_EQ(landed, 0);
    fly.Pay(RewardType::Gold, 1);
    Play(0.5);
    EXPECT_EQ(TextOf("Idle/Panel/Gold"), "5");
    Play(1);
    EXPECT_EQ(TextOf("Idle/Panel/Gold"), "6");
}

TEST_F(EconomyTest, ABagShowsOnceItHasLandedWhateverLandsBefore) {
    auto& fly = *Find("Idle/Panel/Upgrades/Stamina/Wrench").GetComponent<ICurrencyFlyActionHandler>();
    fly.Pay(RewardType::Gold, 1);
    Play(0.4);
    // Starts 0.4 seconds after the gold. At 1.0 the gold has landed and the chest is still on its
    // way, so the landing of one must not reveal the other; at 1.6 both are there.
    fly.Pay(RewardType::DriverChestRare, 1);
    Play(0.6);
    EXPECT_EQ(TextOf("Idle/Panel/Gold"), "1");
    EXPECT_FALSE(World::FindObject("Idle/Panel/DriverChests/Body"));
    Play(0.6);
    EXPECT_EQ(TextOf("Idle/Panel/DriverChests/Body/Count"), "x1");
}

TEST_F(EconomyTest, AWonRaceGoesOnWhereNothingCanFly) {
    Copy(Assets::Load<Template>("economy/RaceRewards")->Root());  // no screen, so no counter either
    Hub::RewardProcessCompleted.Add(&CountShown);
    const IAP::IAPRewardMap reward{.rewardType = RewardType::Gold, .quantity = 40};
    // Completion has to be announced within this call, though there is no counter to fly to, or
    // whoever waits for it would be stuck. Showing the reward doesn't pay it, so the gold stays at
    // 0.
    Hub::ShowReward(&reward, true);
    EXPECT_EQ(Hub::GetHardCurrency(), 0);
    EXPECT_EQ(rewardsShown, 1);
}
