/*
 * Passes the game's wishes for a banner on to the mediation and the banner's events back to the
 * game. Show and hide requests that come before Begin() wait for it in their own tasks. The banner
 * is created once, by the first load, whether that is the delayed one from the settings or one
 * that a request needs sooner.
 */
#include "publishing/ads/BannerController.h"

#include "platform/partners/IAdMediation.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Format.h"
#include "publishing/RunSafely.h"

void BannerController::OnCreated() {
    Listen(PipwhistleAPI::ShowBannerAd, &BannerController::Show);
    Listen(PipwhistleAPI::HideBannerAd, &BannerController::Hide);
    IBannerAds& ads = mediation->Banners();
    Listen(ads.OnLoadFailed, &BannerController::LoadFailed);
    Listen(ads.OnRevenuePaid, &BannerController::Paid);
    Listen(ads.OnClicked, &BannerController::Clicked);
    Listen(ads.OnExpanded, &BannerController::Expanded);
    Listen(ads.OnCollapsed, &BannerController::Collapsed);
}

void BannerController::Begin() {
    hasBegun = true;
    const AutoAdLoad& settings = configs->pipwhistle.adSettings.banner;
    if (settings.loadAtStart) LoadLater(settings.loadAtStartDelay).Forget();
}

Task<> BannerController::LoadLater(double seconds) {
    co_await RealSeconds(seconds);
    Load();
}

void BannerController::Load() {
    const std::string& unit = configs->mediation.bannerIdAndroid;
    // exchange() returns the old flag and sets it, so Create() runs on the first load and later
    // loads reuse that banner.
    if (!std::exchange(bannerCreated, true)) mediation->Banners().Create(unit);
    mediation->Banners().Load(unit);
}

Task<> BannerController::RunShow(PipwhistleAPI::BannerCallbacks wanted) {
    if (!hasBegun) co_await Until([this] { return hasBegun; });
    // Listeners may set this to false. The request then ends before its callbacks are stored, so
    // those of an earlier banner stay in force.
    bool isAllowed = true;
    PipwhistleAPI::BannerPreconditions(isAllowed);
    if (!isAllowed) co_return RunSafely(wanted.OnPreconditionFailed);
    callbacks = std::move(wanted);
    // A request that comes before the delayed load is due creates and loads the banner itself; the
    // delayed load then only loads again.
    if (!bannerCreated) Load();
    mediation->Banners().Show(configs->mediation.bannerIdAndroid);
}

Task<> BannerController::RunHide() {
    if (!hasBegun) co_await Until([this] { return hasBegun; });
    mediation->Banners().Hide(configs->mediation.bannerIdAndroid);
}

bool BannerController::IsOurs(const AdInfo& ad) const {
    return ad.unit == configs->mediation.bannerIdAndroid;
}

void BannerController::LoadFailed(const std::string& unit, const AdError& error) {
    PipwhistleAPI::WriteLine(
        Text::Format("Banner Load-Failed: unit={0}, error={1}:{2}", unit, error.code, error.message));
}

void BannerController::Paid(const AdInfo& ad) {
    if (!IsOurs(ad)) return;
    RunSafely(callbacks.OnAdRevenuePaid, ad);
    PipwhistleAPI::OnAnyAdRevenuePaidGlobal(ad);
    PipwhistleAPI::OnBannerRevenuePaidGlobal(ad);
}
void BannerController::Clicked(const AdInfo& ad) {
    if (!IsOurs(ad)) return;
    PipwhistleAPI::TrackUAEvent("ad_clicked", {});
    RunSafely(callbacks.OnAdClicked);
}
void BannerController::Expanded(const AdInfo& ad) {
    if (IsOurs(ad)) RunSafely(callbacks.OnAdExpanded);
}
void BannerController::Collapsed(const AdInfo& ad) {
    if (IsOurs(ad)) RunSafely(callbacks.OnAdCollapsed);
}
