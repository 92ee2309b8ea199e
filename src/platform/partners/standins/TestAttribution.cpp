/*
 * Answers for an attribution service after a short delay and logs what it is told. The session and
 * the events go the same way through Send, which writes a line and then raises the event for
 * success or failure. Questions about the player wait for as long as a test's flags hold the
 * answer back.
 */
#include "platform/partners/standins/TestAttribution.h"

#include "platform/device/Device.h"
#include "platform/partners/PartnerLog.h"
#include "platform/tasks/Waits.h"
#include "platform/text/NumberFormat.h"

namespace {
constexpr const char* service = "attribution";
constexpr double answerTime = 0.2;  // seconds
}  // namespace

void TestAttribution::AddParameter(const std::string& name, const std::string& value) {
    PartnerLog::Write(service, "add parameter", {{name, value}});
}

void TestAttribution::Start(const AttributionSettings& settings) {
    PartnerLog::Write(service, "start", {{"production", ToText(settings.isProduction)}});
    Send({}).Forget();
}

// The token must not be empty, since Send takes an empty one for the session that Start reports.
void TestAttribution::TrackEvent(const std::string& token) { Send(token).Forget(); }

/// An event, or the session when there is no token.
Task<> TestAttribution::Send(std::string token) {
    co_await RealSeconds(answerTime);
    const bool isSession = token.empty();
    // Written before the outcome is decided, so the log has a line for failed sendings too.
    PartnerLog::Write(service, isSession ? "session" : "event " + token);
    const AttributionReply reply{token, failsToSend ? "No connection" : "Received", "{}"};
    if (failsToSend) {
        (isSession ? OnSessionFailed : OnEventFailed)(reply);
    } else {
        (isSession ? OnSessionSent : OnEventSent)(reply);
    }
}

void TestAttribution::TrackAdRevenue(const AttributionAdRevenue& revenue) {
    PartnerLog::Write(service, "ad revenue",
                      {{"source", revenue.source},
                       {"revenue", ToText(revenue.revenue)},
                       {"currency", revenue.currency},
                       {"network", revenue.network},
                       {"unit", revenue.unit},
                       {"placement", revenue.placement}});
}

Task<Attribution> TestAttribution::GetAttribution() {
    co_await RealSeconds(answerTime);
    // The attribution is read only after the search ends, so a test can set it first and then
    // clear isSearching.
    if (isSearching) co_await Until([this] { return !isSearching; });
    co_return attribution;
}

// The text is taken by value, because the callers pass temporaries that are gone before the wait
// is over.
Task<std::string> TestAttribution::Answer(std::string text) {
    co_await RealSeconds(answerTime);
    co_return text;
}
Task<std::string> TestAttribution::GetDeviceId() {
    // The usual delay begins only once the id is no longer hidden; hiding it again during that
    // delay changes nothing.
    if (hidesDeviceId) co_await Until([this] { return !hidesDeviceId; });
    co_return co_await Answer("attribution-" + Device::This().uniqueId);
}
Task<std::string> TestAttribution::GetAdvertisingId() {
    return Answer("advertising-" + Device::This().uniqueId);
}
Task<std::string> TestAttribution::GetVendorId() { return Answer("vendor-" + Device::This().uniqueId); }
Task<std::string> TestAttribution::GetVersion() { return Answer("test"); }
