/*
 * Starts cross-promotion and, if configured, its ads once the service itself is up. The partner
 * counts as initialized when the service has finished its start and the question of ads is
 * settled; a reported failure settles it too, so it doesn't hold up the rest.
 */
#include "publishing/ads/CrossPromoPartner.h"

#include "platform/partners/ICrossPromotion.h"
#include "platform/tasks/Waits.h"
#include "publishing/KitFiles.h"

void CrossPromoPartner::Initialize(const PipwhistleAPI::Delegates&) {
    crossPromotion->Start();
    if (configs->crossPromo.useCrossPromoAds) {
        StartAds().Forget();
    } else {
        areAdsSettled = true;
    }
}

bool CrossPromoPartner::IsInitialized() const { return crossPromotion->HasFinishedStart() && areAdsSettled; }

Task<> CrossPromoPartner::StartAds() {
    Listen(crossPromotion->OnAdsStarted, &CrossPromoPartner::AdsStarted);
    Listen(crossPromotion->OnAdsFailed, &CrossPromoPartner::AdsFailed);
    co_await Until([this] { return crossPromotion->IsStarted(); });
    crossPromotion->StartAds();
}

void CrossPromoPartner::AdsStarted() {
    areAdsSettled = true;
    // FullScreenAds takes "0" under this key for the sandbox with test ads, and any other value
    // for real campaigns.
    PipwhistleAPI::AddDebugMethod(
        "Enable CrossPromoTestAds", [] { ChooseForNextStart(crossPromoEnvironmentKey, "0"); }, "Pipwhistle");
    PipwhistleAPI::AddDebugMethod(
        "Disable CrossPromoTestAds", [] { ChooseForNextStart(crossPromoEnvironmentKey, "1"); }, "Pipwhistle");
}

void CrossPromoPartner::AdsFailed(const std::string& reason) {
    areAdsSettled = true;
    PipwhistleAPI::WriteLine("CrossPromo ads can't start: " + reason);
}
