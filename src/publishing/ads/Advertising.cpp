/*
 * Puts together the game's ads from two FullScreenAds, told apart by an AdFormat, and one
 * BannerController. OnCreated() connects them to the hub at once, so requests get an answer even
 * before there is anything to show. Begin() then starts two independent tasks: one waits for the
 * kit and the mediation and creates the controllers that load ads, the other counts the seconds
 * since each format's last ad. Those counters live in the FullScreenAds, which set them back to
 * zero when an ad closes.
 */
#include "publishing/ads/Advertising.h"

#include <algorithm>

#include "core/hub/PipwhistleAPI.h"
#include "platform/partners/IAdMediation.h"
#include "platform/partners/ICrossPromotion.h"
#include "platform/tasks/Waits.h"
#include "platform/time/Clock.h"
#include "publishing/ads/BannerController.h"
#include "publishing/ads/FullScreenAds.h"
#include "publishing/ads/SequentialAdController.h"

namespace {

// References and pointers to members let FullScreenAds serve both formats with the same code. A
// null askedEvent means that Show() tracks no event when an interstitial is wanted.
const AdFormat interstitialFormat = {
    .name = "interstitial",
    .totalKey = "PW_ADCOUNT_TotalInterstitialCount",
    .askedEvent = nullptr,
    .IsReady = PipwhistleAPI::IsInterstitialReady,
    .Show = PipwhistleAPI::ShowInterstitialAd,
    .Preconditions = PipwhistleAPI::InterstitialPreconditions,
    .Counts = PipwhistleAPI::InterstitialCounts,
    .OnRevenuePaid = PipwhistleAPI::OnInterstitialRevenuePaidGlobal,
    .service = &IAdMediation::Interstitials,
    .units = &MediationConfiguration::interAndroidAdUnits,
    .load = &AdSettings::interstitial,
    .controlledService = &ICrossPromotion::Interstitials,
    .controlledUnit = &CrossPromoConfiguration::crossPromoInterstitialAndroidId,
    .testUnit = &CrossPromoConfiguration::testInterstitialId};
const AdFormat rewardedFormat = {.name = "rewarded",
                                 .totalKey = "PW_ADCOUNT_TotalRewardedCount",
                                 .askedEvent = "rewarded_ad_opportunity",
                                 .IsReady = PipwhistleAPI::IsRewardedReady,
                                 .Show = PipwhistleAPI::ShowRewardedAd,
                                 .Preconditions = PipwhistleAPI::RewardedPreconditions,
                                 .Counts = PipwhistleAPI::RewardedCounts,
                                 .OnRevenuePaid = PipwhistleAPI::OnRewardedRevenuePaidGlobal,
                                 .service = &IAdMediation::Rewarded,
                                 .units = &MediationConfiguration::rewardAndroidAdUnits,
                                 .load = &AdSettings::rewarded,
                                 .controlledService = &ICrossPromotion::Rewarded,
                                 .controlledUnit = &CrossPromoConfiguration::crossPromoRewardedAndroidId,
                                 .testUnit = &CrossPromoConfiguration::testRewardedId};

}  // namespace

void Advertising::OnCreated() {
    interstitials = &AddComponent<FullScreenAds>();
    interstitials->Begin(interstitialFormat);
    rewarded = &AddComponent<FullScreenAds>();
    rewarded->Begin(rewardedFormat);
    AddComponent<BannerController>();
    Listen(PipwhistleAPI::SecondsAfterLastAd, &Advertising::SecondsAfterLastAd);
}

void Advertising::Begin() {
    CreateControllers().Forget();
    CountSeconds().Forget();
}

Task<> Advertising::CreateControllers() {
    // Even if all is ready sooner, the mediation's controllers wait out 3 seconds: a task begun at
    // 10 goes on at 13 or later.
    const double earliest = Clock::RealTime() + 3;
    // The kit goes on without a mediation that is late, which loads nothing before it has started.
    co_await Until([this, earliest] {
        return PipwhistleAPI::IsInitialized() && mediation->IsStarted() && Clock::RealTime() >= earliest;
    });
    Need<BannerController>().Begin();
    interstitials->CreateController();
    rewarded->CreateController();
}

bool Advertising::IsBestRewarded(const std::string& unit) const {
    // There is no waterfall before CreateController() or without a valid unit, and then the answer
    // is false.
    return rewarded->Waterfall() && rewarded->Waterfall()->IsFirst(unit);
}

Task<> Advertising::CountSeconds() {
    co_await Until([] { return PipwhistleAPI::IsInitialized(); });
    for (;;) {
        co_await RealSeconds(1);
        interstitials->secondsAfterLast++;
        rewarded->secondsAfterLast++;
    }
}

float Advertising::SecondsAfterLastAd() {
    // The ad closed last counts, whatever its format: 40 seconds after an interstitial and 15
    // after a rewarded ad give 15. Both counters begin at 0, so a fresh start looks like an ad
    // that has just closed.
    return std::min(interstitials->secondsAfterLast, rewarded->secondsAfterLast);
}
