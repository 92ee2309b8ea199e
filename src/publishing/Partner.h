#pragma once
#include "core/hub/PipwhistleRecords.h"
#include "platform/data/Enum.h"
#include "platform/objects/Component.h"
#include "publishing/SDKConfiguration.h"

ENUM(SdkType, None, MediationSdk = 100, AttributionSdk = 200, CrashAnalyticsSdk = 300, CrossPromoSdk = 400,
     GameMetricsSdk = 500, OmbraSdk = 600, PurchaseService = 700, Social = 800, Pipwhistle = 900,
     ShortVideo = 1000)

/// One of the outside services that start with the kit.
class Partner : public Component {
public:
    virtual SdkType Type() const = 0;
    virtual const BootConfiguration& Boot() const = 0;
    /// Sets the service going, and doesn't wait for it.
    virtual void Initialize(const PipwhistleAPI::Delegates& game) = 0;
    /// Whether the service has started, or never will.
    virtual bool IsInitialized() const = 0;

protected:
    Inject<SDKConfiguration> configs{this};
};
