/*
 * Drives TestPartners through whole flows and compares what comes out with exact texts or counts.
 * Loads, shows and purchases take game time, so the tests move it on with Frame calls between
 * asking and checking. Events reach AdDiary, answers come through AnswerOf, and what the partners
 * note down is counted in PartnerLog. A choice for a card is made before the card comes up. The
 * last test reads settings from an environment variable instead.
 */
#include <gtest/gtest.h>

#include "platform/app/Frame.h"
#include "platform/injection/Container.h"
#include "platform/log/Log.h"
#include "platform/partners/PartnerLog.h"
#include "platform/partners/TestPartners.h"
#include "platform/storage/Settings.h"
#include "platform/tasks/Waits.h"

namespace {
/// Writes down what the ads of a format report, in order.
struct AdDiary {
    explicit AdDiary(IFullScreenAds& ads) {
        ads.OnLoaded.Add(this, &AdDiary::Loaded);
        ads.OnLoadFailed.Add(this, &AdDiary::LoadFailed);
        ads.OnDisplayed.Add(this, &AdDiary::Displayed);
        ads.OnDisplayFailed.Add(this, &AdDiary::DisplayFailed);
        ads.OnRevenuePaid.Add(this, &AdDiary::Paid);
        ads.OnClicked.Add(this, &AdDiary::Clicked);
        ads.OnRewarded.Add(this, &AdDiary::Rewarded);
        ads.OnHidden.Add(this, &AdDiary::Hidden);
    }
    void Loaded(const AdInfo&) { text += "loaded "; }
    void LoadFailed(const std::string&, const AdError&) { text += "load-failed "; }
    void Displayed(const AdInfo&) { text += "displayed "; }
    void DisplayFailed(const AdInfo&, const AdError&) { text += "display-failed "; }
    void Paid(const AdInfo&) { text += "paid "; }
    void Clicked(const AdInfo&) { text += "clicked "; }
    void Rewarded(const AdInfo&) { text += "rewarded "; }
    void Hidden(const AdInfo&) { text += "hidden "; }

    std::string text;
};

/// Runs frames until the task has its answer.
template <class T>
T AnswerOf(Task<T> task) {
    // At most 600 frames of 1/60 s, so a task that never ends costs 10 s of game time and fails
    // the check below instead of hanging the run.
    for (int i = 0; i < 600 && task.IsRunning(); i++) Frame::Run(1.0 / 60);
    EXPECT_FALSE(task.IsRunning());
    T answer{};
    // co_await needs a coroutine, so a small one fetches the answer. It gets the task as a
    // parameter, since a capture would die with the lambda at the end of this statement.
    [](Task<T> task, T& answer) -> Task<> { answer = co_await task; }(task, answer).Forget();
    return answer;
}

// The initial values are what a reader gets for fields that the section lacks or holds in the
// wrong type.
struct ServerSettings {
    std::string address = "http://localhost";
    std::string key;
    int port = 80;
    FIELDS(address, key, port)
};
}  // namespace

TEST(PartnersTest, AdsReportWhatTheRealOnesDo) {
    TestPartners partners;
    TestFullScreenAds& ads = partners.mediation.rewarded;
    AdDiary diary(ads);
    // A null choice means that none is made, and the ad then runs to its end and rewards. Revenue
    // is paid at display, so closing early loses only the reward.
    const struct {
        const char* choice;
        int failingLoads, failingShows;
        const char* reports;
    } cases[] = {
        {nullptr, 0, 0, "loaded displayed paid rewarded hidden "},
        {TestCards::closeEarly, 0, 0, "loaded displayed paid hidden "},
        {TestCards::follow, 0, 0, "loaded displayed paid clicked rewarded hidden "},
        {nullptr, 0, 1, "loaded display-failed "},
        {nullptr, 1, 0, "load-failed display-failed "},
    };
    for (const auto& [choice, failingLoads, failingShows, reports] : cases) {
        diary.text.clear();
        if (choice) partners.cards.Choose(choice);
        ads.failingLoads = failingLoads;
        ads.failingShows = failingShows;
        ads.Load("unit");
        Frame::RunFor(1.1);
        EXPECT_EQ(ads.IsReady("unit"), failingLoads == 0);
        ads.Show("unit");
        Frame::RunFor(3);
        EXPECT_EQ(diary.text, reports);
        // A show uses the ad up even when it fails, so each case starts with nothing loaded.
        EXPECT_FALSE(ads.IsReady("unit"));
    }
}

TEST(PartnersTest, PurchasesAskFirst) {
    TestPartners partners;
    TestPurchases& store = partners.purchases;
    store.packages = {{"gems", "gems.100", 4.99f, "EUR"}};
    store.failingAnswers = 1;
    EXPECT_TRUE(AnswerOf(store.GetOffering()).error);
    const OfferingAnswer offering = AnswerOf(store.GetOffering());
    ASSERT_EQ(offering.packages->size(), 1);

    EXPECT_TRUE(AnswerOf(store.Purchase(offering.packages->front())).customer);
    EXPECT_NE(partners.cards.LastText().find("gems.100 for EUR 4.99"), std::string::npos);
    EXPECT_EQ(PartnerLog::Count("sold gems.100"), 1);
    partners.cards.Choose(TestPurchases::cancel);
    EXPECT_TRUE(AnswerOf(store.Purchase(store.packages[0])).wasCancelled);
    partners.cards.Choose(TestPurchases::owned);
    EXPECT_EQ(AnswerOf(store.Purchase(store.packages[0])).error->readableCode, "ALREADY_OWNED");
    // Still one: neither the cancelled purchase nor the one already owned is noted as sold.
    EXPECT_EQ(PartnerLog::Count("sold"), 1);
}

TEST(PartnersTest, EndWithTheirWorkUnfinished) {
    // Declared outside the block so that it outlives the partners and can show that their end
    // ended it too.
    Task<PurchaseAnswer> purchase;
    {
        TestPartners partners;
        partners.mediation.Start();
        partners.mediation.rewarded.Load("unit");
        partners.attribution.Start({});
        purchase = partners.purchases.Purchase({});
        Frame::Run(0.1);
    }
    EXPECT_FALSE(purchase.IsRunning());
    // Time enough for a timer left behind to come due and touch what is gone.
    Frame::RunFor(5);
}

TEST(PartnersTest, ServeTheGameThroughItsContainer) {
    TestPartners partners;
    partners.Bind(Container::Root());
    auto* analytics = Container::Root().Find<IGameAnalytics>();
    auto* mediation = Container::Root().Find<IAdMediation>();
    ASSERT_TRUE(analytics && mediation);
    // Must come before the ad is shown, as the revenue line counted below stems from its paid
    // event.
    analytics->FollowAdRevenue(*mediation);
    analytics->TrackEvent("level_up", {{"level", "3"}, {"car", "taxi"}});
    EXPECT_EQ(PartnerLog::Count("analytics: level_up level=3 car=taxi"), 1);
    mediation->Interstitials().Load("unit");
    Frame::RunFor(1.1);
    mediation->Interstitials().Show("unit");
    Frame::RunFor(0.1);
    EXPECT_EQ(PartnerLog::Count("ad paid unit=unit revenue=0.01"), 1);
}

TEST(SettingsTest, FillWhatASectionHasAndKeepSecrets) {
    LogCapture log;
    // Set before Open, which gets a folder that isn't there, so the values can only come from this
    // variable.
    setenv("GAME_SETTINGS", R"({ "server": { "key": "abc", "port": "secret" } })", 1);
    Settings::Open("no such folder");
    const auto server = Settings::Get<ServerSettings>("server");
    EXPECT_EQ(server.address, "http://localhost");
    EXPECT_EQ(server.key, "abc");
    EXPECT_EQ(server.port, 80);
    EXPECT_EQ(log.Count("server/port should be a whole number"), 1);
    // The complaint names the field but not its value, which may be a secret put in the wrong
    // place.
    EXPECT_EQ(log.Count("secret"), 0);
    EXPECT_EQ(Settings::Get<ServerSettings>("other").port, 80);
}
