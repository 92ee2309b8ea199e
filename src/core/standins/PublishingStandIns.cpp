/*
 * Answers each request for an ad at once, without showing one.
 */
#include "core/interfaces/IAdManager.h"
#include "platform/injection/Installer.h"

namespace {

struct NoAds : Managers::IAdManager {
    void ShowInterstitial(const Managers::AdCallbacks& callbacks) override {
        // The caller goes on from here, and this runs before `ShowInterstitial` has returned.
        if (callbacks.onDismiss) callbacks.onDismiss();
    }
    bool IsInterstitialReady() const override { return false; }
    void ShowReward(const Managers::AdCallbacks& callbacks) override {
        // Ends in failure, not dismissal, so that an ad nobody saw doesn't count as watched.
        if (callbacks.onFail) callbacks.onFail();
    }
    void CheckAdPlace() override {}
};

}  // namespace

INSTALLER(PublishingStandIns) { container.Bind<Managers::IAdManager>().New<NoAds>().StandIn(); }
