/*
 * Answers the hub's requests for one format, first from the cross-promotion ads, then from the
 * mediation's waterfall. Either source may be null: the first until its ads have started, the
 * second until CreateController() has found a unit. If neither has an ad, Show() reports a failure
 * through the callbacks. It also wraps some callbacks to keep what Counts() reports: ads in this
 * session, ads in all, which the preferences hold, and seconds since the last one.
 */
#include "publishing/ads/FullScreenAds.h"

#include "platform/log/Log.h"
#include "platform/partners/IAdMediation.h"
#include "platform/partners/ICrossPromotion.h"
#include "platform/storage/Preferences.h"
#include "publishing/KitFiles.h"
#include "publishing/RunSafely.h"
#include "publishing/ads/ControlledAds.h"
#include "publishing/ads/SequentialAdController.h"

void FullScreenAds::Begin(const AdFormat& which) {
    format = &which;
    Listen(format->IsReady, &FullScreenAds::IsReady);
    Listen(format->Show, &FullScreenAds::Show);
    Listen(format->Counts, &FullScreenAds::Counts);
    // -> binds before .*, so this calls on the mediation the getter that the format names. Its ads
    // count when revenue is paid for them, those for cross-promotion when they start to show.
    Listen(((*mediation).*format->service)().OnRevenuePaid, &FullScreenAds::CountPaid);
    if (configs->crossPromo.useCrossPromoAds)
        Listen(crossPromotion->OnAdsStarted, &FullScreenAds::AddControlledAds);
}

void FullScreenAds::AddControlledAds() {
    const bool isSandbox = kitFiles.Get(crossPromoEnvironmentKey) == "0";
    controlled = &AddComponent<ControlledAds>();
    controlled->Begin(format->name, ((*crossPromotion).*format->controlledService)(),
                      configs->crossPromo.*(isSandbox ? format->testUnit : format->controlledUnit),
                      isSandbox);
    const AutoAdLoad& load = configs->pipwhistle.adSettings.*format->load;
    // Counted from the start of the cross-promotion ads: a configured delay of 3 seconds gives 5.
    if (load.loadAtStart) controlled->LoadLater(load.loadAtStartDelay + 2);
}

/// All units with the backfill feature, else the first.
std::vector<AdUnitWithPriority> FullScreenAds::SelectUnits() const {
    const std::vector<AdUnitWithPriority>& units = configs->mediation.*format->units;
    if (units.empty() || (!configs->mediation.useBackfillFeature && units.front().id.empty())) {
        Log::Error("[Pipwhistle] ERROR: no {} ad units configured in the Mediation configuration",
                   format->name);
        return {};
    }
    // Without backfill the first unit stands alone, so its priority doesn't matter and is set to
    // 0.
    if (!configs->mediation.useBackfillFeature) return {{units.front().id, 0}};
    if (units.size() == 1)
        PipwhistleAPI::WriteLine(std::string("Backfill feature is enabled, but only one ad unit found for ") +
                                 format->name);
    return units;
}

void FullScreenAds::CreateController() {
    auto& controller = AddComponent<SequentialAdController>();
    const AutoAdLoad& load = configs->pipwhistle.adSettings.*format->load;
    if (controller.Begin(format->name, ((*mediation).*format->service)(), SelectUnits(), load,
                         format->OnRevenuePaid))
        waterfall = &controller;
}

bool FullScreenAds::IsReady() {
    return (controlled && controlled->IsReady()) || (waterfall && waterfall->IsReady());
}

void FullScreenAds::Show(const PipwhistleAPI::AdCallbacks& wanted) {
    PipwhistleAPI::AdCallbacks callbacks = wanted;
    // The seconds restart when the ad closes, not when it opens, and only after the game's own
    // callback has run.
    callbacks.OnAdDisplayEnd = [this, end = wanted.OnAdDisplayEnd]() mutable {
        RunOnce(end);
        secondsAfterLast = 0;
    };
    bool isAllowed = true;
    format->Preconditions(isAllowed);
    if (!isAllowed) return RunOnce(callbacks.OnPreconditionFailed);

    if (controlled && controlled->IsReady()) {
        callbacks.OnAdDisplayStart = [this, start = wanted.OnAdDisplayStart]() mutable {
            Count();
            RunOnce(start);
        };
        return controlled->Show(callbacks);
    }
    // Tracked once the preconditions allow an ad and no cross-promotion ad is ready, even if the
    // waterfall then has none.
    if (format->askedEvent) PipwhistleAPI::TrackUAEvent(format->askedEvent, {});
    if (waterfall && waterfall->IsReady()) {
        waterfall->Show(callbacks);
    } else {
        PipwhistleAPI::WriteLine(std::string(format->name) +
                                 " Show Failed: controller missing or ad not ready");
        RunOnce(callbacks.OnAdDisplayFailed);
    }
}

void FullScreenAds::Count() {
    shownInSession++;
    Preferences::Set(format->totalKey, Preferences::GetInt(format->totalKey) + 1);
}

PipwhistleAPI::AdCounts FullScreenAds::Counts() {
    return {shownInSession, Preferences::GetInt(format->totalKey), secondsAfterLast};
}
