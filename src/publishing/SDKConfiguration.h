#pragma once
#include <string>
#include <vector>

#include "platform/assets/Asset.h"

/// How a partner takes part in the kit's start.
struct BootConfiguration {
    bool blocksMainThread = false;  // the next partner starts only when this one is ready
    bool isPrecondition = false;    // so does the game
    FIELDS(blocksMainThread, isPrecondition)
};

struct AutoAdLoad {
    bool loadAtStart = false;  // without it, none is ever loaded
    int loadAtStartDelay = 0;  // seconds
    FIELDS(loadAtStart, loadAtStartDelay)
};

struct AdSettings {
    AutoAdLoad banner, interstitial, rewarded;
    bool sendRevenueEventAutomatically = false;
    FIELDS(banner, interstitial, rewarded, sendRevenueEventAutomatically)
};

struct PipwhistleConfiguration {
    bool devMode = false;  // the kit logs what it does
    AdSettings adSettings;
    FIELDS(devMode, adSettings)
};

struct OmbraConfiguration : BootConfiguration {
    std::string gcloudProjectNumber;  // without it Ombra doesn't start
    bool useRemoteConfig = false;
    FIELDS_AFTER(BootConfiguration, gcloudProjectNumber, useRemoteConfig)
};

struct AttributionConfiguration : BootConfiguration {
    std::string appToken, defaultTracker, preinstallFilePath;
    std::string environment;  // "Sandbox" or "Production"
    bool sendInBackground = false;
    bool isDeferredDeeplinkEnabled = false;
    bool isCostDataInAttributionEnabled = false;
    bool coppaCompliant = false;
    bool linkMe = false;
    bool preinstallTrackingEnabled = false;
    bool playstoreKidsApp = false;
    bool isAdServicesEnabled = false;
    bool idfaInfoReading = false;
    bool isSkanAttributionEnabled = false;
    FIELDS_AFTER(BootConfiguration, appToken, defaultTracker, preinstallFilePath, environment,
                 sendInBackground, isDeferredDeeplinkEnabled, isCostDataInAttributionEnabled, coppaCompliant,
                 linkMe, preinstallTrackingEnabled, playstoreKidsApp, isAdServicesEnabled, idfaInfoReading,
                 isSkanAttributionEnabled)
};

struct AdUnitWithPriority {
    std::string id;
    int priority = 0;  // the highest is asked first
    FIELDS(id, priority)
};

struct MediationConfiguration : BootConfiguration {
    std::string bannerIdAndroid;
    std::vector<AdUnitWithPriority> interAndroidAdUnits, rewardAndroidAdUnits;
    bool useBackfillFeature = false;  // all units, not only the first
    FIELDS_AFTER(BootConfiguration, bannerIdAndroid, interAndroidAdUnits, rewardAndroidAdUnits,
                 useBackfillFeature)
};

struct CrossPromoConfiguration : BootConfiguration {
    bool useCrossPromoAds = false;
    std::string crossPromoInterstitialAndroidId, crossPromoRewardedAndroidId;
    std::string testInterstitialId, testRewardedId;  // of the service's sandbox
    FIELDS_AFTER(BootConfiguration, useCrossPromoAds, crossPromoInterstitialAndroidId,
                 crossPromoRewardedAndroidId, testInterstitialId, testRewardedId)
};

struct PurchaseServiceConfiguration : BootConfiguration {
    std::string googleApiKey, amazonApiKey, userDefaultsSuiteName;
    std::string purchasesAreCompletedBy;  // "MyApp", or the service
    bool useAmazon = false;
    bool autoSyncPurchases = false;
    FIELDS_AFTER(BootConfiguration, googleApiKey, amazonApiKey, userDefaultsSuiteName,
                 purchasesAreCompletedBy, useAmazon, autoSyncPurchases)
};

/// What the publishing kit is told of its partners: `content/PipwhistleConfigurations.json`. Keys, tokens and
/// ids that an installation has of its own come from its settings, { "attribution": { "appToken": "..." } }.
class SDKConfiguration : public Asset {
public:
    PipwhistleConfiguration pipwhistle;
    OmbraConfiguration ombra;
    MediationConfiguration mediation;
    CrossPromoConfiguration crossPromo;
    AttributionConfiguration attribution;
    PurchaseServiceConfiguration purchaseService;
    BootConfiguration crashAnalytics, gameMetrics, social;
    FIELDS(pipwhistle, ombra, mediation, crossPromo, attribution, purchaseService, crashAnalytics,
           gameMetrics, social)

private:
    void Read(const Json& content, DataReader& reader) override;
};
