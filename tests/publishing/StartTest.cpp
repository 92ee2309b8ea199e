/*
 * Starts the kit with test partners and checks how long it holds the game back, in what order
 * partners start, and what outlives a restart. Where a test needs other settings or services, they
 * are put in place before StartKit or RestartKit. Play and PlayUntil then move played time on, and
 * waits of many seconds are measured in that time. What the kit did is read back from
 * PipwhistleAPI, the captured log and the DebugConsole.
 */
#include <stdexcept>

#include "KitTest.h"
#include "platform/device/Device.h"
#include "platform/log/Log.h"
#include "platform/storage/Settings.h"
#include "platform/tasks/Task.h"
#include "publishing/KitFiles.h"
#include "publishing/Partner.h"

struct StartCase {
    const char* what;
    void (*prepare)(SDKConfiguration& configs, TestPartners& partners);
    double seconds;
};

// Found by GoogleTest through the argument's type; without it a failure would show the struct's
// raw bytes.
void PrintTo(const StartCase& example, std::ostream* out) { *out << example.what; }

class StartTest : public KitTest, public testing::WithParamInterface<StartCase> {};

TEST_P(StartTest, TheGameGoesOn) {
    // Comes before prepare, so a case starts without this wait and can still turn it on again.
    Configs().ombra.isPrecondition = false;
    GetParam().prepare(Configs(), partners);
    const LogCapture log;
    StartKit();
    const double seconds = PlayUntil([] { return PipwhistleAPI::IsInitialized(); }, 60);
    EXPECT_NEAR(seconds, GetParam().seconds, 0.11);
    // The bool compares as 0 or 1: a case of 15 seconds must log this exactly once, one of 0.7 not
    // at all.
    EXPECT_EQ(log.Count("no longer waits for"), seconds > 10);
}

INSTANTIATE_TEST_SUITE_P(Kit, StartTest,
                         testing::Values(StartCase{"WithoutWaitingForAnybody",
                                                   [](SDKConfiguration&, TestPartners&) {}, 0},
                                         StartCase{"AfterAPrecondition",
                                                   [](SDKConfiguration& c, TestPartners&) {
                                                       c.crashAnalytics.isPrecondition = true;
                                                   },
                                                   0.2},
                                         StartCase{"AfterOneThatBlocksTheNext",
                                                   [](SDKConfiguration& c, TestPartners&) {
                                                       c.ombra.blocksMainThread = true;
                                                       // The same precondition as in the case before, but
                                                       // it is met later because Ombra goes first: 0.7
                                                       // seconds instead of 0.2.
                                                       c.crashAnalytics.isPrecondition = true;
                                                   },
                                                   0.7},
                                         StartCase{"WithoutAProject",
                                                   [](SDKConfiguration& c, TestPartners&) {
                                                       c.ombra.isPrecondition = true;
                                                       // Without this number the precondition holds nothing
                                                       // back: the expected wait is 0.
                                                       c.ombra.gcloudProjectNumber.clear();
                                                   },
                                                   0},
                                         StartCase{"WithoutAPreconditionThatNeverComes",
                                                   [](SDKConfiguration& c, TestPartners& p) {
                                                       c.social.isPrecondition = true;
                                                       // The start of this partner is never completed, so
                                                       // the wait ends at the limit of 15 seconds.
                                                       p.social.failsToStart = true;
                                                   },
                                                   15},
                                         StartCase{"WithoutOneThatBlocksForEver",
                                                   [](SDKConfiguration& c, TestPartners& p) {
                                                       c.ombra.blocksMainThread = true;
                                                       // Ombra is no precondition here, yet blocking the
                                                       // main thread meets the same limit of 15 seconds.
                                                       p.events.failsToStart = true;
                                                   },
                                                   15}),
                         [](const auto& info) { return info.param.what; });

TEST_F(KitTest, NobodyWaitsForAPartnerThatCannotStart) {
    static struct : TestEventSender {
        // A throw out of a partner's start must not stop the others: the kit is initialized as
        // soon as StartKit returns, with no time played.
        void Start(const std::string&) override { throw std::runtime_error("No library"); }
    } broken;
    container.Bind<IEventSender>().To(broken);
    const LogCapture log;
    StartKit();
    EXPECT_TRUE(PipwhistleAPI::IsInitialized());
}

TEST_F(KitTest, AnInstallationHasItsOwnServicesAndAdUnits) {
    struct : IReview {
        Task<Answer> Request() override { co_return Answer(); }
        Task<ReviewError> Launch() override { co_return ReviewError::NoError; }
    } real;
    container.Bind<IReview>().To(real);
    EXPECT_EQ(container.Find<IReview>(), &real);

    // Names a single list: the restarted kit must have this one unit there and still keep its own
    // inter units, so settings are laid over the defaults and do not replace them as a whole.
    Settings::Read(R"({"mediation": {"rewardAndroidAdUnits": [{"id": "ours", "priority": 3}]}})", "settings");
    RestartKit();
    ASSERT_EQ(Configs().mediation.rewardAndroidAdUnits.size(), 1u);
    EXPECT_EQ(Configs().mediation.rewardAndroidAdUnits[0].id, "ours");
    EXPECT_FALSE(Configs().mediation.interAndroidAdUnits.empty());
}

TEST_F(KitTest, PartnersStartInOrder) {
    StartKit();
    std::string order;
    for (const DebugConsole::Info& info : container.Find<DebugConsole>()->Infos()) {
        // An entry whose name is no SdkType converts to nothing and is passed over.
        if (EnumFrom<SdkType>(info.name)) order += info.name + " ";
    }
    EXPECT_EQ(order,
              "MediationSdk OmbraSdk CrashAnalyticsSdk AttributionSdk GameMetricsSdk CrossPromoSdk "
              "PurchaseService Social ");
}

TEST_F(KitTest, WatchesTheNetworkWhateverTheTimeScale) {
    struct Network {
        std::string changes;
        void Changed(bool connected) { changes += connected ? "on " : "off "; }
    } network;
    StartKit();
    Play(3);
    // Added after three seconds of play, so what is announced during the start is not recorded.
    PipwhistleAPI::OnConnectionChanged.Add(&network, &Network::Changed);
    Clock::SetTimeScale(0);
    // The repeated false must stay silent: three states give two changes, off and on. Each is held
    // for 1.1 seconds although scaled time stands still.
    for (const bool connected : {false, false, true}) {
        Device::This().hasNetwork = connected;
        Play(1.1);
    }
    EXPECT_EQ(network.changes, "off on ");
}

TEST_F(KitTest, TheFirstSessionLastsUntilAnOrderlyEnd) {
    StartKit();
    EXPECT_TRUE(PipwhistleAPI::IsFirstSession());
    RestartKit();
    EXPECT_FALSE(PipwhistleAPI::IsFirstSession());
}

TEST_F(KitTest, DeveloperModeIsRemembered) {
    StartKit();
    Play(3);
    EXPECT_FALSE(PipwhistleAPI::IsDevModeEnabled());
    for (const DebugConsole::Method& method : container.Find<DebugConsole>()->Methods()) {
        if (method.name == "EnablePipwhistleLogs") method.run();
    }
    LogCapture log;
    PipwhistleAPI::WriteLine("one");
    RestartKit();
    PipwhistleAPI::WriteLine("two");
    // One line comes from before the restart and one from after it, so the switch must have been
    // kept.
    EXPECT_EQ(log.Count("[Pipwhistle]: one") + log.Count("[Pipwhistle]: two"), 2);
}
