/*
 * Keeps one cross-promotion ad loaded for a unit and passes its events to the callbacks of the
 * latest Show(). One pending timer drives the loading: each LoadLater() replaces the one before,
 * and when it runs out, Load() sets it anew and asks the service for an ad unless one is ready. So
 * a load or a shown ad that is never answered holds things up for a minute, while reported
 * failures wait longer each time through Retry().
 */
#include "publishing/ads/ControlledAds.h"

#include <algorithm>

#include "platform/partners/ICrossPromotion.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Format.h"
#include "publishing/RunSafely.h"

namespace {
constexpr double longestAnswer = 60;  // seconds until a load, or a shown ad, counts as lost
}  // namespace

void ControlledAds::Begin(const char* name, ICrossPromotionAds& ads, const std::string& id, bool sandbox) {
    format = name;
    service = &ads;
    unit = id;
    isSandbox = sandbox;
    Listen(ads.OnLoaded, &ControlledAds::Loaded);
    Listen(ads.OnLoadFailed, &ControlledAds::LoadFailed);
    Listen(ads.OnStarted, &ControlledAds::Started);
    Listen(ads.OnClicked, &ControlledAds::Clicked);
    Listen(ads.OnRewarded, &ControlledAds::Rewarded);
    Listen(ads.OnDismissed, &ControlledAds::Dismissed);
    Listen(ads.OnFailed, &ControlledAds::Failed);
}

bool ControlledAds::IsReady() const { return !unit.empty() && service->IsLoaded(unit, !isSandbox); }

void ControlledAds::Show(const PipwhistleAPI::AdCallbacks& wanted) {
    callbacks = wanted;
    // Set before the service is called, so that an answer given within the call replaces this
    // timer and not the other way round.
    LoadLater(longestAnswer);
    service->Show(unit, !isSandbox);
}

Task<> ControlledAds::RunLoad(double seconds, CancelToken token) {
    co_await RealSeconds(seconds, token);
    Load();
}

void ControlledAds::Load() {
    if (unit.empty()) return;
    LoadLater(longestAnswer);
    if (!IsReady()) service->Load(unit, !isSandbox);
}

/// Twice as late each time, up to about a minute.
void ControlledAds::Retry(const std::string& reason) {
    retries++;
    // The first failure waits 2 seconds, the second 4, and from the sixth on it stays at 64.
    const int delay = 1 << std::min(retries, 6);
    PipwhistleAPI::WriteLine(
        Text::Format("CrossPromo {0} {1}, attempt {2} in {3}s", format, reason, retries, delay));
    LoadLater(delay);
}

bool ControlledAds::IsOurs(const CrossPromotionAd& ad) const {
    // Outside the sandbox an ad must also be marked as controlled to count.
    return ad.unit == unit && (ad.isControlled || isSandbox);
}

void ControlledAds::Loaded(const CrossPromotionAd& ad) {
    if (!IsOurs(ad)) return;
    retries = 0;
    LoadLater(longestAnswer);  // the ad may expire without a word
}
void ControlledAds::LoadFailed(const std::string&, const std::string& reason) {
    Retry("load-failed: " + reason);
}

void ControlledAds::Started(const CrossPromotionAd& ad) {
    if (IsOurs(ad)) RunOnce(callbacks.OnAdDisplayStart);
}
void ControlledAds::Clicked(const CrossPromotionAd& ad) {
    if (IsOurs(ad)) RunOnce(callbacks.OnAdClicked);
}
void ControlledAds::Rewarded(const CrossPromotionAd& ad) {
    if (IsOurs(ad)) RunOnce(callbacks.OnRewardReceived);
}

void ControlledAds::Dismissed(const CrossPromotionAd&) {
    RunOnce(callbacks.OnAdDisplayEnd);  // the reward may still come
    retries = 0;
    Load();
}

void ControlledAds::Failed(const std::string&, const std::string& reason) {
    // Emptied before the game hears of the failure, so a new Show() from within that callback
    // keeps its own callbacks.
    PipwhistleAPI::AdCallbacks ended = std::exchange(callbacks, {});
    RunOnce(ended.OnAdDisplayFailed);
    Retry("display-failed: " + reason);
}
