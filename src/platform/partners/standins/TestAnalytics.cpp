/*
 * Turns what the game reports to analytics and crash reporting into lines of the partners' log,
 * under a service name for each. Most calls write their line at once. Ad payments come by another
 * way: after FollowAdRevenue the mediation's events lead to OnAdPaid. The questions to crash
 * reporting are answered after a short wait, as a real service would.
 */
#include "platform/partners/standins/TestAnalytics.h"

#include "platform/partners/IAdMediation.h"
#include "platform/partners/PartnerLog.h"
#include "platform/tasks/Waits.h"
#include "platform/text/NumberFormat.h"

namespace {
constexpr const char *analytics = "analytics", *crashReports = "crash reports";
}  // namespace

void TestGameAnalytics::Start(const std::string& gameVersion) {
    PartnerLog::Write(analytics, "start", {{"version", gameVersion}});
}

// Each kind of ad has its own event, so each needs the handler; payments of a kind left out would
// be missing from the log.
void TestGameAnalytics::FollowAdRevenue(IAdMediation& mediation) {
    mediation.Interstitials().OnRevenuePaid.Add(this, &TestGameAnalytics::OnAdPaid);
    mediation.Rewarded().OnRevenuePaid.Add(this, &TestGameAnalytics::OnAdPaid);
    mediation.Banners().OnRevenuePaid.Add(this, &TestGameAnalytics::OnAdPaid);
}

void TestGameAnalytics::OnAdPaid(const AdInfo& ad) {
    PartnerLog::Write(analytics, "ad paid", {{"unit", ad.unit}, {"revenue", ToText(ad.revenue)}});
}

void TestGameAnalytics::TrackEvent(const std::string& name, const EventParameters& parameters) {
    PartnerLog::Write(analytics, name, parameters);
}

void TestGameAnalytics::TrackProgression(Progression progression, const std::string& level) {
    // The name of the value becomes the event: Completed with level "3" gives "analytics:
    // Completed level=3".
    PartnerLog::Write(analytics, NameOf(progression), {{"level", level}});
}

void TestGameAnalytics::TrackPurchase(const std::string& currency, int cents, const std::string& category,
                                      const std::string& product, const std::string& cart) {
    PartnerLog::Write(analytics, "purchase",
                      {{"currency", currency},
                       {"cents", ToText(cents)},
                       {"category", category},
                       {"product", product},
                       {"cart", cart}});
}

Task<bool> TestCrashReports::CheckDependencies() {
    co_await RealSeconds(0.2);
    // Read after the wait, so a test can still change it until the answer is given.
    co_return hasDependencies;
}

Task<std::string> TestCrashReports::GetAuthToken() {
    co_await RealSeconds(0.2);
    co_return "a test's token";
}

void TestCrashReports::TrackEvent(const std::string& name,
                                  const std::vector<CrashReportParameter>& parameters) {
    EventParameters texts;
    for (const auto& [key, value] : parameters) {
        const double* number = std::get_if<double>(&value);
        // Numbers are written as text. A value that is no double must be a string, or std::get
        // throws.
        texts[key] = number ? ToText(*number) : std::get<std::string>(value);
    }
    PartnerLog::Write(crashReports, name, texts);
}
