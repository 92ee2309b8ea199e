/*
 * Plays the offers, boosts, investors and the pay for time away as a player meets them, by taps,
 * screen changes and waiting. The fixture starts each test on the road with the second car
 * reached; a test then unlocks the features it needs and plays up to the moment in question. Many
 * tests take away a screen, or the whole game, between the claim and the payment, because neither
 * may depend on what is visible. The seconds passed to Play are chosen to fall just before or just
 * after a change, so they belong together with the durations in the content.
 */
#include <stdexcept>

#include "GameTest.h"
#include "LiveEvent.h"
#include "core/data/rewards/OfferData.h"
#include "core/hub/FreeMoment.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/FormulaCar.h"
#include "core/hub/events/Offers.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tutorials.h"
#include "core/interfaces/IFeatureDataProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/time/Orrick.h"
#include "core/time/Stopwatch.h"
#include "core/util/CurrencyFormatter.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "economy/income/BoostManager.h"
#include "offers/boosts/RewardedItem.h"
#include "offers/cycle/RewardedOfferDatabaseSO.h"
#include "offers/investors/InvestorManager.h"
#include "offers/panels/InfoPopup.h"
#include "offers/panels/OfferPanels.h"
#include "platform/assets/ContentReader.h"
#include "platform/injection/Container.h"
#include "platform/input/Input.h"
#include "platform/storage/Preferences.h"
#include "platform/text/Format.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/Image.h"
#include "platform/ui/RectTransform.h"

namespace Hub = Managers::EventManager;
using StopwatchLib::Stopwatch;

namespace {

struct OfferTest : GameTest {
    OfferTest() { BeginWithTheSecondCar(); }
    // Apart from the constructor, because a test that restarts the game has to do it again.
    void BeginWithTheSecondCar() {
        PlayToTheRoad();
        Get<GenericParameter<int>>("ReachedMaxLevelID").SetValue(2);
    }
    // Read before the body of the constructor runs, so the database must already be there once
    // GameTest is built.
    const float untilOffers = Container::Root().Find<RewardedOfferDatabaseSO>()->betweenOffersDelay;
    // Makes an object from JSON as the content would. It is woken last, when it already hangs
    // under its parent, so that its components find their surroundings on waking.
    static SceneObject& Build(const char* text, SceneObject* parent = nullptr) {
        ContentReader reader("test");
        SceneObject& object = reader.BuildObject(Json::Parse(text), World::ActiveScene());
        reader.Report();
        if (parent) object.SetParent(parent, false);
        World::Wake({&object});
        return object;
    }
    /// One of the boosts that other games have at the left, beside the formula car.
    static void AddStaminaBoost() {
        SceneObject& boost = Build(R"({
            "name": "DoubleStamina", "template": "offers/BoostItem",
            "components": [{ "type": "RewardedItem", "offerRewardedType": "DoubleStamina", "rewardedTimerKey": "DoubleStaminaItem" }]
        })",
                                   &Find("Idle/Panel/Boosts"));
        // Being a child of the panel is not all: the panel also keeps a list of its items, and the
        // new one is entered there.
        World::Find<RewardedSystem::LeftRewardedPanel>()->rewardedItems.emplace_back(
            boost.GetComponent<RewardedSystem::RewardedItem>());
    }
    static void Unlock(FeatureType feature) {
        Container::Root().Find<Interfaces::IFeatureDataProvider>()->FeatureUnlocked(feature);
    }
    static size_t Offers() {
        size_t shown = 0;
        // Slots that are switched off remain as children, so just the active ones count.
        for (const SceneObject* offer : Find("Idle/Panel/Offers").Children()) shown += offer->IsActiveSelf();
        return shown;
    }
    // Both side offers exist all the time and slide in and out. So their position tells whether
    // one is up, not whether it is active.
    static bool IsSideOfferUp() {
        for (const char* offer : {"Money", "Gold"}) {
            const auto& rect = RectTransform::On(*Find("Idle/Panel/InvestorOffers").Find(offer));
            if (rect.AnchoredPosition().x < 1) return true;
        }
        return false;
    }
    static SceneObject& FirstOffer() {
        for (SceneObject* offer : Find("Idle/Panel/Offers").Children())
            if (offer->IsActiveSelf()) return *offer;
        // A clear failure of the test instead of a null that would crash later.
        throw std::runtime_error("There is no offer");
    }
};

}  // namespace

TEST_F(OfferTest, OffersComeWaitWhileTheyAreReadAndGoAgain) {
    Play(8);
    EXPECT_EQ(Offers(), 0u);  // not before the shop is open
    Unlock(FeatureType::Shop);
    // One second short of the delay, and then one second past it: the offer must come in between.
    Play(untilOffers - 1);
    EXPECT_EQ(Offers(), 0u);
    Play(2);
    EXPECT_EQ(Offers(), 1u);

    Play(18.7);  // in its last second
    EXPECT_TRUE(Taps::Press(*FirstOffer().Find("Face")));
    Container::Root().Find<GenericParameter<bool>>("AutoBot")->SetValue(true);
    // Longer than the offer had left, yet it is still there: its time stands still while it is
    // read.
    Play(30);  // while the autopilot drives and rests
    EXPECT_TRUE(Hub::OffersPaused());
    EXPECT_EQ(Offers(), 1u);
    // A tap at this height closes what was opened, and the time of the offers goes on.
    Taps::Tap(Input::ScreenSize() * glm::vec2(0.5f, 0.65f));
    EXPECT_FALSE(Hub::OffersPaused());
    const auto& offer = FirstOffer().Need<OfferSlot>();
    // Frame by frame, to stop on the very frame in which the offer starts to leave. A step of a
    // second would miss it. The bound of 21 seconds keeps a stuck offer from hanging the test.
    for (int frame = 0; frame < 21 * 60 && !offer.IsLeaving(); frame++) Play(1.0 / 60);
    EXPECT_TRUE(Taps::Press(*FirstOffer().Find("Face")));  // a moment too late
    Play(1);
    // The late tap must not open anything, or the offers would stay paused with nothing left to
    // close.
    EXPECT_FALSE(Hub::OffersPaused());
    EXPECT_EQ(Offers(), 0u);
}

TEST_F(OfferTest, AnalyticsKnowEachAdFromItsStart) {
    // References, so they show each new value without being asked for again.
    const auto& ad = Get<GenericParameter<std::string>>("adName").Value();
    const auto& offer = Get<GenericParameter<std::string>>("offerName").Value();
    Preferences::Set("IsFirstInvestorOfferGiven", 1);
    Unlock(FeatureType::Shop);
    Unlock(FeatureType::Garage);
    Play(untilOffers + 8);
    EXPECT_TRUE(Taps::Press(*FirstOffer().Find("Face")));
    Play(0.5);
    EXPECT_TRUE(Taps::Press(World::Find<InfoPopup>()->claimButton->Object()));
    EXPECT_TRUE(ad.ends_with("Offer"));
    EXPECT_NE(offer, "");
    Play(5);
    EXPECT_TRUE(Taps::Press("Idle/Panel/Boosts/IncomeBoost/Face"));
    // The boost's ad has a name of its own and belongs to no offer. The name of the offer before
    // it must be gone, or this ad would be counted for that one.
    EXPECT_EQ(ad, "rwIdleIncomex2");
    EXPECT_EQ(offer, "");
}

TEST_F(OfferTest, WhoLooksElsewhereFindsTheInvestorsOfferAgain) {
    Unlock(FeatureType::Garage);
    for (int second = 0; second < 300 && !IsSideOfferUp(); second++) {
        Play(1);
        // In seconds 0, 20, 40 and so on he looks at another screen for a moment. This must not
        // keep the offer from ever coming.
        if (second % 20 > 0) continue;
        Hub::ChangeScreen(ScreenType::CardUpgradeScreen);
        Play(1);
        Hub::ChangeScreen(ScreenType::Idle);
    }
    ASSERT_TRUE(IsSideOfferUp());
    Hub::ChangeScreen(ScreenType::CardUpgradeScreen);
    Play(2);
    Hub::ChangeScreen(ScreenType::Idle);
    Play(1);
    EXPECT_TRUE(IsSideOfferUp());
    // The same by way of the garage, which is entered and left by its buttons.
    for (const char* button : {"Idle/Panel/GarageButton", "Garage/Panel/Leave"}) {
        EXPECT_TRUE(Taps::Press(button));
        Play(1);
    }
    EXPECT_TRUE(IsSideOfferUp());
}

TEST_F(OfferTest, AnAdPaysThoughItsScreenIsGone) {
    Play(6);  // until there is an ad
    // As if the present had been given, so that the button leads to an ad.
    Preferences::Set("IsFirstInvestorOfferGiven", 1);
    Hub::ChangeScreen(ScreenType::Investor);
    Play(0.5);
    const double money = Hub::GetSoftCurrency(), gold = Hub::GetHardCurrency();
    EXPECT_TRUE(Taps::Press("Investor/Panel/claimButton"));
    // The ad is running now. Its reward must not hang on the screen that started it.
    World::DestroyNow(World::FindObject("Investor"));
    Play(5);
    // The investor may bring either currency, so one of them has to rise.
    EXPECT_TRUE(Hub::GetSoftCurrency() > money || Hub::GetHardCurrency() > gold);

    Hub::ChangeScreen(ScreenType::InvestorBooster);
    Play(0.5);
    EXPECT_TRUE(Taps::Press("InvestorBooster/Panel/claimButton"));
    // Here the road goes too, and the boost must start without it.
    World::DestroyNow(World::FindObject("Idle"));
    Play(5);
    EXPECT_TRUE(Stopwatch::Has("IncomeBoost"));

    Hub::TriggerOfflineEarningMaxTime();
    Play(0.5);
    // Read while the panel is open, before the button settles the account.
    const double before = Hub::GetSoftCurrency(), reward = Hub::GetOfflineEarningReward();
    EXPECT_TRUE(Taps::Press("OfflineEarning/Panel/rewardedButton"));
    World::DestroyNow(World::FindObject("OfflineEarning"));
    Play(5);
    // The ad pays three times the plain reward. A hundredth of it is left for what the road earns
    // meanwhile.
    EXPECT_NEAR(Hub::GetSoftCurrency(), before + 3 * reward, reward / 100);
}

TEST_F(OfferTest, AnAdPaysThoughAnotherEventHasReplacedTheRoad) {
    Unlock(FeatureType::Garage);
    Play(6);  // until there is an ad
    EXPECT_TRUE(Taps::Press("Idle/Panel/Boosts/F1/Default"));
    // The ad was started from this road. The next line brings a new one, which knows nothing of
    // the tap.
    World::DestroyNow(World::FindObject("Idle"));
    Hub::ChangeScreen(ScreenType::Idle);
    Play(5);
    EXPECT_TRUE(Hub::FormulaActive);
}

TEST_F(OfferTest, ABoostEndsThoughNobodySeesIt) {
    Unlock(FeatureType::Garage);
    Play(6);  // until there is an ad
    EXPECT_TRUE(Taps::Press("Idle/Panel/Boosts/F1/Default"));
    Play(4);  // the ad
    EXPECT_TRUE(Hub::FormulaActive);
    // No screen is left that could notice the end of the boost.
    Hub::CleanLoadedScreens();
    Play(100);
    Hub::ChangeScreen(ScreenType::Idle);
    Play(5);
    // The new road must find the time used up and not start the car's boost afresh.
    EXPECT_FALSE(Hub::FormulaActive);
}

TEST_F(OfferTest, AClaimedBoostHasItsEffectUntilItsTimeIsUp) {
    const OfferData boost{.type = OfferType::IncomeBoost, .counterDuration = 10};
    while (!Stopwatch::IsInitialized()) Play(0.1);
    // The effect is a factor, so 1 means that nothing is running.
    EXPECT_EQ(Hub::GetOfferEffect(OfferType::IncomeBoost), 1);
    Hub::RewardedOfferClaimed(&boost);
    EXPECT_EQ(Hub::GetOfferEffect(OfferType::IncomeBoost), 2);
    Play(5);
    // Another part of the game lengthens it, and a shorter one takes nothing away.
    Stopwatch::Create("IncomeBoost", TimeSpan::FromSeconds(20));
    // About 20 seconds are left and this offer has 10. The longer time must stay.
    Hub::RewardedOfferClaimed(&boost);
    // Past the 10 seconds of the second claim but within the 20, so it still doubles.
    Play(15);
    EXPECT_EQ(Hub::GetOfferEffect(OfferType::IncomeBoost), 2);
    // Now 22 seconds since it was lengthened, so it is over.
    Play(7);
    EXPECT_EQ(Hub::GetOfferEffect(OfferType::IncomeBoost), 1);
}

TEST_F(OfferTest, ATakenOfferMakesRoomForTheNextEvenOfItsKind) {
    Unlock(FeatureType::Shop);
    Play(untilOffers + 2);
    for (const auto type : {OfferType::Cash, OfferType::DoubleStamina, OfferType::PerformanceBoost}) {
        // Static, so that its address stays good after the loop, while the offer is running.
        static OfferData taken;
        taken = {.type = type, .counterDuration = 60};
        // Which kind came up is left to chance, so the loop looks for the one that is there.
        if (!Hub::IsOfferActive(type)) continue;
        Hub::RewardedOfferClaimed(&taken);
        // One is taken and no more: the next may already be standing in its place.
        break;
    }
    Play(1);
    // Exactly one again: the taken one has gone and another has come without the usual delay.
    EXPECT_EQ(Offers(), 1u);
}

TEST_F(OfferTest, OffersOfOneEffectDoNotEndEachOther) {
    Unlock(FeatureType::Garage);
    AddStaminaBoost();
    Play(6);  // until there is an ad
    EXPECT_TRUE(Taps::Press("Idle/Panel/Boosts/DoubleStamina/Default"));
    Play(4);  // the ad; then it lasts a minute
    const auto claim = [](float seconds) {
        static OfferData offer;  // as content keeps its offers, to the end
        offer = {.type = OfferType::DoubleStamina, .counterDuration = seconds};
        Hub::RewardedOfferClaimed(&offer);
    };
    // Ten seconds beside the ad's minute. After 15 the offer is over, but the minute still doubles
    // the effect.
    claim(10);
    Play(15);
    EXPECT_EQ(Hub::GetOfferEffect(OfferType::DoubleStamina), 2);
    // Now the other way round: 50 seconds on, the ad's minute has run out and this offer has about
    // 10 left.
    claim(60);
    Play(50);
    EXPECT_EQ(Hub::GetOfferEffect(OfferType::DoubleStamina), 2);
    // 65 seconds after the last claim nothing is left of either.
    Play(15);
    EXPECT_EQ(Hub::GetOfferEffect(OfferType::DoubleStamina), 1);
}

TEST_F(OfferTest, AnAdAddsToTheIncomeBoostWhichWaitsWhileNobodySeesIt) {
    Unlock(FeatureType::Garage);
    Play(6);  // until there is an ad
    // Looks the countdown up each time, so it gives the time at the moment of the call.
    const auto left = [] { return Stopwatch::Get("IncomeBoost")->RemainingTime().TotalSeconds(); };
    Stopwatch::Create("IncomeBoost", TimeSpan::FromSeconds(45));
    EXPECT_TRUE(Taps::Press("Idle/Panel/Boosts/IncomeBoost/Face"));
    Play(4);  // the ad
    const double extended = left();
    // The ad adds 150 seconds to what was left instead of starting anew: 45 - 4 + 150 is 191.
    EXPECT_NEAR(extended, 45 - 4 + 150, 2);
    EXPECT_EQ(Boosters::BoostManager::TotalMutiplier, 2);
    const auto isFramed = [] { return Find("Idle/Panel/Money").Find("Boosted")->IsActiveSelf(); };
    EXPECT_TRUE(isFramed());
    Play(extended / 2);
    Hub::ChangeScreen(ScreenType::CardUpgradeScreen);
    // Away for as long as the whole boost. If its time ran on, nothing would be left.
    Play(extended);
    Hub::ChangeScreen(ScreenType::Idle);
    // Still the half that was there when he went.
    EXPECT_NEAR(left(), extended / 2, 1);
    Play(0.1);
    // The ring shows the share of the lengthened time: half of it, not half of the first 45
    // seconds.
    EXPECT_NEAR(Find("Idle/Panel/Boosts/IncomeBoost/Face/Left").Need<Image>().FillAmount(), 0.5, 0.02);
    const auto clock = [] { return RectTransform::On(Find("Idle/Panel/Boost")).AnchoredPosition().x; };
    Play(2);
    EXPECT_GT(clock(), 0);
    // Twice what is left, so the boost ends for certain.
    Play(extended);
    EXPECT_LT(clock(), 0);  // out of sight
    EXPECT_FALSE(isFramed());
    EXPECT_EQ(Hub::GetOfferEffect(OfferType::IncomeBoost), 1);
}

TEST_F(OfferTest, TheMoneyIsFramedAsSoonAsTheTimeIsKnown) {
    const auto isFramed = [] { return Find("Idle/Panel/Money").Find("Boosted")->IsActiveSelf(); };
    Stopwatch::Create("IncomeBoost", TimeSpan::FromSeconds(60));
    // As at the start of a game whose time service is slow.
    World::DestroyNow(&World::Find<Stopwatch>()->Object());
    // The road is made anew while there is no stopwatch, so it cannot know of the boost when it
    // wakes.
    Hub::CleanLoadedScreens();
    Hub::ChangeScreen(ScreenType::Idle);
    Build(R"({ "name": "Offers", "components": [{ "type": "OfferEffectController" }] })");
    Play(1);
    EXPECT_FALSE(isFramed());
    // The time service is ready at last. The boost was not created again, so it must be found from
    // before, and the frame must follow without a change of screen.
    SceneObject::New("Countdowns").AddComponent<Stopwatch>();
    Play(0.1);
    EXPECT_TRUE(isFramed());
}

TEST_F(OfferTest, AnEffectGoesOnAfterTheGameWasClosed) {
    Unlock(FeatureType::Shop);
    Play(7);
    const OfferData offer{.type = OfferType::DoubleStamina, .counterDuration = 60};
    Hub::RewardedOfferClaimed(&offer);
    // The claim has to be in the saved data by now, for the game begins again from there.
    Restart();
    PlayToTheRoad();
    Play(1);
    const std::string counter = "Idle/Panel/Effects/CounterSlot(Clone)/Body/Header",
                      timer = "Idle/Panel/Effects/CounterSlot(Clone)/Body/Timer";
    EXPECT_EQ(TextOf(counter), "Stamina");
    // The counter goes with its screen, and the new road has to build it again from what is
    // running.
    Hub::CleanLoadedScreens();  // on the way to another world and back
    Hub::ChangeScreen(ScreenType::Idle);
    Play(1);
    EXPECT_EQ(TextOf(counter), "Stamina");
    Hub::ChangeScreen(ScreenType::Shop);
    // The time runs on in the shop, and the label must not show where it stood before.
    Play(20);
    Hub::ChangeScreen(ScreenType::Idle);
    const TimeSpan left = Hub::GetRemainingCounterTime(OfferType::DoubleStamina);
    // Less than a minute is left, so the seconds are all that changes: 7 would read 00:07.
    EXPECT_EQ(TextOf(timer), Text::Format("00:{0:D2}", left.Seconds()));
    EXPECT_EQ(Hub::GetOfferEffect(OfferType::DoubleStamina), 2);
}

TEST_F(OfferTest, TimeAwayCountsFromEighteenMinutesOn) {
    // Just below and just above the eighteen minutes: the first brings no panel, the second does.
    for (const auto& [minutes, popup] :
         {std::pair(17.8, ScreenType::None), {18.2, ScreenType::OfflineEarning}}) {
        while (!OrrickSDK::Orrick::IsInitialized()) Play(0.1);
        // The moment of leaving is moved back instead of waiting; the restart then finds it.
        Preferences::Set("OfflineEarning_LastExitTime",
                         ToText(OrrickSDK::Orrick::GetTime() - TimeSpan::FromMinutes(minutes)));
        Restart();
        PlayToTheRoad();
        // The finger goes down and stays there over the next check.
        Input::TouchChanged(1, TouchPhase::Began, Input::ScreenSize() * 0.5f);
        Play(0.2);
        EXPECT_EQ(Hub::RecentPopupScreen, ScreenType::None);  // nothing comes in the middle of his first pull
        Input::TouchChanged(1, TouchPhase::Ended, Input::ScreenSize() * 0.5f);
        // Once he has let go, there is time for the panel to come, or to show that it does not.
        Play(7);
        EXPECT_EQ(Hub::RecentPopupScreen, popup) << minutes;
    }
}

TEST_F(OfferTest, ANightInTheBackgroundPaysToo) {
    Play(40);
    // In hours: 0.2 is 12 minutes and too short, 0.5 is 30 and enough.
    for (const auto& [hours, popup] : {std::pair(0.2, ScreenType::None), {0.5, ScreenType::OfflineEarning}}) {
        PutAway(hours * 3600);
        Play(7);
        EXPECT_EQ(Hub::RecentPopupScreen, popup) << hours;
    }
    PutAway(6 * 3600.0);  // before he collects
    // Six hours on top of the half hour still count as two, the most that is paid.
    EXPECT_EQ(TextOf("OfflineEarning/Panel/timeText"), "2h/2h");
    // The panel is pushed aside unpaid. It must come back by itself with the same time.
    Hub::ChangeScreen(ScreenType::Idle);  // something takes its place
    DriveFor();
    Play(1);
    EXPECT_EQ(TextOf("OfflineEarning/Panel/timeText"), "2h/2h");
    EXPECT_TRUE(Taps::Press("OfflineEarning/Panel/noButton"));
    DriveFor();
    // The panel asks for a free moment while something is owed. That another can have it shows
    // that it has stopped asking.
    EXPECT_TRUE(TakeFreeMoment(Visitor::Owned));  // it takes none any more
    Play(1);
    EXPECT_EQ(Hub::RecentPopupScreen, ScreenType::None);
    // Collecting starts the count again, so little more than the last seconds may be there.
    EXPECT_LT(Hub::GetOfflineEarningTime().TotalMinutes(), 1);
}

TEST_F(OfferTest, TimeAwayIsPaidAtHomeUnlessHeSleptAbroad) {
    Play(40);
    constexpr double night = 6 * 3600;
    PutAway(night);
    // He leaves before the panel at home has come, so the night is still unpaid.
    EnterWeekend();
    Play(30);
    // It belongs to the road at home, so half a minute abroad brings nothing.
    EXPECT_EQ(Hub::RecentPopupScreen, ScreenType::None);
    LeaveWeekend();
    Play(3);
    DriveFor();
    Play(1);
    // Back home it is offered after all. Pressing the button also settles it, so that the next
    // night stands alone.
    EXPECT_TRUE(Taps::Press("OfflineEarning/Panel/noButton"));
    EnterWeekend();
    Play(5);
    // This time he was away while the weekend was open, so it is paid there.
    PutAway(night);
    Play(5);
    EXPECT_EQ(Hub::RecentPopupScreen, ScreenType::OfflineEarning);
}

TEST_F(OfferTest, TimeAwayPaysOnceAndNoClosedScreenLosesIt) {
    while (!Stopwatch::IsInitialized()) Play(0.1);
    Hub::TriggerOfflineEarningMaxTime();
    Play(0.5);
    EXPECT_EQ(TextOf("OfflineEarning/Panel/timeText"), "2h/2h");
    const double before = Hub::GetSoftCurrency();
    // Read before the press, for afterwards there is nothing owed and the reward would be close to
    // 0.
    const double reward = Hub::GetOfflineEarningReward();
    EXPECT_GT(reward, 0);
    EXPECT_TRUE(Taps::Press("OfflineEarning/Panel/noButton"));
    EXPECT_NEAR(Hub::GetSoftCurrency(), before + reward,
                reward / 1000);  // though its icons have not left yet
    // Takes the flying icons away with their screen. The money was paid at the press, so the
    // balance may neither lose it nor get it a second time.
    Hub::CleanLoadedScreens();
    Play(3);
    EXPECT_NEAR(Hub::GetSoftCurrency(), before + reward, reward / 1000);
    EXPECT_LT(Hub::GetOfflineEarningTime().TotalMinutes(), 1);

    Hub::ChangeScreen(ScreenType::Idle);
    Play(5);  // until there is an ad
    Hub::TriggerOfflineEarningMaxTime();
    Play(0.5);
    EXPECT_TRUE(Taps::Press("OfflineEarning/Panel/rewardedButton"));
    Play(5);  // the ad
    // One reward from the first button and three from the ad make four.
    EXPECT_NEAR(Hub::GetSoftCurrency(), before + 4 * reward, reward / 1000);
}

TEST_F(OfferTest, WhatLandsWhileAnotherScreenShowsIsInTheCounterAfterwards) {
    while (!Stopwatch::IsInitialized()) Play(0.1);
    Hub::TriggerOfflineEarningMaxTime();
    Play(0.5);
    EXPECT_TRUE(Taps::Press("OfflineEarning/Panel/noButton"));
    // Long enough for the icons to set out, but not to land.
    Play(0.3);
    Hub::ChangeScreen(ScreenType::CardUpgradeScreen);
    Play(5);
    Hub::ChangeScreen(ScreenType::Idle);
    // A change that makes the counter write itself anew. It must then show the full balance, with
    // what landed unseen.
    Hub::AddSoftCurrency(1e6);
    Play(0.1);
    EXPECT_EQ(TextOf("Idle/Panel/Money"), Utilities::CurrencyFormatter::Format(Hub::GetSoftCurrency()));
}

TEST_F(OfferTest, TheIncomeButtonTellsWhatAllBoostsMakeOfItTogether) {
    const SceneObject& factor = Find("Idle/Panel/Income/Boost");
    // Without a boost the label is still there, but fully transparent.
    EXPECT_EQ(factor.GetComponent<CanvasGroup>()->Alpha(), 0);
    for (const char* boost : {"ProfitX2", "ProfitX5"}) Stopwatch::Create(boost, TimeSpan::FromSeconds(60));
    Play(1.5);
    EXPECT_EQ(factor.GetComponent<CanvasGroup>()->Alpha(), 1);
    // The factors are multiplied: 2 times 5 is 10, where a sum would give 7.
    EXPECT_EQ(factor.GetComponent<Label>()->Text(), "x10");
}

TEST_F(OfferTest, BoostsForAdsRunOnlyWhileThePlayerSeesThemAndTheFormulaCarRunsAlone) {
    Unlock(FeatureType::Garage);
    AddStaminaBoost();
    Play(6);  // until there is an ad
    EXPECT_TRUE(Taps::Press("Idle/Panel/Boosts/DoubleStamina/Default"));
    Play(4);  // the ad
    EXPECT_EQ(Hub::GetOfferEffect(OfferType::DoubleStamina), 2);
    // The formula car is not offered beside another boost.
    EXPECT_EQ(World::FindObject("Idle/Panel/Boosts/F1"), nullptr);
    Play(10);
    const std::string left = TextOf("Idle/Panel/Boosts/DoubleStamina/Active/Time");
    // A popup over the road is enough to stop the boost.
    Hub::ChangeScreen(ScreenType::Booster);
    Play(10);
    Hub::HidePopupScreen(ScreenType::Booster);
    // Compared as text and at once, before another frame can take a second off.
    EXPECT_EQ(TextOf("Idle/Panel/Boosts/DoubleStamina/Active/Time"), left);
    // More than the whole minute, so the boost ends in spite of the pause.
    Play(62);
    EXPECT_EQ(Hub::GetOfferEffect(OfferType::DoubleStamina), 1);

    EXPECT_TRUE(Taps::Press("Idle/Panel/Boosts/F1/Default"));
    Play(4);  // the ad
    EXPECT_TRUE(Hub::FormulaActive);
    // And the other way round: the car hides the other boost.
    EXPECT_EQ(World::FindObject("Idle/Panel/Boosts/DoubleStamina"), nullptr);
    for (int second = 0; second < 70; second++) {
        // Such a popup could open in any second, so it is closed each time, or 70 seconds of play
        // would not be 70 for the car.
        Hub::HidePopupScreen(ScreenType::ChestOfferPopup);  // time stands still behind it
        Play(1);
    }
    EXPECT_FALSE(Hub::FormulaActive);
}

TEST_F(OfferTest, TheRaceCarAndOfferedBoostsKeepApart) {
    const auto isBoostOffered = [] {
        return Hub::IsOfferActive(OfferType::DoubleStamina) ||
               Hub::IsOfferActive(OfferType::PerformanceBoost);
    };
    Unlock(FeatureType::Garage);
    Unlock(FeatureType::Shop);
    for (const auto type : {OfferType::DoubleStamina, OfferType::PerformanceBoost}) {
        const OfferData boost{.type = type, .counterDuration = 10};
        Hub::RewardedOfferClaimed(&boost);
        // Either boost hides the button of the car at once, without a frame in between.
        EXPECT_EQ(World::FindObject("Idle/Panel/Boosts/F1"), nullptr);
        // Two seconds past the end of the boost, so the button has had time to return.
        Play(12);
        EXPECT_NE(World::FindObject("Idle/Panel/Boosts/F1"), nullptr);
    }

    // Which offer comes next is open, so it waits for a boost, up to 500 seconds.
    for (int second = 0; second < 500 && !isBoostOffered(); second++) Play(1);
    ASSERT_TRUE(isBoostOffered());
    // The offer is open and has paused the others when the car is chosen instead.
    EXPECT_TRUE(Taps::Press(*FirstOffer().Find("Face")));
    EXPECT_TRUE(Taps::Press("Idle/Panel/Boosts/F1/Default"));
    Play(5);  // the ad
    ASSERT_TRUE(Hub::FormulaActive);
    // The open offer had to go, and its pause with it. Otherwise no offer would come again.
    EXPECT_FALSE(Hub::OffersPaused());
    // Looks once a second for as long as the car drives. The loop ends with the car's boost.
    for (; Hub::FormulaActive; Play(1)) EXPECT_FALSE(isBoostOffered());
}

TEST_F(OfferTest, AllOffersHaveTheirTurnWhileABoostRuns) {
    // The lessons are finished before the restart, so that the new game starts with them done.
    for (const auto lesson : {TutorialType::FirstUpgrade, TutorialType::FirstTuning})
        Hub::CompleteSpesificTutorial(lesson);
    Restart();  // then investors come
    BeginWithTheSecondCar();
    Unlock(FeatureType::Garage);
    Unlock(FeatureType::Shop);
    Play(untilOffers);
    const auto isInvestorUp = [] {
        return std::ranges::any_of(World::FindAll<InvestorBase>(), &InvestorBase::IsShowing);
    };
    const OfferData boosts[] = {{.type = OfferType::DoubleStamina, .counterDuration = 300},
                                {.type = OfferType::PerformanceBoost, .counterDuration = 300}};
    for (int running = 1; running <= 2; running++) {
        SCOPED_TRACE(running);
        // The second round claims the first boost again, so both have their full 300 seconds.
        for (int i = 0; i < running; i++) Hub::RewardedOfferClaimed(&boosts[i]);
        // With the 270 seconds below this makes 295, so the boosts last until the count is done.
        Play(25);  // what was there has gone
        int investors = 0, sideOffers = 0, timedOffers = 0;
        for (int second = 0; second < 270; second++) {
            // Each truth adds 1, so these are the seconds in which something of that kind could be
            // seen.
            investors += isInvestorUp();
            sideOffers += IsSideOfferUp();
            timedOffers += Offers() > 0;
            Play(1);
        }
        EXPECT_GT(investors, 15);
        EXPECT_GT(sideOffers, 15);
        // Cash alone would come again and again.
        if (running == 1) EXPECT_GT(timedOffers, 15);
        // With both boosts running, Cash would be the one kind left, and it is not offered alone.
        if (running == 2) EXPECT_EQ(timedOffers, 0);
    }
}

TEST_F(OfferTest, AnInvestorGivesThePresentOnceThenWantsAnAd) {
    Hub::ChangeScreen(ScreenType::Investor);
    Play(0.5);
    // The sum of both, since the present may be in either currency.
    const double before = Hub::GetSoftCurrency() + Hub::GetHardCurrency();
    EXPECT_TRUE(Taps::Press("Investor/Panel/claimButton"));
    // No time is played in between: the present is paid by the press itself, without an ad.
    const double after = Hub::GetSoftCurrency() + Hub::GetHardCurrency();
    EXPECT_GT(after, before);
    EXPECT_EQ(Preferences::GetInt("IsFirstInvestorOfferGiven"), 1);
    // Both the present and the note that it was given must outlast the game, or a restart would
    // give it again.
    Restart();
    PlayToTheRoad();
    EXPECT_EQ(Hub::GetSoftCurrency() + Hub::GetHardCurrency(), after);
    Hub::ChangeScreen(ScreenType::Investor);
    Play(0.5);
    EXPECT_TRUE(Find("Investor/Panel/claimButton/Ad").IsActive());
}

TEST_F(OfferTest, InvestorsWaitWhileThePlayerTunes) {
    // The investors stay active and are hidden by transparency, so their state has to be read from
    // there.
    const auto canBeSeen = [] {
        return Find("Idle/Panel/Investors").GetComponent<CanvasGroup>()->Alpha() == 1;
    };
    Hub::OnPanelChanged(PanelType::Tuning);
    // Checked without playing a frame: they must be gone as soon as the panel changes, and back
    // just as fast.
    EXPECT_FALSE(canBeSeen());
    Hub::OnPanelChanged(PanelType::Upgrade);
    EXPECT_TRUE(canBeSeen());
}
