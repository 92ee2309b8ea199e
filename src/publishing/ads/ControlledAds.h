#pragma once
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"
#include "publishing/ads/IAdController.h"

class ICrossPromotionAds;
struct CrossPromotionAd;

/// Full-screen ads of one format for the maker's other games.
class ControlledAds : public Component, public IAdController {
public:
    /// In the sandbox the unit has test ads, which are nobody's campaign. `format` is for the log.
    void Begin(const char* format, ICrossPromotionAds& service, const std::string& unit, bool isSandbox);
    /// Whatever was to load earlier or later doesn't.
    void LoadLater(double seconds) {
        pendingLoad.Renew();
        RunLoad(seconds, pendingLoad.Token()).Forget();
    }

    bool IsReady() const override;
    void Show(const PipwhistleAPI::AdCallbacks& callbacks) override;

private:
    Task<> RunLoad(double seconds, CancelToken token);
    void Load();
    void Retry(const std::string& reason);
    bool IsOurs(const CrossPromotionAd& ad) const;

    void Loaded(const CrossPromotionAd& ad);
    void LoadFailed(const std::string& unit, const std::string& reason);
    void Started(const CrossPromotionAd& ad);
    void Clicked(const CrossPromotionAd& ad);
    void Rewarded(const CrossPromotionAd& ad);
    void Dismissed(const CrossPromotionAd& ad);
    void Failed(const std::string& unit, const std::string& reason);

    std::string format, unit;
    ICrossPromotionAds* service = nullptr;
    bool isSandbox = false;
    CancelSource pendingLoad;
    int retries = 0;  // since an ad was loaded or closed
    PipwhistleAPI::AdCallbacks callbacks;
};
