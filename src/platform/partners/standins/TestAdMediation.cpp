/*
 * Plays an ad service with timed tasks and no network. For full-screen ads, Load takes a unit from
 * Empty through Loading to Ready, and Show uses the ad up, asks the shared cards for the player's
 * answer and tells the outcome through events. The counters in the header are each used up by one
 * as they spoil a load or show. Banners only load and report a payment, and whatever else the
 * service is told goes to the partners' log.
 */
#include "platform/partners/standins/TestAdMediation.h"

#include "platform/device/Device.h"
#include "platform/partners/PartnerLog.h"
#include "platform/tasks/Waits.h"

namespace {
constexpr const char* service = "mediation";

AdInfo TestAd(const std::string& unit, const char* format, double revenue) {
    return {.unit = unit,
            .format = format,
            .network = "Test Network",
            .networkPlacement = "test",
            .creative = "test-card",
            .revenue = revenue,
            .revenuePrecision = "exact",
            .waterfall = "Test Network"};
}

/// Counts down the troubles that a test has ordered.
bool TakeFailure(int& failures) { return failures > 0 && failures-- > 0; }
}  // namespace

AdInfo TestFullScreenAds::NewAd(const std::string& unit) const {
    return isRewarded ? TestAd(unit, "REWARDED", 0.02) : TestAd(unit, "INTER", 0.01);
}

void TestFullScreenAds::SetParameter(const std::string& unit, const std::string& name,
                                     const std::string& value) {
    PartnerLog::Write(service, "set unit " + unit, {{name, value}});
}

void TestFullScreenAds::Load(const std::string& unit) {
    // A unit seen for the first time is added here as Empty, the first value of State.
    State& state = units[unit];
    // The state is looked at first, so a repeated call during a load uses up no silentLoads. A
    // silent load leaves the state as it was, so the unit can be loaded again later.
    if (state == State::Loading || TakeFailure(silentLoads)) return;
    state = State::Loading;
    RunLoad(unit).Forget();
}

// The unit is taken by value because the task runs on after the caller's string may be gone.
Task<> TestFullScreenAds::RunLoad(std::string unit) {
    co_await RealSeconds(1);
    if (TakeFailure(failingLoads)) {
        units[unit] = State::Empty;
        OnLoadFailed(unit, {204, "No ad to show"});
    } else {
        units[unit] = State::Ready;
        OnLoaded(NewAd(unit));
    }
}

bool TestFullScreenAds::IsReady(const std::string& unit) const {
    // Looks the unit up without adding it; one that was never loaded is simply not ready.
    const auto found = units.find(unit);
    return found != units.end() && found->second == State::Ready;
}

void TestFullScreenAds::Show(const std::string& unit) {
    if (!TakeFailure(silentShows)) RunShow(unit).Forget();
}

Task<> TestFullScreenAds::RunShow(std::string unit) {
    const AdInfo ad = NewAd(unit);
    // Show returns before any event is raised, and readiness is judged only after this frame.
    co_await NextFrame();
    const bool wasReady = IsReady(unit);
    // Without a loaded ad failingShows is not counted down: at 1 it stays 1 until a show that has
    // an ad.
    if (!wasReady || TakeFailure(failingShows)) {
        if (wasReady) units[unit] = State::Empty;
        OnDisplayFailed(ad, {-1, wasReady ? "The ad is broken" : "No ad is loaded"});
        co_return;
    }
    // The ad is used up before the card appears, so the next one can be loaded while this one is
    // on.
    units[unit] = State::Empty;
    if (TakeFailure(lateShows)) co_await RealSeconds(10.5);
    const bool isEndless = TakeFailure(endlessShows);
    const Task<TestCards::AdAnswer> card = cards.ShowAd("Test ad " + unit, isRewarded);
    OnDisplayed(ad);
    OnRevenuePaid(ad);
    const TestCards::AdAnswer answer = co_await card;
    if (answer.wasFollowed) OnClicked(ad);
    // Closing early leaves wasWatched false: no reward, but the ad is still hidden below.
    if (answer.wasWatched && isRewarded) OnRewarded(ad);
    if (!isEndless) OnHidden(ad);
}

void TestBannerAds::Create(const std::string& unit) { PartnerLog::Write(service, "create banner " + unit); }
void TestBannerAds::Load(const std::string& unit) { RunLoad(unit).Forget(); }
void TestBannerAds::Show(const std::string& unit) { shownUnit = unit; }
void TestBannerAds::Hide(const std::string& unit) {
    if (shownUnit == unit) shownUnit.clear();
}

Task<> TestBannerAds::RunLoad(std::string unit) {
    const AdInfo ad = TestAd(unit, "BANNER", 0.001);
    co_await RealSeconds(1);
    OnLoaded(ad);
    // A banner pays once for each load, and not before its unit is the one shown.
    co_await Until([this, unit] { return shownUnit == unit; });
    OnRevenuePaid(ad);
}

void TestAdMediation::SetParameter(const std::string& name, const std::string& value) {
    PartnerLog::Write(service, "set", {{name, value}});
}
void TestAdMediation::SetUserId(const std::string& id) { PartnerLog::Write(service, "set", {{"user", id}}); }

void TestAdMediation::Start() { RunStart().Forget(); }

Task<> TestAdMediation::RunStart() {
    co_await RealSeconds(startTime);
    isStarted = true;
    OnStarted();
}

// The region is known only after the start, as the answer comes from the service.
std::string TestAdMediation::CountryCode() const { return isStarted ? Device::This().region : ""; }
void TestAdMediation::TrackEvent(const std::string& name, const EventParameters& parameters) {
    PartnerLog::Write(service, name, parameters);
}
void TestAdMediation::ShowDebugger() { PartnerLog::Write(service, "show debugger"); }
