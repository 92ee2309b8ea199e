/*
 * Starts the publishing kit and, if there is one, the backend, and answers what the kit asks.
 * StartSdks sets the order: keep the object alive, register the purchase check, initialise the
 * backend, start the kit with its callbacks, then boot the backend with a condition that holds
 * once the kit is ready. The callbacks come back to the getters below, which turn names into
 * enumeration members and give an empty answer where nothing is found.
 */
#include "startup/SDKController.h"

#include "core/data/analytics/AnalyticsContainer.h"
#include "core/hub/events/GameFlow.h"
#include "core/interfaces/IPurchasableProvider.h"
#include "core/interfaces/IVessikBootstrap.h"
#include "core/time/Orrick.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/objects/World.h"
#include "platform/storage/Preferences.h"
#include "platform/text/Parse.h"

using OrrickSDK::Orrick;

REGISTER(SDKController)

namespace {
/// A member by its name, or by its number.
template <NamedEnum E>
std::optional<E> Member(const std::string& text, std::string_view kind) {
    if (const auto member = EnumFrom<E>(text)) return member;
    if (const auto number = Parse<int>(text)) return static_cast<E>(*number);
    Log::Warning("{} {} is not defined in {}.", kind, text, EnumNamesOf(E{}).enumeration);
    return {};
}

struct {
    const char* name;
    void (*forward)();
} constexpr clockShifts[] = {{"Add Week", [] { Orrick::AddWeek(1); }},
                             {"Add Day", [] { Orrick::AddDay(1); }},
                             {"Add Hour", [] { Orrick::AddHour(1); }},
                             {"Add Minutes", [] { Orrick::AddMinutes(1); }},
                             {"Add Seconds", [] { Orrick::AddSeconds(1); }}};
}  // namespace

void SDKController::StartSdks() {
    World::KeepForever(Object());
    // Registered before the kit is initialised, so that a purchase it asks about at once already
    // meets this check.
    Listen(PipwhistleAPI::CanGivePurchases, [this] {  // other scenes have nobody who would keep them
        return Managers::EventManager::GameStarted && startUpScene->Value() == SceneType::Init;
    });
    auto* backend = GetComponent<IVessikBootstrap>();
    if (backend) backend->Initialize();

    PipwhistleAPI::StartLogStoring();
    const Ref<SDKController> game = this;
    PipwhistleAPI::InitializePipwhistle(
        {.GetParameter = [game](const std::string& name) { return game->GetParameter(name); },
         .GetParametersForEvent =
             [game](const std::string& name) { return game->GetParametersForEvent(name); },
         .GetPurchasables = [game] { return game->GetPurchasables(); },
         .UserExistBeforeSDK = UserExistBeforeSDK});
    // Boot is given the condition and not its present value, since the kit may become ready later:
    // both its remote configs and its own start must be done.
    if (backend)
        backend->Boot(
            [] { return PipwhistleAPI::IsRemoteConfigsFetched() && PipwhistleAPI::IsInitialized(); });

    for (const auto& [name, forward] : clockShifts) PipwhistleAPI::AddDebugMethod(name, forward, "");
    PipwhistleAPI::AddDebugInfo(
        "OrrickFetch",
        [] {
            // IsInitialized comes first, so the clock isn't asked for its fetched time before it
            // has started.
            return std::string(Orrick::IsInitialized() && Orrick::TimeFetchedFromServer() ? "True" : "False");
        },
        "");
}

std::string SDKController::GetParameter(const std::string& paramName) const {
    const auto id = Member<AnalyticsParameterEnum>(paramName, "Parameter");
    return id ? analyticContainer->Get(*id) : "";
}

PipwhistleAPI::Parameters SDKController::GetParametersForEvent(const std::string& eventName) const {
    const auto id = Member<AnalyticsEventTypeEnum>(eventName, "Event");
    return id ? analyticContainer->GetParametersForEvent(*id) : PipwhistleAPI::Parameters();
}

std::vector<Purchasable*> SDKController::GetPurchasables() const {
    return products ? products->GetPurchasables() : std::vector<Purchasable*>();
}

// Only a stored 0 counts: with no entry the default 1 gives false, so a new player isn't taken for
// an old one.
bool SDKController::UserExistBeforeSDK() { return Preferences::GetInt("FirstPopUp", 1) == 0; }
