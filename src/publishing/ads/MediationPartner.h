#pragma once
#include "publishing/Partner.h"

class IAdMediation;

/// Starts the service that asks many ad networks for ads.
class MediationPartner : public Partner {
public:
    SdkType Type() const override { return SdkType::MediationSdk; }
    const BootConfiguration& Boot() const override { return configs->mediation; }
    void Initialize(const PipwhistleAPI::Delegates& game) override;
    bool IsInitialized() const override;

private:
    void Started();
    Inject<IAdMediation> mediation{this};
};
