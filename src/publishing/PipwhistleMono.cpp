/*
 * Builds the kit's components, starts the partners in order and tells the game when it may go on.
 * InitializePipwhistle stores the game's delegates and sets off the routine, which runs each
 * partner through RunInitializer and then waits until the preconditions are settled or the time is
 * up. Only after that is isInitialized set, and the attribution event, the experiment event and
 * the network watch begin. Both kinds of waiting share the start time in began and the set of
 * failed partners. Dev mode decides whether WriteLine logs at all.
 */
#include "publishing/PipwhistleMono.h"

#include <algorithm>

#include "platform/data/Registry.h"
#include "platform/device/Device.h"
#include "platform/device/Host.h"
#include "platform/log/Log.h"
#include "platform/objects/World.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Format.h"
#include "platform/time/Clock.h"
#include "publishing/AttributionPartner.h"
#include "publishing/EventTracking.h"
#include "publishing/FrameRateTracking.h"
#include "publishing/KitFiles.h"
#include "publishing/RemoteValues.h"
#include "publishing/SmallPartners.h"
#include "publishing/StorePurchases.h"
#include "publishing/UserTags.h"
#include "publishing/ads/Advertising.h"
#include "publishing/ads/CrossPromoPartner.h"
#include "publishing/ads/MediationPartner.h"
#include "publishing/debug/Support.h"
#include "publishing/ombra/Ombra.h"

namespace {
// Counts from began for the whole start and not for each partner. If the first partners use up 4
// seconds, a blocking one after them can hold the start for 11 at most.
constexpr double longestStart = 15;  // seconds
constexpr const char* devModeKey = "pipwhistle_devModeEnabledLocalOverride";
constexpr const char* firstSessionKey = "Pipwhistle_FirstBoot";
}  // namespace

REGISTER(PipwhistleMono)

void PipwhistleMono::OnCreated() {
    // A choice saved on this device replaces the configured one, and only "1" turns dev mode on.
    // It comes before the components are added, so they find the final value.
    if (const auto enabled = kitFiles.Get(devModeKey)) configs->pipwhistle.devMode = enabled == "1";
    events = &AddComponent<EventTracking>();
    ads = &AddComponent<Advertising>();
    AddComponent<FrameRateTracking>();
    AddComponent<Support>();
    AddComponent<UserTags>();
    attribution = &AddComponent<AttributionPartner>();
    // A braced list is evaluated from left to right, so the components are also added in this
    // order. Moving an entry changes when its service starts.
    partners = {&AddComponent<MediationPartner>(),      &AddComponent<Ombra>(),
                &AddComponent<CrashAnalyticsPartner>(), attribution,
                &AddComponent<GameMetricsPartner>(),    &AddComponent<CrossPromoPartner>(),
                &AddComponent<StorePurchases>(),        &AddComponent<SocialPartner>()};
    Listen(PipwhistleAPI::InitializePipwhistle, &PipwhistleMono::InitializePipwhistle);
    Listen(PipwhistleAPI::IsInitialized, &PipwhistleMono::IsInitialized);
    Listen(PipwhistleAPI::IsDevModeEnabled, &PipwhistleMono::IsDevModeEnabled);
    Listen(PipwhistleAPI::WriteLine, &PipwhistleMono::WriteLine);
    Listen(PipwhistleAPI::TrackEvent, &PipwhistleMono::TrackEvent);
    Listen(PipwhistleAPI::IsFirstSession, &PipwhistleMono::IsFirstSession);
    Listen(PipwhistleAPI::HasInternetConnection, &PipwhistleMono::HasInternetConnection);
}

// A missing entry means the first session. OnApplicationQuit writes false, so the answer stays
// true for the whole of that session.
bool PipwhistleMono::IsFirstSession() { return kitFiles.GetBool(firstSessionKey, true); }
bool PipwhistleMono::HasInternetConnection() { return Host::HasNetwork(); }

void PipwhistleMono::InitializePipwhistle(const PipwhistleAPI::Delegates& game) {
    // Filled delegates also mark that the start has begun, so a second call changes nothing.
    if (delegates) {
        Log::Warning("[Pipwhistle] ERROR: Pipwhistle already initialized.");
        return;
    }
    // Must be set before the routine runs, because RunInitializer dereferences it.
    delegates = game;
    World::KeepForever(Object());
    // The caller gets control back without waiting for the end; the game learns of it through
    // IsInitialized.
    InitializePipwhistleRoutine().Forget();
}

Task<> PipwhistleMono::InitializePipwhistleRoutine() {
    // IsLate measures from here, so this comes before the first partner starts.
    began = Clock::RealTime();
    WriteLine(Text::Format("Starting initialize sequence for deviceID: {0}, Environment: {1}",
                           Device::This().uniqueId,
                           kitFiles.Get(environmentKey, "1") == "1" ? "Production" : "Sandbox"));
    // This may clear the fetched values, so it has to happen before a partner can bring new ones.
    remoteValues->BeginFetch();
    // One at a time: a partner that blocks delays all those after it, while the others let the
    // loop go on at once. When the time is up, the remaining partners are still started, but none
    // is waited for.
    for (Partner* partner : partners) co_await RunInitializer(*partner);

    WriteLine("Waiting for all InitializeRunner flags.");
    ads->Begin();
    const auto isOver = [this] { return IsThirdPartiesInitialized() || IsLate(); };
    if (!isOver()) co_await Until(isOver);
    for (const Partner* partner : partners) {
        const bool isAwaited = partner->Boot().isPrecondition || partner->Boot().blocksMainThread;
        // After a start in good time this finds nothing. A partner that threw counts as settled
        // and was reported by RunInitializer already.
        if (isAwaited && !IsSettled(*partner))
            Log::Warning("[Pipwhistle] ERROR: The game no longer waits for {}", NameOf(partner->Type()));
    }
    isInitialized = true;
    WriteLine(
        Text::Format("{0} init benchmark: {1} seconds.", SdkType::Pipwhistle, Clock::RealTime() - began));

    remoteValues->LogExperimentStatus();
    // Forgotten, not awaited, since the service may take long to answer and the rest of the start
    // doesn't depend on it.
    attribution->TrackAttribution().Forget();
    AddDebugMethods();
    events->TrackABGroupEventWhenReady().Forget();
    SlowUpdate().Forget();
}

Task<> PipwhistleMono::RunInitializer(Partner& partner) {
    // An exception from one partner is logged and stops neither the others nor the game. Being in
    // failed makes the partner count as settled, so no wait hangs on it.
    try {
        partner.Initialize(*delegates);
    } catch (const std::exception& error) {
        Log::Warning("[Pipwhistle] ERROR: {} can't start: {}", NameOf(partner.Type()), error.what());
        failed.insert(&partner);
    }
    PipwhistleAPI::AddDebugInfo(
        std::string(NameOf(partner.Type())), [&partner] { return ToText(partner.IsInitialized()); },
        "Quillmere");
    // Runs alongside, so the log also tells of partners that nobody waits for.
    LogWhenReady(partner).Forget();
    const auto isOver = [this, &partner] { return IsSettled(partner) || IsLate(); };
    if (partner.Boot().blocksMainThread && !isOver()) co_await Until(isOver);
}

Task<> PipwhistleMono::LogWhenReady(Partner& partner) {
    const double start = Clock::RealTime();
    // A partner that is ready at once, such as AttributionPartner, is logged without any wait.
    if (!partner.IsInitialized()) co_await Until([&partner] { return partner.IsInitialized(); });
    WriteLine(Text::Format("{0} init benchmark: {1} seconds.", partner.Type(), Clock::RealTime() - start));
    WriteLine(Text::Format(partner.Boot().blocksMainThread
                               ? "Running initializer with a hold on main thread: {0}"
                               : "Ran initializer method without blocking main thread: {0}",
                           partner.Type()));
}

// Partners that aren't preconditions are passed over, even if they are still starting.
bool PipwhistleMono::IsThirdPartiesInitialized() const {
    return std::all_of(partners.begin(), partners.end(), [this](const Partner* partner) {
        return !partner->Boot().isPrecondition || IsSettled(*partner);
    });
}

bool PipwhistleMono::IsSettled(const Partner& partner) const {
    return failed.contains(&partner) || partner.IsInitialized();
}

bool PipwhistleMono::IsLate() const { return Clock::RealTime() >= began + longestStart; }

Task<> PipwhistleMono::SlowUpdate() {
    for (bool wasConnected = HasInternetConnection();;) {
        co_await RealSeconds(1);
        // Only a change is announced. As there are just two states, flipping the old one gives the
        // new one. A break that begins and ends between two looks goes unnoticed.
        if (HasInternetConnection() == wasConnected) continue;
        wasConnected = !wasConnected;
        PipwhistleAPI::OnConnectionChanged(wasConnected);
    }
}

void PipwhistleMono::OnApplicationQuit() {
    if (IsFirstSession()) kitFiles.SetBool(firstSessionKey, false);
}

// Sets the running value, which takes effect at the next WriteLine, and the saved one, which
// OnCreated reads at the next start.
void PipwhistleMono::EnableDevMode(bool enabled) {
    configs->pipwhistle.devMode = enabled;
    kitFiles.Set(devModeKey, enabled ? "1" : "0");
}

void PipwhistleMono::AddDebugMethods() {
    const std::pair<const char*, std::function<void()>> methods[] = {
        {"EnablePipwhistleLogs", [this] { EnableDevMode(true); }},
        {"DisablePipwhistleLogs", [this] { EnableDevMode(false); }},
        {"Copy BundleId:DeviceId",
         [] { Host::SetClipboard(Device::This().application.identifier + ":" + Device::This().uniqueId); }},
        {"RateUs Test", [] { PipwhistleAPI::ShowRateUsPopUp(); }},
        {"EnableProductionEnvironment", [] { ChooseForNextStart(environmentKey, "1"); }},
        {"EnableSandboxEnvironment",
         [this] {
             ChooseForNextStart(environmentKey, "0");
             EnableDevMode(true);
         }},
        {"Show Bug Report Panel", [] { PipwhistleAPI::ShowBugReportPanel(); }},
    };
    for (const auto& [name, method] : methods) PipwhistleAPI::AddDebugMethod(name, method, "Pipwhistle");
    PipwhistleAPI::AddDebugInfo(
        "DeviceID", [] { return Device::This().uniqueId; }, "Quillmere");
}

void PipwhistleMono::WriteLine(std::string_view text) {
    if (configs->pipwhistle.devMode) Log::Info("[Pipwhistle]: {}", text);
}

void PipwhistleMono::TrackEvent(std::string_view name) {
    // The game supplies the parameters through its delegate. Before InitializePipwhistle, or
    // without that delegate, the event is dropped with a warning.
    if (delegates && delegates->GetParametersForEvent) {
        PipwhistleAPI::TrackCustomEvent(name, delegates->GetParametersForEvent(std::string(name)));
    } else {
        Log::Warning("[Pipwhistle] ERROR: Parameter dictionary is null on event request: {}", name);
    }
}
