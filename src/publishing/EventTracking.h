#pragma once
#include "core/hub/PipwhistleRecords.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"
#include "publishing/SDKConfiguration.h"

class IAdMediation;
class IAttribution;
class ICrashReports;
class ICrossPromotion;
class IGameAnalytics;

/// Tells all analytics services what happens in the game, each in its own way.
///
///                      promotion  analytics  Ombra  crash reports  attribution  mediation  OnEventTrack
///     events               x          x        x          x                                     x
///     "ABGroup"            x          x                   x                                     x
///     ads that are paid    x                              x         if configured               x
///     progression       if known      x
///     TrackUAEvent                                                                   x
class EventTracking : public Component {
public:
    /// As soon as it is known; after a minute it gives up.
    Task<> TrackABGroupEventWhenReady();

private:
    void OnCreated() override;
    void TrackCustomEvent(std::string_view name, const PipwhistleAPI::Parameters& parameters);
    void TrackABGroupEvent(const PipwhistleAPI::Experiments& experiments);
    void TrackAdRevenue(const AdInfo& ad);
    void TrackProgressionEvent(Progression progression, std::string_view environment, std::string_view stage);
    void TrackUAEvent(std::string_view name, const PipwhistleAPI::Parameters& parameters);
    void TrackInGameAdImpressionEvent(double revenue, InGameAdNetwork network);

    Inject<SDKConfiguration> configs{this};
    Inject<ICrossPromotion> crossPromotion{this};
    Inject<IGameAnalytics> analytics{this};
    Inject<ICrashReports> crashReports{this};
    Inject<IAttribution> attribution{this};
    Inject<IAdMediation> mediation{this};
};
