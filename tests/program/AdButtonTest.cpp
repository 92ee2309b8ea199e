/*
 * Puts each ad button of a table through the same scenarios: its ad is watched, closed early,
 * fails, comes late, outlives its screen or never ends. A table row brings a function that opens
 * the place, the path of the button, a function that measures what the player has and the increase
 * to expect. The fixture opens the place, lets the game run and notes the measured amount, and
 * only then does a test press the button with Ask() and compare Gain() with the row. Two tests at
 * the end follow the offline earnings and the investor by hand, where something else happens
 * between press and payment.
 */
#include <functional>

#include "LiveEvent.h"
#include "SeasonedPlayer.h"
#include "core/hub/events/Cards.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/FormulaCar.h"
#include "core/hub/events/Investors.h"
#include "core/hub/events/Offers.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/IChestManager.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/IFeatureDataProvider.h"
#include "core/interfaces/ILevelMoneySettingsProvider.h"
#include "core/interfaces/IRivalFunnelDataProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Cards.h"
#include "core/vocabulary/Offers.h"
#include "core/vocabulary/Races.h"
#include "core/vocabulary/Screens.h"
#include "dungeon/DungeonRewards.h"
#include "platform/app/Frame.h"
#include "platform/partners/TestPartners.h"
#include "platform/storage/Preferences.h"
#include "races/entry/RivalRaces.h"
#include "races/entry/TimeRaces.h"
#include "races/result/RaceResults.h"

namespace Hub = Managers::EventManager;

namespace {

/// A button that shows an ad: how one gets there, and what there is once the ad was watched.
struct AdButton {
    const char* name;
    void (*open)();
    const char* path;
    double (*possession)();
    double gain;
};
// GoogleTest prints a failing parameter with this operator, so a failure shows the button's name
// rather than the bytes of the struct.
std::ostream& operator<<(std::ostream& out, const AdButton& button) { return out << button.name; }

// The lambdas capture nothing, because the fields are plain function pointers. What possession()
// measures may be in any unit, as long as it rises by exactly gain when the ad has paid.
const AdButton buttons[] = {
    {"GoldOfTheDay",
     [] {
         Hub::ChangeScreen(ScreenType::Shop);
         Frame::RunFor(1);
         Taps::Press("Shop/Panel/List/Content/Daily/Row1/Gold/Buy");  // the first is free
     },
     "Shop/Panel/List/Content/Daily/Row1/Gold/Buy", [] { return Hub::GetHardCurrency(); }, 5},
    {"RivalsGold",
     [] {
         Get<GenericParameter<RaceMode>>("RaceMode").SetValue(RaceMode::Rivalry);
         Hub::CachedLevelData = Get<Interfaces::ICurrentLevelProvider>().GetCurrentLevelData();
         auto& ladder = Get<Race::RivalFunnel::Interface::IRivalFunnelDataProvider>();
         Get<Race::RaceResults>().WinAgainstRival(ladder.GetAvailableFunnelData());
     },
     "RaceWinScreen/Panel/Multiply",
     [] {
         const Race::RaceResult& race = *Get<Race::RaceResults>().Latest();
         // The balance is counted in units of this race's reward, so gain is 1 whatever the reward
         // amounts to. With a reward of 20, a rise from 20 to 40 reads as 1 to 2. It needs a
         // recorded race with at least one reward, which open() provides.
         return Hub::GetHardCurrency() / race.rewards.front().RewardAmount;
     },
     1},
    {"NextRace",
     [] {
         // With the cooldown running and no time race on, possession() starts at 0. Otherwise the
         // ad could add nothing that is measured.
         Get<Race::TimeRaces>().BeginCooldown();
         Hub::ChangeScreen(ScreenType::RaceProgressPopup);
     },
     "RaceProgressPopup/Panel/Scores/RaceForAd",
     [] {
         const bool isRacing = Get<GenericParameter<RaceMode>>("RaceMode").Value() == RaceMode::TimeAgainst;
         // Either outcome counts as paid: the race is already on, or the cooldown is over. The
         // value stays at 1 when both hold.
         return isRacing || !Get<Race::TimeRaces>().Cooldown() ? 1.0 : 0.0;
     },
     1},
    {"Dungeon",
     [] {
         Hub::RemoveDungeonKey(2);
         Hub::ChangeScreen(ScreenType::DungeonMenu);
     },
     "DungeonMenu/Panel/Enter",
     [] {
         const int tickets = Get<GenericParameter<int>>("DailyDungeonRWCount").Value();
         // Keys and the daily counter are joined in one number, so that one key more and one on
         // the counter less make the expected 2.
         return Hub::GetTotalDungeonKeyAmount() - tickets;
     },
     2},
    {"BetterChest", [] { Hub::ChangeScreen(ScreenType::ChestOfferPopup); },
     "ChestOfferPopup/Panel/Offers/Rewarded/Claim",
     [] { return static_cast<double>(Get<ChestSystem::IChestManager>().TotalChestCount()); }, 1},
    {"Investor", [] { Hub::ChangeScreen(ScreenType::InvestorBooster); }, "InvestorBooster/Panel/claimButton",
     [] { return Hub::GetOfferStatus(OfferType::IncomeBoost) ? 1.0 : 0.0; }, 1},
    {"RaceCar", [] { Get<Interfaces::IFeatureDataProvider>().FeatureUnlocked(FeatureType::Garage); },
     "Idle/Panel/Boosts/F1/Default", [] { return Hub::FormulaActive ? 1.0 : 0.0; }, 1},
    {"OfflineEarning",
     [] {
         // Fixes the reward at 100, so the 300 expected below means that the ad pays three times
         // the plain amount. It has to be added before the screen opens.
         Hub::GetOfflineEarningReward.Add(+[] { return 100.0; });
         Hub::ChangeScreen(ScreenType::OfflineEarning);
     },
     "OfflineEarning/Panel/rewardedButton", [] { return Hub::GetSoftCurrency(); }, 300},
};

struct AdButtonTest : SeasonedPlayerTest, testing::WithParamInterface<AdButton> {
    AdButtonTest() {
        Play(6);  // until there is an ad
        GetParam().open();
        Play(5);
        // Read only after open() and five more seconds, so what opening the place has itself
        // brought, such as the free first gold, is not counted as paid by the ad.
        had = GetParam().possession();
    }
    double Gain() const { return GetParam().possession() - had; }
    // Presses the button and checks that the shield against touches is up half a second later,
    // which shows that the ad has really begun. Tests set up cards and ads before they call it.
    void Ask() {
        EXPECT_TRUE(Taps::Press(GetParam().path));
        Play(0.5);
        EXPECT_TRUE(World::FindObject("TouchShield"));
    }
    void ExpectFree() { EXPECT_FALSE(World::FindObject("TouchShield")); }

    double had;
    TestCards& cards = Get<TestCards>();
    // The cast is unchecked, so these tests depend on the container giving a TestAdMediation for
    // IAdMediation.
    TestFullScreenAds& ads = static_cast<TestAdMediation&>(Get<IAdMediation>()).rewarded;
};

TEST_P(AdButtonTest, PaysOnceWhatWasWatched) {
    Ask();
    Play(4);
    EXPECT_EQ(Gain(), GetParam().gain);
    ExpectFree();
}

TEST_P(AdButtonTest, PaysNothingForAnAdThatWasNotWatched) {
    cards.Choose(TestCards::closeEarly);
    Ask();
    Play(4);
    // The second try fails to show at all. One check at the end covers both tries, as neither may
    // add anything to the same baseline.
    ads.failingShows = 1;
    // The answer is not checked, so the test also holds for a button that can't be pressed a
    // second time.
    Taps::Press(GetParam().path);
    Play(4);
    EXPECT_EQ(Gain(), 0);
    ExpectFree();
}

TEST_P(AdButtonTest, PaysWhereverThePlayerIsByThen) {
    ads.lateShows = 1;
    Ask();
    Play(10);
    ExpectFree();
    // After ten seconds the late ad has given the touches back but has paid nothing yet. This
    // makes sure that the payment below really comes after the change of screen.
    EXPECT_EQ(Gain(), 0);
    Hub::ChangeScreen(ScreenType::Idle);
    Play(10);
    EXPECT_EQ(Gain(), GetParam().gain);
    // The payment must not take the player away: the main screen is still Idle, no dungeon has
    // begun and the game is running.
    EXPECT_EQ(Hub::RecentMainScreen, ScreenType::Idle);
    EXPECT_FALSE(Hub::DungeonModeActive);
    EXPECT_TRUE(Hub::GameStarted);
}

TEST_P(AdButtonTest, PaysAfterTheDungeonWhatComesThere) {
    ads.lateShows = 1;
    Ask();
    Play(10);
    Hub::ChangeScreen(ScreenType::Idle);
    Hub::DungeonModeActive = true;
    Hub::BuildDungeon();
    Play(10);
    LeaveDungeon();
    Hub::ExitDungeon();
    Play(5);
    // The gain is checked only once the dungeon has been left, so a payment that waits until then
    // passes as well.
    EXPECT_EQ(Gain(), GetParam().gain);
    EXPECT_EQ(Hub::RecentMainScreen, ScreenType::Idle);
}

TEST_P(AdButtonTest, PaysAfterTheRaceWhatComesThere) {
    // Opening RivalsGold has left the mode at Rivalry, so it is cleared before another race is
    // entered.
    Get<GenericParameter<RaceMode>>("RaceMode").SetValue(RaceMode::None);
    ads.lateShows = 1;
    Ask();
    Play(10);
    Hub::ChangeScreen(ScreenType::Idle);
    auto& races = Get<Race::Rival::RivalRaces>();
    races.Enter(*Get<Interfaces::ILevelDatabaseProvider>().GetLevelDataByIDFromMainFunnel(3));
    Play(10);
    races.Abandon();
    Play(5);
    EXPECT_EQ(Gain(), GetParam().gain);
    EXPECT_EQ(Hub::RecentMainScreen, ScreenType::Idle);
}

TEST_P(AdButtonTest, PaysInAWeekendsCountryAllButMoney) {
    ads.lateShows = 1;
    Ask();
    Play(10);
    Get<GenericParameter<RaceMode>>("RaceMode").SetValue(RaceMode::None);
    EnterWeekend();
    Play(10);
    // The name is a const char*, and without the std::string the comparison would be one of
    // addresses.
    if (GetParam().name == std::string("OfflineEarning")) {
        // Looks at the balance itself, not at Gain(): in the weekend's country it must stay below
        // the 300 of the ad. The money is then expected after the return, by the check that all
        // buttons share.
        EXPECT_LT(Hub::GetSoftCurrency(), GetParam().gain);
        LeaveWeekend();
        Play(5);
    }
    EXPECT_EQ(Gain(), GetParam().gain);
}

TEST_P(AdButtonTest, PaysThoughItsScreenIsDestroyed) {
    Ask();
    // The screen goes while the ad is still running, so the payment can't rely on the objects of
    // the screen that asked for it.
    Hub::CleanLoadedScreens();
    Hub::ChangeScreen(ScreenType::Idle);
    Play(4);
    EXPECT_EQ(Gain(), GetParam().gain);
    EXPECT_EQ(Hub::RecentMainScreen, ScreenType::Idle);
}

TEST_P(AdButtonTest, FreesTheTouchesWhenTheAdNeverEnds) {
    ads.endlessShows = 1;
    Ask();
    Play(4);
    EXPECT_EQ(Gain(), GetParam().gain);
    // The reward is there after four seconds, but the shield may stay for as long as the game
    // waits for the ad to end. After some 132 seconds it must be gone.
    Play(128);
    ExpectFree();
}

/// Who has taken the plain amount gets the rest, also when the world has changed since.
TEST_F(SeasonedPlayerTest, AnAdPaysTheRestOfWhatWasCollectedWithoutIt) {
    Play(6);
    Hub::TriggerOfflineEarningMaxTime();
    Play(1);
    const double before = Hub::GetSoftCurrency(), reward = Hub::GetOfflineEarningReward();
    static_cast<TestAdMediation&>(Get<IAdMediation>()).rewarded.lateShows = 1;
    EXPECT_TRUE(Taps::Press("OfflineEarning/Panel/rewardedButton"));
    Play(10.5);
    EXPECT_TRUE(Taps::Press("OfflineEarning/Panel/noButton"));
    Hub::CleanLoadedScreens();
    Hub::ChangeScreen(ScreenType::Idle);
    Play(10);
    // The plain button has paid one reward and the late ad adds the other two, not three more.
    // With a reward of 100 the balance rises by 300, give or take 1.
    EXPECT_NEAR(Hub::GetSoftCurrency(), before + 3 * reward, reward / 100);
}

TEST_F(SeasonedPlayerTest, AnInvestorPaysTheOfferThatTheAdWasWatchedFor) {
    Play(6);
    Preferences::Set("IsFirstInvestorOfferGiven", 1);
    // Static, because the lambda below becomes a plain function pointer and so can't capture a
    // local variable.
    static float pile = 1;
    Hub::GetCardEffectValue.Add(
        +[](CardUpgradeType card) { return card == CardUpgradeType::MoneyPile ? pile : -1; });
    Hub::ChangeScreen(ScreenType::Investor);
    Play(1);
    const double before = Hub::GetSoftCurrency();
    const double offer = Get<Interfaces::ILevelMoneySettingsProvider>().GetInvestorLevelMoney();
    static_cast<TestAdMediation&>(Get<IAdMediation>()).rewarded.lateShows = 1;
    EXPECT_TRUE(Taps::Press("Investor/Panel/claimButton"));
    Play(10.5);
    EXPECT_TRUE(Taps::Press("Investor/Panel/closeButton"));
    // Changes the effect and works out a new offer while the ad's payment is still due, so that
    // the old offer and the new one can be told apart.
    pile = 5;
    Hub::CalcucalteInvestorOffer();
    Hub::ChangeScreen(ScreenType::Investor);
    Play(10);
    EXPECT_NEAR(Hub::GetSoftCurrency(), before + offer, offer / 100);
    // The late payment was for the earlier offer, so the new one must still be there to claim.
    EXPECT_TRUE(Taps::Press("Investor/Panel/claimButton"));
}

INSTANTIATE_TEST_SUITE_P(Of, AdButtonTest, testing::ValuesIn(buttons),
                         [](const auto& info) { return std::string(info.param.name); });

}  // namespace
