/*
 * Follows ads from the game's request through the kit down to test networks, and compares what
 * happened as short lines of text. Diary writes down callbacks and events as words, and Loads
 * writes down which unit answered and when. AdTest joins them to the game's ad manager, whose
 * requests are bracketed by "< " and "> "; other tests speak to the kit directly and use the
 * diary's own callbacks. Configuration and planned troubles are mostly set before StartKit, and
 * time passes through Play or, without frames between, through Clock::Advance.
 */
#include "KitTest.h"
#include "core/hub/events/Chests.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Tutorials.h"
#include "core/interfaces/IAdManager.h"
#include "core/parameters/GenericParameter.h"
#include "platform/text/Format.h"
#include "platform/ui/Ui.h"
#include "publishing/KitFiles.h"

namespace Hub = Managers::EventManager;

namespace {
// The first test measures about 4 seconds until a rewarded ad is ready; this leaves one to spare.
constexpr double untilAdsLoad = 5;  // after the kit's start

/// What became of the ads that the game asked for, in order.
struct Diary {
    std::string text;
    // The function keeps a pointer to this diary and to the word, so the diary has to outlive the
    // ad and the word should be a literal.
    std::function<void()> Note(const char* word) {
        return [this, word] { text += std::string(word) + " "; };
    }
    PipwhistleAPI::AdCallbacks Kit() {
        return {.OnPreconditionFailed = Note("forbidden"),
                .OnAdDisplayFailed = Note("failed"),
                .OnAdDisplayStart = Note("start"),
                .OnAdRevenuePaid = [this](const AdInfo&) { text += "paid "; },
                .OnAdClicked = Note("click"),
                .OnRewardReceived = Note("reward"),
                .OnAdDisplayEnd = Note("end")};
    }
    void Paid(const AdInfo&) { text += "everybody "; }
    void PaidFor(const AdInfo& ad) { text += ad.format + " "; }
    void Told(std::string_view event, const PipwhistleAPI::Parameters& about) {
        // Other events are dropped, so that they can't get between the words a test compares.
        if (!event.starts_with("rw")) return;
        text += Text::Format("{0}:{1}:{2}:{3} ", event, about.Get("adName"), about.Get("offerName"),
                             about.Get("offerAction"));
    }
    // Empties the diary as it reads it, so an expectation covers what has happened since the last
    // Take.
    std::string Take() { return std::exchange(text, ""); }
};

/// Which units were asked for an ad, and after how many seconds.
struct Loads {
    explicit Loads(IFullScreenAds& ads) {
        ads.OnLoaded.Add(this, &Loads::Loaded);
        ads.OnLoadFailed.Add(this, &Loads::Failed);
    }
    void Loaded(const AdInfo& ad) { Note(ad.unit, "+"); }
    void Failed(const std::string& unit, const AdError&) { Note(unit, "-"); }
    void Note(const std::string& unit, const char* end) {
        const double now = Clock::RealTime();
        // The first answer gets no number, as there is nothing to count from. "a- 6 b+ " thus
        // reads: a failed, and six seconds later b was loaded.
        if (last) text += Text::Format("{0:F0} ", now - last);
        text += unit + end + " ";
        last = now;
    }
    std::string text;
    double last = 0;
};
}  // namespace

class AdTest : public KitTest {
protected:
    AdTest() {
        // Interstitials are held back until the first chest is open, so it is opened for the tests
        // that don't care.
        Hub::SetFirstChestOpened(true);
        Managers::IAdManager::OnBeforeInterstitialDisplayed.Add(this, &AdTest::Before);
        Managers::IAdManager::OnBeforeRewardedDisplayed.Add(this, &AdTest::Before);
        Managers::IAdManager::OnInterstitialHidden.Add(this, &AdTest::After);
        Managers::IAdManager::OnRewardedHidden.Add(this, &AdTest::After);
    }
    void Before() { diary.text += "< "; }
    void After() { diary.text += "> "; }
    Managers::IAdManager& Ads() { return *container.Find<Managers::IAdManager>(); }
    template <class T>
    T Value(const char* parameter) {
        return container.Find<GenericParameter<T>>(parameter)->Value();
    }
    auto Note() {
        return [this](bool isWatched) { diary.text += isWatched ? "watched " : "unwatched "; };
    }
    // Takes 3 seconds with each call, which count towards the distance to the next ad.
    std::string AskForInterstitial() {
        Ads().ShowInterstitial(diary.Note("on"));
        Play(3);
        return diary.Take();
    }
    std::string AskForReward() {
        Ads().ShowReward(Note());
        Play(4);  // the next one loads
        return diary.Take();
    }

    Diary diary;
    // "on" is written in both cases, because the game has to go on whether an ad came or not. The
    // brackets alone tell that one was shown.
    const std::string shown = "< on > ", heldBack = "on ";
};

TEST_F(AdTest, AdsLoadAfterTheFirstRush) {
    StartKit();
    const double seconds = PlayUntil([] { return PipwhistleAPI::IsRewardedReady(); }, 60);
    EXPECT_NEAR(seconds, 3 + 1, 0.3);  // a second is what the network takes
}

TEST_F(AdTest, InterstitialsKeepTheirDistance) {
    StartKit();
    PlayUntil([] { return PipwhistleAPI::IsInitialized(); }, 10);
    // With the game's time stopped, the distance must grow all the same.
    Clock::SetTimeScale(0);  // real seconds count
    Play(180.05);
    Clock::SetTimeScale(1);
    EXPECT_EQ(PipwhistleAPI::SecondsAfterLastAd(), 180);
    // Held back at 180 seconds and shown 3 seconds later, so the limit lies just there.
    EXPECT_EQ(AskForInterstitial(), heldBack);
    EXPECT_EQ(AskForInterstitial(), shown);

    // With a race panel open the distance is shorter: held back 28 seconds after the last request
    // (3 + 25), shown after 36 (3 + 5 more).
    Hub::IsAnyRacePanelActive = true;
    Play(25);
    EXPECT_EQ(AskForInterstitial(), heldBack);
    Play(5);
    EXPECT_EQ(AskForInterstitial(), shown);
    Hub::IsAnyRacePanelActive = false;
    Play(60);
    // Back to the long distance: 63 seconds would have been enough with the race panel.
    EXPECT_EQ(AskForInterstitial(), heldBack);
    Play(180);
    Hub::SetFirstChestOpened(false);
    // Long enough after the last ad, so what holds this one back is the chest.
    EXPECT_EQ(AskForInterstitial(), heldBack);
    EXPECT_EQ(Value<int>("sessionInterstitialCount"), 2);
}

TEST_F(AdTest, RewardsAreThePlayersChoice) {
    Hub::SetFirstChestOpened(false);
    StartKit();
    EXPECT_EQ(AskForReward(), "< unwatched > ");  // there is none yet
    Play(untilAdsLoad);
    EXPECT_EQ(AskForReward(), "< watched > ");
    EXPECT_EQ(Value<int>("totalRewardedCount"), 1);
    EXPECT_EQ(Value<double>("adRevenue"), 0.02);
    EXPECT_EQ(Value<std::string>("adPlace"), "idle");
    // A rewarded ad starts the interstitials' distance anew as well.
    EXPECT_LT(PipwhistleAPI::SecondsAfterLastAd(), 4);
    EXPECT_EQ(PartnerLog::Count("attribution: event zqag07"), 1);

    partners.cards.Choose(TestCards::closeEarly);
    EXPECT_EQ(AskForReward(), "< unwatched > ");
    partners.mediation.rewarded.failingShows = 1;
    EXPECT_EQ(AskForReward(), "< unwatched > ");
    // The ad closed early and the one that failed leave the game's count at 1, while the kit's own
    // total has gone up to 2.
    EXPECT_EQ(Value<int>("totalRewardedCount"), 1);
    EXPECT_EQ(PipwhistleAPI::RewardedCounts().total, 2);
}

TEST_F(AdTest, WhileAnAdIsOnItsWayNothingElseIs) {
    StartKit();
    Play(untilAdsLoad);
    partners.mediation.rewarded.silentShows = 1;
    Ads().ShowReward(Note());
    Ads().ShowReward(Note());
    // The second request is refused at once and opens no bracket of its own; the first is still
    // waiting.
    EXPECT_EQ(diary.Take(), "< unwatched ");  // the second
    // Something lies over the screen and catches taps while the ad is awaited, and has to go when
    // the wait is given up, between 9 and 11 seconds.
    EXPECT_EQ(Ui::Raycast({10, 10}).size(), 1);
    Play(9);
    EXPECT_EQ(diary.Take(), "");
    Play(2);
    EXPECT_EQ(diary.Take(), "unwatched > ");  // the first was never answered
    EXPECT_TRUE(Ui::Raycast({10, 10}).empty());
    EXPECT_EQ(AskForReward(), "< watched > ");
}

TEST_F(AdTest, WhatComesLateIsStillPaidAndNothingHoldsTheGameForEver) {
    // Static because the handler is a plain function without captures; set to zero by hand since
    // it would keep its value if the test ran again.
    static int apologies;
    apologies = 0;
    Hub::ShowLockedButtonInfo.Add(+[](const std::string&) { apologies++; });
    TestFullScreenAds& ads = partners.mediation.rewarded;
    StartKit();
    // A late ad is given up first and answered again when it comes, so the game's callback runs
    // twice: "unwatched", then "watched". An ad without an end pays its reward, and its bracket is
    // closed by force at some point between 14 and 140 seconds.
    for (const auto& [trouble, after11, after14, after140] :
         {std::tuple(&TestFullScreenAds::lateShows, "< unwatched > ", "watched ", ""),
          {&TestFullScreenAds::endlessShows, "< watched ", "", "> "}}) {
        Play(65);  // the next one loads
        ads.*trouble = 1;
        Ads().ShowReward(Note());
        Play(11);
        EXPECT_EQ(diary.Take(), after11);
        Play(3);
        EXPECT_EQ(diary.Take(), after14);
        Play(126);
        EXPECT_EQ(diary.Take(), after140);
    }
    EXPECT_EQ(apologies, 1);
    // Both count as watched, the late one too, although the game had been told otherwise at first.
    EXPECT_EQ(Value<int>("totalRewardedCount"), 2);
}

TEST_F(AdTest, EachAdKeepsItsNamesUntilItIsPaid) {
    const auto set = [this](const char* parameter, const char* value) {
        container.Find<GenericParameter<std::string>>(parameter)->SetValue(value);
    };
    PipwhistleAPI::OnEventTrack.Add(&diary, &Diary::Told);
    StartKit();
    Play(untilAdsLoad);
    partners.mediation.rewarded.lateShows = 1;
    set("adName", "late");
    Ads().ShowReward(Note(), AdReward::Everywhere, "gold");
    // Long enough for the first request to be given up, so that a second one can be made before
    // the late ad shows.
    Play(11);
    set("adName", "next");  // asked for while the first one shows at last
    Ads().ShowReward(Note());
    set("offerAction", "offerShown");  // by somebody on the road
    diary.Take();
    Play(3);
    // The names belong to the moment of asking: "late", "gold" and the accepted offer stay with
    // the first ad, though two of the parameters have changed since.
    EXPECT_EQ(diary.Take(), "watched rwAdComp:late:gold:offerAccepted ");
}

TEST_F(AdTest, AnAdThatPausesTheGameIsNotGivenUp) {
    StartKit();
    Play(untilAdsLoad);
    Ads().ShowReward(Note());
    // The clock jumps without frames in between. Counted as waiting, 200 seconds would be far
    // beyond the limit of about 10, so a pause mustn't use it up.
    Clock::Advance(200);  // the game hears of the ad when it is back
    Play(4);
    EXPECT_EQ(diary.Take(), "< watched > ");
}

TEST_F(AdTest, ARewardMayComeAfterTheAdHasClosed) {
    StartKit();
    Play(untilAdsLoad);
    TestFullScreenAds& ads = partners.mediation.rewarded;
    // The network stays silent, so that the test can raise its events itself, in an order of its
    // own.
    ads.silentShows = 1;
    Ads().ShowReward(Note());
    Play(0.1);
    const AdInfo ad{.unit = "test-rewarded"};
    ads.OnDisplayed(ad);
    ads.OnHidden(ad);
    // A minute passes between the closing and the reward, again as a jump. The closing alone must
    // not settle the answer as "unwatched".
    Clock::Advance(60);
    Play(0.1);
    ads.OnRewarded(ad);
    Play(1);
    EXPECT_EQ(diary.Take(), "< watched > ");
}

TEST_F(AdTest, DevelopersCanHaveRewardsWithoutAds) {
    StartKit();
    for (const DebugConsole::Method& method : container.Find<DebugConsole>()->Methods()) {
        if (method.name == "Enable AutoRW") method.run();
    }
    // Asked right after the start, when no ad has loaded, and answered without any time played;
    // the request still counts as a watched one.
    Ads().ShowReward(Note());
    EXPECT_EQ(diary.Take(), "< watched > ");
    EXPECT_EQ(Value<int>("totalRewardedCount"), 1);
    EXPECT_FALSE(Configs().pipwhistle.adSettings.sendRevenueEventAutomatically);
}

TEST_F(AdTest, UnitsTakeTurnsFromTheBestDown) {
    Configs().mediation.useBackfillFeature = true;
    // Left after sorting are a (7), b (5) and c (1). The unit without a name is dropped, and the
    // second b is ignored: with its 8, b would have come before a.
    Configs().mediation.rewardAndroidAdUnits = {{"b", 5}, {"", 9}, {"c", 1}, {"a", 7}, {"b", 8}};
    partners.mediation.rewarded.failingLoads = 4;
    Loads loads(partners.mediation.rewarded);
    StartKit();
    Play(30);
    // Four loads fail, so the turn goes past c and round to a again before b succeeds.
    EXPECT_EQ(loads.text, "a- 6 b- 6 c- 6 a- 6 b+ ");
    loads.text.clear();

    PipwhistleAPI::OnRewardedRevenuePaidGlobal.Add(&diary, &Diary::PaidFor);
    PipwhistleAPI::OnAnyAdRevenuePaidGlobal.Add(&diary, &Diary::Paid);
    PipwhistleAPI::ShowRewardedAd(diary.Kit());
    Play(5);
    EXPECT_EQ(diary.Take(), "start paid everybody REWARDED reward end ");
    // Cutting at the first space removes the seconds, which depend on how long the ad was on.
    EXPECT_EQ(loads.text.substr(loads.text.find(' ') + 1), "a+ ");  // from the top again
    // Without callbacks of its own, this ad must not fall back on those of the one before. The
    // global listeners hear of it regardless.
    PipwhistleAPI::ShowRewardedAd({});
    Play(5);
    EXPECT_EQ(diary.Take(), "everybody REWARDED ");  // who showed the last one isn't told again
}

TEST_F(AdTest, SilenceEndsNoAdsForGood) {
    Configs().mediation.useBackfillFeature = true;
    Configs().mediation.rewardAndroidAdUnits = {{"a", 7}, {"b", 5}};
    partners.mediation.startTime = 30;  // the kit goes on after 15
    partners.mediation.rewarded.silentLoads = 1;
    Loads loads(partners.mediation.rewarded);
    StartKit();
    Play(28);
    // Still 1 means that no load has been asked for yet, even though the kit stopped waiting long
    // before the mediation's start at 30.
    EXPECT_EQ(partners.mediation.rewarded.silentLoads, 1);  // nobody asks a mediation that isn't there
    Play(70);
    // The one silent load went to a, the better unit, which leaves no mark in the list; the turn
    // then passed to b.
    EXPECT_EQ(loads.text, "b+ ");

    partners.mediation.rewarded.silentShows = 1;
    PipwhistleAPI::ShowRewardedAd(diary.Kit());
    Play(65);
    EXPECT_EQ(diary.Take(), "");
    // The show that was never answered is given up too, and the next load starts from the top with
    // a.
    EXPECT_EQ(loads.text, "b+ 68 a+ ");
}

TEST_F(AdTest, AnAdThatExpiresWithoutAWordIsReplaced) {
    partners.mediation.rewarded.silentLoads = 1;
    StartKit();
    Play(untilAdsLoad);
    // Raised by hand: the kit hears of an ad that the network doesn't have. Loads is made after
    // this, so the false answer isn't in its list.
    partners.mediation.rewarded.OnLoaded({.unit = "test-rewarded"});  // and gone
    Loads loads(partners.mediation.rewarded);
    Play(65);
    EXPECT_TRUE(PipwhistleAPI::IsRewardedReady());
    Play(600);
    // One load in more than ten minutes: an ad that is really there isn't asked for again.
    EXPECT_EQ(loads.text, "test-rewarded+ ");  // which is still there
}

TEST_F(AdTest, OnlyTheFirstUnitServesWithoutBackfill) {
    Configs().mediation.rewardAndroidAdUnits = {{"x", 3}, {"y", 9}};
    Loads loads(partners.mediation.rewarded);
    StartKit();
    Play(untilAdsLoad);
    // The order of the list decides here, not the number: y has 9 against 3, but x stands first.
    EXPECT_EQ(loads.text, "x+ ");
}

TEST_F(AdTest, AnyPartOfTheGameCanForbidAds) {
    struct {
        // The answer goes back through the reference, so a single listener can turn a yes into a
        // no.
        void Forbid(bool& isAllowed) { isAllowed = false; }
    } part;
    StartKit();
    Play(untilAdsLoad);
    PipwhistleAPI::RewardedPreconditions.Add(&part, &decltype(part)::Forbid);
    PipwhistleAPI::ShowRewardedAd(diary.Kit());
    EXPECT_EQ(diary.Take(), "forbidden ");
}

TEST_F(AdTest, AdsForOurOtherGamesComeFirst) {
    Configs().crossPromo.useCrossPromoAds = true;
    Configs().crossPromo.crossPromoRewardedAndroidId = "ours";
    TestCrossPromotionAds& ours = partners.crossPromotion.rewarded;
    StartKit();
    Play(10);
    PipwhistleAPI::ShowRewardedAd(diary.Kit());
    Play(3);
    // "paid" tells the two sources apart: the mediation's ads bring revenue, those for our other
    // games don't. Without a campaign the request falls through to the mediation.
    EXPECT_EQ(diary.Take(), "start paid reward end ");  // no campaign yet
    ours.hasCampaign = true;
    // Gives the kit time to ask again, now that there is a campaign.
    Play(70);
    PipwhistleAPI::ShowRewardedAd(diary.Kit());
    Play(3);
    EXPECT_EQ(diary.Take(), "start reward end ");
    // Both sources count towards the same number.
    EXPECT_EQ(PipwhistleAPI::RewardedCounts().session, 2);

    Play(2);  // the next one loads
    partners.cards.Choose(TestCards::closeEarly);
    PipwhistleAPI::ShowRewardedAd(diary.Kit());
    Play(3);
    // The reward is raised by hand after the ad has ended, and must still reach the callbacks of
    // that ad.
    ours.OnRewarded({.unit = "ours", .isControlled = true});  // later than the end
    EXPECT_EQ(diary.Take(), "start end reward ");
}

TEST_F(AdTest, DevelopersCanChooseTestAdsThatNobodyPaysFor) {
    // Set before StartKit, and no unit names are given for these ads. That "paid" is missing for
    // the rewarded ad and the interstitial shows that neither came from the mediation.
    kitFiles.Set(crossPromoEnvironmentKey, "0");
    Configs().crossPromo.useCrossPromoAds = true;
    StartKit();
    Play(10);
    PipwhistleAPI::ShowRewardedAd(diary.Kit());
    Play(3);
    PipwhistleAPI::ShowInterstitialAd(diary.Kit());
    Play(3);
    EXPECT_EQ(diary.Take(), "start reward end start end ");
}

TEST_F(AdTest, AdsForOurOtherGamesAreAskedForAgainAfterSilence) {
    Configs().crossPromo.useCrossPromoAds = true;
    Configs().crossPromo.crossPromoRewardedAndroidId = "ours";
    TestCrossPromotionAds& ours = partners.crossPromotion.rewarded;
    ours.hasCampaign = true;
    // Two loads go unanswered, so being asked again once isn't enough.
    ours.silentLoads = 2;
    StartKit();
    Play(80);
    // The kit is told of an ad that isn't there, as the next line confirms; it has to find out by
    // itself and load a real one within 65 seconds.
    ours.OnLoaded({.unit = "ours", .isControlled = true});  // and gone
    EXPECT_FALSE(ours.IsLoaded("ours", true));
    Play(65);
    EXPECT_TRUE(ours.IsLoaded("ours", true));
}

TEST_F(AdTest, AdsForOurOtherGamesAreAskedForLessAndLess) {
    struct Failures {
        void Note(const std::string&, const std::string&) {
            const double now = Clock::RealTime();
            // The first failure just sets the time to count from.
            if (last > 0)
                waits += Text::Format("{0:F0} ", now - last - 1);  // a second is what the answer takes
            last = now;
        }
        std::string waits;
        double last = 0;
    } failures;
    partners.crossPromotion.interstitials.OnLoadFailed.Add(&failures, &Failures::Note);
    Configs().crossPromo.useCrossPromoAds = true;
    Configs().crossPromo.crossPromoInterstitialAndroidId = "ours";
    StartKit();
    Play(250);
    // The wait doubles up to 64 and stays there. The seven waits make 190 seconds, with the
    // answers 197; an eighth would end at about 262, after the 250 played.
    EXPECT_EQ(failures.waits, "2 4 8 16 32 64 64 ");
}

TEST_F(AdTest, ABannerWaitsForTheKit) {
    int clicks = 0;
    PipwhistleAPI::OnBannerRevenuePaidGlobal.Add(&diary, &Diary::PaidFor);
    MakeKit();
    // Asked for before the kit is initialized: the request is kept and served later, with its
    // callbacks.
    PipwhistleAPI::ShowBannerAd({.OnAdClicked = [&clicks] { clicks++; }});
    PipwhistleAPI::InitializePipwhistle({});
    Play(2);
    EXPECT_EQ(partners.mediation.banners.shownUnit, "");
    Play(5);
    EXPECT_EQ(partners.mediation.banners.shownUnit, "test-banner");
    EXPECT_EQ(diary.Take(), "BANNER ");
    for (const char* unit : {"test-banner", "another", "test-banner"})
        partners.mediation.banners.OnClicked({.unit = unit});
    // Of the three clicks, the one on "another" isn't passed on, since that unit isn't the banner
    // on show.
    EXPECT_EQ(clicks, 2);
    PipwhistleAPI::HideBannerAd();
    EXPECT_EQ(partners.mediation.banners.shownUnit, "");
}
