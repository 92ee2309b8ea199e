/*
 * Plays a service for ads of other games, with timed tasks in place of a network. A load that
 * succeeds enters its unit in a set, together with whether the ad is from a campaign; a show takes
 * it out, asks the shared cards for the player's answer and raises the events that follow from it.
 * Starting the service and starting its ads are separate tasks, and neither waits for the other.
 * Tracking calls go straight to the partners' log.
 */
#include "platform/partners/standins/TestCrossPromotion.h"

#include "platform/partners/PartnerLog.h"
#include "platform/tasks/Waits.h"
#include "platform/text/NumberFormat.h"

namespace {
constexpr const char* service = "cross-promotion";
}  // namespace

void TestCrossPromotionAds::Load(const std::string& unit, bool controlledOnly) {
    if (silentLoads > 0) {
        // Such a load raises neither OnLoaded nor OnLoadFailed, so the caller needs a time limit
        // of its own.
        silentLoads--;
    } else {
        RunLoad({unit, "Test ad", controlledOnly}).Forget();
    }
}

Task<> TestCrossPromotionAds::RunLoad(CrossPromotionAd ad) {
    co_await RealSeconds(1);
    // Only a controlled ad needs a campaign. The flag is read after the wait, so a test can start
    // one while the ad loads.
    if (ad.isControlled && !hasCampaign) {
        OnLoadFailed(ad.unit, "No campaign");
    } else {
        // A set holds each pair once: loading the same ad twice still gives only one.
        loaded.emplace(ad.unit, ad.isControlled);
        OnLoaded(ad);
    }
}

bool TestCrossPromotionAds::IsLoaded(const std::string& unit, bool controlledOnly) const {
    // A campaign's ad also serves those who take any ad, but not the other way round: with only
    // {"main", false} loaded, asking for "main" with controlledOnly gives false.
    return loaded.contains({unit, true}) || (!controlledOnly && loaded.contains({unit, false}));
}

void TestCrossPromotionAds::Show(const std::string& unit, bool controlledOnly) {
    RunShow({unit, "Test ad", controlledOnly}).Forget();
}

Task<> TestCrossPromotionAds::RunShow(CrossPromotionAd ad) {
    co_await NextFrame();
    // Must be found out before the erase below, which would make a loaded ad look missing. A show
    // that fails through failsToShow uses its ad up too.
    const bool fails = failsToShow || !IsLoaded(ad.unit, ad.isControlled);
    loaded.erase({ad.unit, ad.isControlled});
    if (fails) {
        OnFailed(ad.unit, "No ad is loaded");
        co_return;
    }
    const Task<TestCards::AdAnswer> card = cards.ShowAd("Test ad for another game", isRewarded);
    OnStarted(ad);
    const TestCards::AdAnswer answer = co_await card;
    if (answer.wasFollowed) OnClicked(ad);
    // Following the ad counts as watching it, so button 1 gives clicked, completed, rewarded if it
    // is that kind, and dismissed. Closing early gives dismissed alone.
    if (answer.wasWatched) OnCompleted(ad);
    if (answer.wasWatched && isRewarded) OnRewarded(ad);
    OnDismissed(ad);
}

void TestCrossPromotion::Start() { RunStart().Forget(); }

Task<> TestCrossPromotion::RunStart() {
    co_await RealSeconds(0.5);
    // No event tells of this; the game has to ask IsStarted.
    isStarted = true;
}

void TestCrossPromotion::StartAds() { RunStartAds().Forget(); }

Task<> TestCrossPromotion::RunStartAds() {
    co_await RealSeconds(0.5);
    if (failsToStartAds) {
        OnAdsFailed("No answer");
    } else {
        OnAdsStarted();
    }
}

void TestCrossPromotion::TrackEvent(const std::string& name, const EventParameters& parameters) {
    PartnerLog::Write(service, name, parameters);
}
void TestCrossPromotion::TrackProgression(Progression progression, const std::string& environment,
                                          const std::string& stage) {
    PartnerLog::Write(service, NameOf(progression), {{"environment", environment}, {"stage", stage}});
}
void TestCrossPromotion::TrackAd(AdKind kind, const std::string& network, const std::string& unit,
                                 double revenue) {
    PartnerLog::Write(service, "ad",
                      {{"kind", std::string(NameOf(kind))},
                       {"network", network},
                       {"unit", unit},
                       {"revenue", ToText(revenue)}});
}
void TestCrossPromotion::TrackPurchase(const std::string& store, const std::string& currency, double amount,
                                       const std::string& product, const std::string& category) {
    PartnerLog::Write(service, "purchase",
                      {{"store", store},
                       {"currency", currency},
                       {"amount", ToText(amount)},
                       {"product", product},
                       {"category", category}});
}
