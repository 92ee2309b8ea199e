#pragma once
#include "platform/tasks/Task.h"
#include "publishing/Partner.h"

class ICrossPromotion;

/// Starts the service that gathers analytics and promotes the maker's other games, with ads of its own if the
/// configuration wants them.
class CrossPromoPartner : public Partner {
public:
    SdkType Type() const override { return SdkType::CrossPromoSdk; }
    const BootConfiguration& Boot() const override { return configs->crossPromo; }
    void Initialize(const PipwhistleAPI::Delegates& game) override;
    bool IsInitialized() const override;

private:
    Task<> StartAds();
    void AdsStarted();
    void AdsFailed(const std::string& reason);

    Inject<ICrossPromotion> crossPromotion{this};
    bool areAdsSettled = false;  // started, or they never will be
};
