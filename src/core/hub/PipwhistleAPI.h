#pragma once
#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>

#include "platform/data/OrderedMap.h"
#include "platform/data/TypeName.h"
#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"
#include "platform/tasks/Task.h"
#include "platform/text/Parse.h"

class Purchasable;
enum class InGameAdNetwork;
enum class Progression;
struct AdInfo;
struct PurchaseCallbacks;

PER_GAME_BEGIN

/// What the game asks of the publishing kit. The records are in PipwhistleRecords.h.
class PipwhistleAPI {
public:
    using Parameters = OrderedMap<std::string, std::string>;
    struct Delegates;
    struct Experiments;
    struct AdCallbacks;
    struct BannerCallbacks;
    struct AdCounts;

    // The kit starts once, with the first scene. Within some seconds it is ready, whatever the network does,
    // and the game goes on.

    inline static Event<const Delegates&> InitializePipwhistle;
    inline static Provider<bool()> IsInitialized{true};  // without a kit there is nothing to wait for
    inline static Provider<bool()> HasInternetConnection{true};
    inline static Event<bool> OnConnectionChanged;  // spare
    inline static Provider<bool()> IsFirstSession;  // until the first orderly end of the program
    inline static Provider<int()> SessionCount;
    inline static Provider<int()> SessionPlaytime;  // seconds since the start
    inline static Provider<Parameters()> GetUserTags;

    // Analytics. What an event tells besides its name is read from the parameters that content lists for it:
    // set them first.

    inline static Event<std::string_view> TrackEvent;
    inline static Event<std::string_view, const Parameters&> TrackCustomEvent;
    inline static Event<std::string_view> TrackMeasurementEvent;  // by the token of the attribution service
    /// With the environment and the level or stage.
    inline static Event<Progression, std::string_view, std::string_view> TrackProgressionEvent;
    /// Only for the networks that bring new players.
    inline static Event<std::string_view, const Parameters&> TrackUAEvent;
    /// An ad that stands in the game's world was seen: what it has paid, in US dollars, and its network.
    inline static Event<double, InGameAdNetwork> TrackInGameAdImpressionEvent;  // spare
    /// What all services have been told.
    inline static Event<std::string_view, const Parameters&> OnEventTrack;
    inline static Event<std::string_view> OnMeasurementEventTrack;
    /// Which advertisement brought the player, as it was first known on this device; empty after so many
    /// milliseconds. `IAttribution` tells it without a limit, and his advertising id.
    inline static Provider<Task<Parameters>(int)> GetAttributionAsync;  // spare
    /// Only the network, as it is known now.
    inline static Provider<Task<std::string>(int)> GetAttributionNetworkAsync;  // spare

    // The remote configuration, and the variants of the game that it compares.

    inline static Event<> OnRemoteConfigFetched;
    inline static Provider<bool()> IsRemoteConfigsFetched;
    inline static Provider<bool(std::string_view)> HasRemoteValue;
    /// Empty when there is none of that name.
    inline static Provider<std::string(std::string_view)> GetRemoteValue;
    inline static Provider<Parameters()> GetAllRemoteValues;  // spare
    /// The same as a number, a flag, a time, a letter or an enumeration's member; `otherwise` when it is
    /// none.
    template <class T>
    static T CastRemoteValue(std::string_view name, T otherwise);
    /// Throws when it is none.
    template <class T>
    static T CastRemoteValue(std::string_view name);  // spare
    inline static Provider<bool()> HasExperiment;     // spare; the primary one
    inline static Provider<Experiments()> TryGetExperiments;
    /// "{primary}_{secondary}", a letter each. Empty without experiments.
    inline static Provider<std::string()> TryGetExperimentSemantic;

    // Advertisements. Screens show them by `Managers::IAdManager`, which knows when it is time for one.

    inline static Provider<bool()> IsInterstitialReady;
    inline static Provider<bool()> IsRewardedReady;
    inline static Event<const AdCallbacks&> ShowInterstitialAd;
    inline static Event<const AdCallbacks&> ShowRewardedAd;
    inline static Event<const BannerCallbacks&> ShowBannerAd;  // spare
    inline static Event<> HideBannerAd;                        // spare
    /// Who has a reason against an ad sets it to false.
    inline static Event<bool&> InterstitialPreconditions;  // spare
    inline static Event<bool&> RewardedPreconditions;      // spare
    inline static Event<bool&> BannerPreconditions;        // spare

    inline static Provider<float()> SecondsAfterLastAd;  // that filled the screen; or since the kit is ready
    inline static Provider<AdCounts()> InterstitialCounts;
    inline static Provider<AdCounts()> RewardedCounts;
    /// What an ad has paid, after whoever has shown it; then the same by format.
    inline static Event<const AdInfo&> OnAnyAdRevenuePaidGlobal;         // spare
    inline static Event<const AdInfo&> OnInterstitialRevenuePaidGlobal;  // spare
    inline static Event<const AdInfo&> OnRewardedRevenuePaidGlobal;      // spare
    inline static Event<const AdInfo&> OnBannerRevenuePaidGlobal;        // spare
    /// Whether the attribution service learns it, too; for the rest of the run.
    inline static Event<bool> DangerousSetAutoLogAdRevenueEvents;

    // Purchases. Ask the product: `Purchasable::Purchase`.

    inline static Event<Purchasable&, const PurchaseCallbacks&> Purchase;
    inline static Event<> OnPurchaseOffersFetched;  // products have their prices now, or new ones
    /// Whether the game can take rewards now. Those of late payments wait for it.
    inline static Provider<bool()> CanGivePurchases{true};
    inline static Event<const Purchasable&> OnPurchaseRevenuePaidGlobal;

    // Support and developers.

    /// To the log, in the kit's developer mode only.
    inline static Event<std::string_view> WriteLine;
    inline static Provider<bool()> IsDevModeEnabled;
    inline static Event<> StartLogStoring;
    inline static Event<> StopLogStoring;  // spare; what is stored stays
    inline static Event<> ShowBugReportPanel;
    inline static Event<> ShowRateUsPopUp;
    /// Name, action, category.
    inline static Event<const std::string&, const std::function<void()>&, const std::string&> AddDebugMethod;
    /// Name, value, title of the section.
    inline static Event<const std::string&, const std::function<std::string()>&, const std::string&>
        AddDebugInfo;

private:
    template <class T>
    static std::optional<T> Convert(const std::string& text);
};

PER_GAME_END

template <class T>
T PipwhistleAPI::CastRemoteValue(std::string_view name, T otherwise) {
    return HasRemoteValue(name) ? Convert<T>(GetRemoteValue(name)).value_or(otherwise) : otherwise;
}

template <class T>
T PipwhistleAPI::CastRemoteValue(std::string_view name) {
    const std::string text = GetRemoteValue(name);
    if (const std::optional<T> value = Convert<T>(text)) return *value;
    throw std::invalid_argument("Invalid cast from: " + text + " to " + TypeName<T>());
}

template <class T>
std::optional<T> PipwhistleAPI::Convert(const std::string& text) {
    if constexpr (std::is_enum_v<T>) {
        const std::optional<int> number = Parse<int>(text);
        return number ? static_cast<T>(*number) : EnumFrom<T>(text);
    } else if constexpr (std::is_same_v<T, char>) {
        return text.size() == 1 ? std::optional(text[0]) : std::nullopt;
    } else if constexpr (std::is_integral_v<T> && !std::is_same_v<T, bool>) {
        const std::optional<int64_t> number = Parse<int64_t>(text);
        return number && std::in_range<T>(*number) ? std::optional(static_cast<T>(*number)) : std::nullopt;
    } else if constexpr (std::is_same_v<T, std::string>) {
        return text;
    } else if constexpr (requires { T::Parse(text); }) {
        return T::Parse(text);
    } else {
        return Parse<T>(text);
    }
}
