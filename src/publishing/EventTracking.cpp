/*
 * Receives the game's events from the PipwhistleAPI hub and paid-ad notices from mediation, and
 * passes each on to the services that take it. Most handlers finish by raising OnEventTrack or
 * writing a log line. The experiment groups are the exception in timing: PipwhistleMono starts
 * that task after its start sequence, and it asks repeatedly until the remote values name an
 * experiment. The automatic revenue switch lives in the shared configuration, so a change counts
 * from the next paid ad.
 */
#include "publishing/EventTracking.h"

#include "platform/device/Device.h"
#include "platform/partners/IAdMediation.h"
#include "platform/partners/IAttribution.h"
#include "platform/partners/ICrashReports.h"
#include "platform/partners/ICrossPromotion.h"
#include "platform/partners/IGameAnalytics.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Format.h"
#include "platform/text/Letters.h"
#include "publishing/ombra/Ombra.h"

using Parameters = PipwhistleAPI::Parameters;

namespace {

constexpr const char* mediationPlatform = "mediation";  // as the other services call it

std::vector<CrashReportParameter> ToCrashReport(const Parameters& parameters) {
    std::vector<CrashReportParameter> list;
    for (const auto& [name, value] : parameters) list.push_back({name, value});
    return list;
}

// Looks for parts of words in any letter case: "INTER" gives Interstitial and "REWARDED" gives
// Reward. "inter" is tested first, so it wins in a format that holds both. Anything else, an empty
// format included, counts as Banner.
AdKind KindOf(const AdInfo& ad) {
    const std::string format = Text::ToLower(ad.format);
    if (format.find("inter") != format.npos) return AdKind::Interstitial;
    return format.find("reward") != format.npos ? AdKind::Reward : AdKind::Banner;
}

}  // namespace

void EventTracking::OnCreated() {
    Listen(PipwhistleAPI::TrackCustomEvent, &EventTracking::TrackCustomEvent);
    Listen(PipwhistleAPI::TrackProgressionEvent, &EventTracking::TrackProgressionEvent);
    Listen(PipwhistleAPI::TrackUAEvent, &EventTracking::TrackUAEvent);
    Listen(PipwhistleAPI::TrackInGameAdImpressionEvent, &EventTracking::TrackInGameAdImpressionEvent);
    Listen(PipwhistleAPI::DangerousSetAutoLogAdRevenueEvents,
           [this](bool enabled) { configs->pipwhistle.adSettings.sendRevenueEventAutomatically = enabled; });
    // One handler serves all three kinds of ad, since KindOf reads the kind from the ad itself.
    Listen(mediation->Interstitials().OnRevenuePaid, &EventTracking::TrackAdRevenue);
    Listen(mediation->Rewarded().OnRevenuePaid, &EventTracking::TrackAdRevenue);
    Listen(mediation->Banners().OnRevenuePaid, &EventTracking::TrackAdRevenue);
}

void EventTracking::TrackCustomEvent(std::string_view event, const Parameters& parameters) {
    const std::string name(event);
    std::string list;
    // The separator is left out only before the first pair, so a=1 and b=2 give "a: 1, b: 2".
    for (const auto& [key, value] : parameters) list += (list.empty() ? "" : ", ") + key + ": " + value;
    PipwhistleAPI::WriteLine(Text::Format("Logging custom event: {0} with parameters: {1}", name, list));

    crossPromotion->TrackEvent(name, parameters);
    analytics->TrackEvent(name, parameters);
    // PipwhistleMono adds Ombra after this component, so it is looked up when an event arrives and
    // not in OnCreated.
    Need<Ombra>().EnqueueOmbra(name, parameters);
    crashReports->TrackEvent(name, ToCrashReport(parameters));
    PipwhistleAPI::OnEventTrack(name, parameters);
}

Task<> EventTracking::TrackABGroupEventWhenReady() {
    // The first try comes at once, the others after waits of 2, 4, 8, 16 and 32 seconds, 62 in
    // all. If no experiment turns up by then, no event is sent.
    for (int attempt = 0; attempt < 6; attempt++) {
        if (attempt) co_await RealSeconds(1 << attempt);
        const PipwhistleAPI::Experiments experiments = PipwhistleAPI::TryGetExperiments();
        // One known experiment is enough to send the event; a second that becomes known later
        // isn't added.
        if (!experiments.Primary && !experiments.Secondary) continue;
        TrackABGroupEvent(experiments);
        // Leaving here keeps it to one event for each call.
        co_return;
    }
}

void EventTracking::TrackABGroupEvent(const PipwhistleAPI::Experiments& experiments) {
    Parameters groups;
    // The experiment's name is the key and the player's variant the value, as in "shop" with "b".
    // An absent experiment adds nothing, and if both had the same name, the secondary one would
    // overwrite the primary.
    for (const auto& experiment : {experiments.Primary, experiments.Secondary}) {
        if (experiment) groups[experiment->Name] = experiment->Value;
    }
    crossPromotion->TrackEvent("ABGroup", groups);
    analytics->TrackEvent("ABGroup", groups);
    crashReports->TrackEvent("ABGroup", ToCrashReport(groups));
    PipwhistleAPI::OnEventTrack("ABGroup", groups);
}

void EventTracking::TrackAdRevenue(const AdInfo& ad) {
    // The switch holds back only the report to the attribution service. Cross promotion, crash
    // reports and OnEventTrack get the ad in any case.
    if (configs->pipwhistle.adSettings.sendRevenueEventAutomatically) {
        attribution->TrackAdRevenue({.source = mediationPlatform,
                                     .revenue = ad.revenue,
                                     .currency = "USD",
                                     .network = ad.network,
                                     .unit = ad.unit,
                                     .placement = ad.networkPlacement});
    }
    crossPromotion->TrackAd(KindOf(ad), ad.network, ad.unit, ad.revenue);
    // The revenue is passed here as ad.revenue itself, while OnEventTrack below gets it as text,
    // because Parameters hold text. The key names differ as well, so renaming a key in one list
    // doesn't change the other.
    crashReports->TrackEvent("ad_impression", {{"ad_platform", mediationPlatform},
                                               {"ad_source", ad.network},
                                               {"ad_unit_name", ad.unit},
                                               {"ad_format", ad.format},
                                               {"value", ad.revenue},
                                               {"currency", "USD"}});
    PipwhistleAPI::OnEventTrack("ad_impression", {{"adPlatform", mediationPlatform},
                                                  {"adUnitIdentifier", ad.unit},
                                                  {"adFormat", ad.format},
                                                  {"networkName", ad.network},
                                                  {"networkPlacement", ad.networkPlacement},
                                                  {"placement", ad.placement},
                                                  {"creativeIdentifier", ad.creative},
                                                  {"revenue", ToText(ad.revenue)},
                                                  {"revenuePrecision", ad.revenuePrecision},
                                                  {"waterfallInfo", ad.waterfall}});
}

void EventTracking::TrackProgressionEvent(Progression progression, std::string_view environment,
                                          std::string_view stage) {
    // An undefined progression is kept from cross promotion but still reaches analytics. The
    // environment goes to cross promotion alone.
    if (progression != Progression::Undefined)
        crossPromotion->TrackProgression(progression, std::string(environment), std::string(stage));
    analytics->TrackProgression(progression, std::string(stage));
}

void EventTracking::TrackUAEvent(std::string_view name, const Parameters& parameters) {
    mediation->TrackEvent(std::string(name), parameters);
    PipwhistleAPI::WriteLine(Text::Format("MediationEvent Tracked: {0}", name));
}

void EventTracking::TrackInGameAdImpressionEvent(double revenue, InGameAdNetwork network) {
    // Goes the way of a custom event, so Ombra and analytics get it too, unlike the ads in
    // TrackAdRevenue. Both use the name "ad_impression", but with different keys, and this one
    // sends nothing to the attribution service.
    TrackCustomEvent("ad_impression", {{"AdFormat", "Immersive"},
                                       {"NetworkName", std::string(NameOf(network))},
                                       {"Revenue", ToText(revenue)},
                                       {"DeviceID", Device::This().uniqueId}});
}
