#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "platform/data/OrderedMap.h"
#include "platform/events/Event.h"

#pragma clang attribute push([[clang::no_destroy]], apply_to = variable(is_global))

/// What the game asks of the publishing kit. The records are in PipwhistleRecords.h.
class PipwhistleAPI {
public:
    struct Delegates;
    struct Experiments;

    // The kit starts once, with the first scene; the game goes on when it is ready.

    inline static Event<const Delegates&> InitializePipwhistle;
    inline static Provider<bool()> IsInitialized{true};  // without a kit there is nothing to wait for
    inline static Event<> OnRemoteConfigFetched;
    inline static Provider<bool()> HasInternetConnection{true};
    inline static Provider<int()> SessionPlaytime;  // seconds since the start

    // Analytics. What an event tells besides its name is read from the parameters that content lists for it:
    // set them first.

    inline static Event<std::string_view> TrackEvent;
    inline static Event<std::string_view, const OrderedMap<std::string, std::string>&> TrackCustomEvent;
    inline static Event<std::string_view> TrackMeasurementEvent;  // by the token of the attribution service

    // The remote configuration, and the variants of the game that it compares.

    inline static Provider<bool(std::string_view)> HasRemoteValue;
    /// Empty when there is none of that name.
    inline static Provider<std::string(std::string_view)> GetRemoteValue;
    /// The same as a number; `otherwise` when there is none.
    static float CastRemoteValue(std::string_view name, float otherwise);
    inline static Provider<Experiments()> TryGetExperiments;
    /// "{primary}_{secondary}", a letter each. Empty without experiments.
    inline static Provider<std::string()> TryGetExperimentSemantic;

    // Advertisements are shown by `Managers::IAdManager`.

    inline static Provider<bool()> IsRewardedReady;
    inline static Provider<float()> SecondsAfterLastAd;

    // Support and developers. What is added to the debug console before it exists is kept for it.

    inline static Event<> StartLogStoring;
    inline static Event<> ShowBugReportPanel;
    inline static Event<> ShowRateUsPopUp;
    /// Name, action, category.
    inline static Event<const std::string&, const std::function<void()>&, const std::string&> AddDebugMethod;
    /// Name, value, title of the section.
    inline static Event<const std::string&, const std::function<std::string()>&, const std::string&>
        AddDebugInfo;
};

#pragma clang attribute pop
