/*
 * Runs the analytics client: it sets up the event sender, starts it, and then reports the opening,
 * ad revenue, attribution and experiment groups. OnCreated adds the remote configuration and the
 * metadata to the same object, where the later steps use them. The sender's OnStarted leads to
 * Started, which sets hasStarted; until then queued events are dropped and session figures read 0.
 * Events travel as Base64 of a JSON object with a name and its data.
 */
#include "publishing/ombra/Ombra.h"

#include "platform/data/Records.h"
#include "platform/device/Device.h"
#include "platform/log/Log.h"
#include "platform/partners/IAdMediation.h"
#include "platform/partners/IAttribution.h"
#include "platform/partners/IEventSender.h"
#include "platform/tasks/AnswerWithin.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Base64.h"
#include "platform/text/Format.h"
#include "platform/time/Clock.h"
#include "publishing/KitFiles.h"
#include "publishing/ombra/OmbraLocal.h"
#include "publishing/ombra/OmbraMetadata.h"
#include "publishing/ombra/OmbraRemoteConfiguration.h"

namespace Local = OmbraLocal;

namespace {

std::string Encode(const std::string& event, const auto& parameters) {
    return Base64::Encode(
        JsonWriter().BeginObject().Member("name", event).Member("Data", parameters).EndObject().text);
}

/// What a service doesn't know, it answers with an empty text.
std::optional<std::string> Known(std::string text) {
    return text.empty() ? std::nullopt : std::optional(std::move(text));
}

}  // namespace

/// Which advertisement brought the player, as far as it is known.
struct OmbraAttributionInformation {
    std::string deviceId = Device::This().uniqueId;
    std::string platform = "android";
    std::string appId = Device::This().application.identifier;
    std::optional<std::string> adId;  // of the attribution service
    std::optional<EventParameters> attributionAttribution;
    std::optional<std::string> idfa, idfv, attributionSdkVersion, mediationCountry;
    FIELDS(deviceId, platform, appId, adId, attributionAttribution, idfa, idfv, attributionSdkVersion,
           mediationCountry)
};

void Ombra::OnCreated() {
    remote = &AddComponent<OmbraRemoteConfiguration>();
    metadata = &AddComponent<OmbraMetadata>();
    Listen(PipwhistleAPI::SessionCount, &Ombra::SessionCount);
    Listen(PipwhistleAPI::SessionPlaytime, &Ombra::SessionPlaytime);
}

void Ombra::Initialize(const PipwhistleAPI::Delegates& game) {
    const std::string& project = configs->ombra.gcloudProjectNumber;
    // Without a project number nothing starts, yet IsInitialized answers true, so that nobody
    // waits for a client that won't come.
    if (project.empty()) {
        Log::Warning("Ombra: GCloudProjectNumber is not set. Ombra initialization failed.");
        return;
    }
    began = Clock::RealTime();
    sender->SetAppIdentifier(Base64::Encode(Device::This().application.identifier));
    sender->SetDeviceId(Base64::Encode(Device::This().uniqueId));
    sender->SetQueueSize(10);
    sender->SetQueueTimer(90);
    sender->SetLogged(configs->pipwhistle.devMode);
    if (!configs->pipwhistle.devMode) sender->SuppressErrors();
    sender->SetEndpoint(static_cast<int>(OmbraEndpointType::LB));
    // The game is asked only until the client has started once. The answer is also stored, because
    // OmbraMetadata reads it from the files and sends "NotDefined" where there is none.
    if (Local::IsFirstBoot() && game.UserExistBeforeSDK) {
        const bool existed = game.UserExistBeforeSDK();
        Local::files.SetBool(Local::userExistedBefore, existed);
        sender->SetUserExistedBefore(existed);
    }
    // Only a stored "0" selects the sandbox; a missing value or another text means production.
    const bool isSandbox = kitFiles.Get(environmentKey) == "0";
    sender->SetEnvironment(
        static_cast<int>(isSandbox ? OmbraEnvironment::Sandbox : OmbraEnvironment::Production));
    PipwhistleAPI::AddDebugInfo(
        "OmbraEnvironment",
        [this] { return std::string(NameOf(static_cast<OmbraEnvironment>(sender->Environment()))); },
        "Quillmere");

    // Listening comes before Start, so that a sender which answers at once isn't missed. Begin
    // hands over the metadata before Start as well, and after the stored answer above, which it
    // reads.
    Listen(sender->OnStarted, &Ombra::Started);
    metadata->Begin();
    sender->Start(project);
}

bool Ombra::IsInitialized() const {
    // A failed fetch counts as settled too, so the game can go on without remote values. Only
    // NotFetched holds it back, and only where remote configuration is in use.
    const bool isSettled =
        !configs->ombra.useRemoteConfig || remote->State() != RemoteConfigState::NotFetched;
    return (hasStarted && isSettled) || configs->ombra.gcloudProjectNumber.empty();
}

void Ombra::Started() {
    // Further calls end here, so the listeners and tasks below are set up once.
    if (std::exchange(hasStarted, true)) return;
    ImmediateOmbra("OmbraOpen", {{"OpenTimeSeconds", ToText(Clock::RealTime() - began)}});
    // From here IsFirstBoot answers false, in this session too; the metadata that Begin sent was
    // gathered before.
    Local::files.SetBool(Local::firstBoot, false);

    remote->ApplyInitParams().Forget();
    if (configs->ombra.useRemoteConfig) remote->FetchRemoteConfigs().Forget();
    Listen(mediation->Interstitials().OnRevenuePaid, &Ombra::TrackImpression);
    Listen(mediation->Rewarded().OnRevenuePaid, &Ombra::TrackImpression);
    Listen(mediation->Banners().OnRevenuePaid, &Ombra::TrackImpression);
    TrackAttributionEvents().Forget();
    UpdateAbGroupWhenReady().Forget();
}

void Ombra::EnqueueOmbra(const std::string& name, const EventParameters& parameters) {
    if (hasStarted) {
        sender->Enqueue(Encode(name, parameters));
    } else {
        PipwhistleAPI::WriteLine("Ombra is not initialized yet. Cannot send analytics: " + name);
    }
}

void Ombra::ImmediateOmbra(const std::string& name, const EventParameters& parameters) {
    sender->SendNow(Encode(name, parameters));
}

void Ombra::TrackImpression(const AdInfo& ad) {
    // The order decides which value wins: the ad's own entries may replace ADSource, while
    // DeviceID and Currency replace those of the ad. An empty value of the ad becomes an absent
    // one.
    OrderedMap<std::string, std::optional<std::string>> facts{{"ADSource", "mediation"}};
    for (const auto& [name, value] : ad.Dictionary()) facts[name] = Known(value);
    facts["DeviceID"] = Device::This().uniqueId;
    facts["Currency"] = "USD";
    sender->SendNow(Encode("ad_impression", facts));
}

/// After each answer, all that is known by then. None waits for another.
Task<> Ombra::TrackAttributionEvents() {
    // Shared by the tasks started below, which may outlive this one: each fills its own field and
    // then sends the whole record.
    const auto known = std::make_shared<OmbraAttributionInformation>();
    constexpr double longestAnswer = 30;  // seconds
    // Awaited before the others start, so that each of their messages can carry adId. After 30
    // seconds the empty text stands in, adId stays absent and the rest goes on.
    known->adId = Known(co_await AnswerWithin(longestAnswer, attribution->GetDeviceId(), std::string()));
    // Looked up once: if mediation hasn't started by now, the messages go without its country.
    if (mediation->IsStarted()) known->mediationCountry = Known(mediation->CountryCode());
    TrackAnswer(known, &OmbraAttributionInformation::attributionAttribution, AskForSource()).Forget();
    TrackAnswer(known, &OmbraAttributionInformation::attributionSdkVersion, attribution->GetVersion())
        .Forget();
    TrackAnswer(known, &OmbraAttributionInformation::idfv, attribution->GetVendorId()).Forget();
    if (configs->attribution.idfaInfoReading)
        TrackAnswer(known, &OmbraAttributionInformation::idfa, attribution->GetAdvertisingId()).Forget();
}

template <class T>
Task<> Ombra::TrackAnswer(std::shared_ptr<OmbraAttributionInformation> known,
                          std::optional<T> OmbraAttributionInformation::*fact, Task<T> answer) {
    // An empty text becomes an absent field, while an answer of another type is stored as it
    // comes, even when it is empty.
    if constexpr (std::is_same_v<T, std::string>) {
        (*known).*fact = Known(co_await answer);
    } else {
        (*known).*fact = co_await answer;
    }
    // Written only after the answer is in. If the version arrives first and the vendor's id
    // second, the first message holds adId and the version, the second holds all three.
    const std::string data = Base64::Encode(WriteMessage(*known));
    sender->SendAttribution(JsonWriter().BeginObject().Member("data", data).EndObject().text);
}

Task<EventParameters> Ombra::AskForSource() {
    const Attribution source = co_await attribution->GetAttribution();
    EventParameters known;
    // Only filled fields are passed on, so an unknown source gives an empty set, which TrackAnswer
    // still stores and sends.
    for (const auto& [name, text] : {std::pair("TrackerToken", source.trackerToken),
                                     {"TrackerName", source.trackerName},
                                     {"Network", source.network},
                                     {"Campaign", source.campaign},
                                     {"Adgroup", source.adgroup},
                                     {"Creative", source.creative}})
        if (!text.empty()) known[name] = text;
    co_return known;
}

/// After a minute it gives up.
Task<> Ombra::UpdateAbGroupWhenReady() {
    for (int attempt = 0; attempt < 6; attempt++) {
        // The first attempt runs at once; before the other five it waits 2, 4, 8, 16 and 32
        // seconds, 62 in all.
        if (attempt) co_await RealSeconds(1 << attempt);
        // Each `continue` uses up an attempt, here while the configuration isn't fetched and below
        // while neither experiment is known.
        if (configs->ombra.useRemoteConfig && remote->State() != RemoteConfigState::Fetched) continue;
        const auto [primary, secondary] = PipwhistleAPI::TryGetExperiments();
        if (!primary && !secondary) continue;
        // An empty text stands for a missing experiment; SetAbGroups then keeps the group it has.
        metadata->SetAbGroups(primary ? primary->Value : "", secondary ? secondary->Value : "");
        co_return;
    }
}

void Ombra::OnApplicationPause(bool paused) { sender->OnAppPause(paused); }
void Ombra::OnApplicationFocus(bool focused) { sender->OnAppFocus(focused); }
void Ombra::OnApplicationQuit() { sender->OnAppQuit(); }
int Ombra::SessionCount() { return hasStarted ? sender->SessionCount() : 0; }
int Ombra::SessionPlaytime() { return hasStarted ? sender->SessionPlaytime() : 0; }
