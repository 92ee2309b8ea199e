/*
 * Starts the attribution service and links it to the PipwhistleAPI hub. Requests from the hub come
 * in through the listeners set up in OnCreated, and the service's replies go out as log lines or
 * hub events. Initialize hands the configuration to the service once. GetAttribution serves both
 * the timed hub request and TrackAttribution, and keeps the first useful answer in kitFiles, so
 * later starts needn't ask the service again.
 */
#include "publishing/AttributionPartner.h"

#include "platform/data/JsonWriter.h"
#include "platform/data/Records.h"
#include "platform/device/Device.h"
#include "platform/log/Log.h"
#include "platform/partners/IAttribution.h"
#include "platform/tasks/AnswerWithin.h"
#include "platform/text/Format.h"
#include "publishing/KitFiles.h"

using Parameters = PipwhistleAPI::Parameters;

namespace {
constexpr const char* savedKey = "pipwhistle_attribution";

/// What the service has told at an earlier start. A damaged file counts as none.
std::optional<Parameters> SavedAttribution() {
    try {
        // A missing entry reads as "null", which parses to a null Json and so gives nullopt
        // without a warning. Reading the message stands inside the try as well, so a JsonError
        // from either step ends the same way.
        const Json saved = Json::Parse(kitFiles.Get(savedKey, "null"), savedKey);
        if (!saved.IsNull()) return ReadMessage<Parameters>(saved);
    } catch (const JsonError& error) {
        Log::Warning("{}", error.what());
    }
    return std::nullopt;
}

// Every fact becomes text. An unset cost amount becomes an empty string, which GetAttribution
// counts as "not known".
Parameters FactsOf(const Attribution& source) {
    return {{"Adgroup", source.adgroup},
            {"Campaign", source.campaign},
            {"Creative", source.creative},
            {"Network", source.network},
            {"ClickLabel", source.clickLabel},
            {"CostAmount", source.costAmount ? ToText(*source.costAmount) : ""},
            {"CostType", source.costType},
            {"TrackerName", source.trackerName},
            {"TrackerToken", source.trackerToken},
            {"SocialInstallReferrer", source.socialInstallReferrer}};
}

// Hands back a default T when the time is up, so a caller sees an empty map or an empty string
// rather than an error. The divisor is a double, so 500 milliseconds give 0.5 seconds and not 0.
template <class T>
Task<T> Within(int milliseconds, Task<T> answer) {
    return AnswerWithin(milliseconds / 1000., std::move(answer), T(),
                        [] { Log::Warning("[Pipwhistle] ERROR: Get Attribution timed out"); });
}
}  // namespace

void AttributionPartner::OnCreated() {
    Listen(PipwhistleAPI::TrackMeasurementEvent, &AttributionPartner::TrackMeasurementEvent);
    Listen(PipwhistleAPI::GetAttributionAsync, [this](int limit) { return Within(limit, GetAttribution()); });
    Listen(PipwhistleAPI::GetAttributionNetworkAsync,
           [this](int limit) { return Within(limit, GetNetwork()); });
    Listen(attribution->OnEventSent, &AttributionPartner::EventSent);
    Listen(attribution->OnEventFailed, &AttributionPartner::EventFailed);
    Listen(attribution->OnSessionFailed, &AttributionPartner::SessionFailed);
    Listen(attribution->OnSessionSent, [](const AttributionReply& reply) {
        PipwhistleAPI::WriteLine("Attribution session success: " + reply.response);
    });
    Listen(attribution->OnAttributionChanged, [](const Attribution& source) {
        PipwhistleAPI::WriteLine("Attribution attribution changed: " +
                                 JsonWriter().Value(FactsOf(source)).text);
    });
}

void AttributionPartner::Initialize(const PipwhistleAPI::Delegates&) {
    const AttributionConfiguration& config = configs->attribution;
    const bool isProduction = IsProduction();
    // Set before Start, so the parameter is in place when the service begins its work.
    attribution->AddParameter("deviceId", Device::This().uniqueId);
    // These settings are read just once. Switching dev mode later through
    // PipwhistleMono::EnableDevMode changes the configuration but not logsAll here.
    attribution->Start({.appToken = config.appToken,
                        .isProduction = isProduction,
                        .logsAll = configs->pipwhistle.devMode,
                        .defaultTracker = config.defaultTracker,
                        .preinstallFile = config.preinstallFilePath,
                        .tracksPreinstall = config.preinstallTrackingEnabled,
                        .sendsInBackground = config.sendInBackground,
                        .opensDeferredLinks = config.isDeferredDeeplinkEnabled,
                        .readsCosts = config.isCostDataInAttributionEnabled,
                        .readsAdvertisingId = config.idfaInfoReading,
                        .usesAdServices = config.isAdServicesEnabled,
                        .usesAdNetworkAttribution = config.isSkanAttributionEnabled,
                        .usesLinkMe = config.linkMe,
                        .isForChildren = config.coppaCompliant,
                        .isKidsApp = config.playstoreKidsApp});
    const std::string mode = isProduction ? "Production" : "Sandbox";
    // The lambda holds its own copy of the text, because it outlives this function. It shows the
    // mode the service was started with, even after another one has been chosen for the next
    // start.
    PipwhistleAPI::AddDebugInfo(
        "Attribution Mode ", [mode] { return mode; }, "Quillmere");
}

/// What developers have chosen on this device comes first.
bool AttributionPartner::IsProduction() const {
    // A saved "1" means production and any other saved value the sandbox. With nothing saved the
    // configuration decides, and there only the exact word "Sandbox" leaves production: "sandbox"
    // or an empty text still gives true.
    const std::optional<std::string> chosen = kitFiles.Get(environmentKey);
    return chosen ? chosen == "1" : configs->attribution.environment != "Sandbox";
}

/// The first answer serves for good.
Task<Parameters> AttributionPartner::GetAttribution() {
    if (const auto saved = SavedAttribution()) co_return *saved;
    const Parameters facts = FactsOf(co_await attribution->GetAttribution());
    // One filled value is enough to save the whole answer. If all ten are empty, the answer is
    // returned but not saved. Otherwise a start at which the service knew nothing yet would fix an
    // empty answer for good.
    bool isKnown = false;
    for (const auto& [name, value] : facts) isKnown |= !value.empty();
    if (isKnown) kitFiles.Set(savedKey, JsonWriter().Value(facts).text);
    co_return facts;
}

// Asks the service on each call and neither reads nor writes the saved answer.
Task<std::string> AttributionPartner::GetNetwork() {
    co_return (co_await attribution->GetAttribution()).network;
}

// Waits without the time limit that Within gives to hub requests, so the event goes out however
// late the answer comes.
Task<> AttributionPartner::TrackAttribution() {
    PipwhistleAPI::TrackCustomEvent("attribution", co_await GetAttribution());
}

void AttributionPartner::TrackMeasurementEvent(std::string_view token) {
    attribution->TrackEvent(std::string(token));
}

void AttributionPartner::EventSent(const AttributionReply& reply) {
    // Outside dev mode this handler also leaves OnMeasurementEventTrack unraised.
    if (!configs->pipwhistle.devMode) return;
    PipwhistleAPI::WriteLine(
        Text::Format("Attribution event success: | Token: {0}, Message: {1} Response: {2} |", reply.token,
                     reply.message, reply.response));
    PipwhistleAPI::OnMeasurementEventTrack(reply.token);
}

// Goes straight to the log, so it appears without dev mode too. SessionFailed uses WriteLine,
// which stays silent unless dev mode is on.
void AttributionPartner::EventFailed(const AttributionReply& reply) {
    Log::Warning(
        "[Pipwhistle] ERROR: Event token Attribution event failure: | Token: {} Message: {} Response: {} | "
        "failed.",
        reply.token, reply.message, reply.response);
}

void AttributionPartner::SessionFailed(const AttributionReply& reply) {
    PipwhistleAPI::WriteLine(Text::Format("Attribution session failure: Message: {0} Response: {1}",
                                          reply.message, reply.response));
}
