#pragma once
#include "core/hub/PipwhistleRecords.h"
#include "platform/objects/Component.h"
#include "publishing/SDKConfiguration.h"

class ControlledAds;
class IAdMediation;
class ICrossPromotion;
class ICrossPromotionAds;
class IFullScreenAds;
class SequentialAdController;

/// All in which interstitials and rewarded ads differ.
struct AdFormat {
    const char* name;
    const char* totalKey;    // of the preferences
    const char* askedEvent;  // for those who look for players, when an ad is wanted; or none

    Provider<bool()>& IsReady;
    Event<const PipwhistleAPI::AdCallbacks&>& Show;
    Event<bool&>& Preconditions;
    Provider<PipwhistleAPI::AdCounts()>& Counts;
    Event<const AdInfo&>& OnRevenuePaid;

    IFullScreenAds& (IAdMediation::*service)();
    std::vector<AdUnitWithPriority> MediationConfiguration::*units;
    AutoAdLoad AdSettings::*load;
    ICrossPromotionAds& (ICrossPromotion::*controlledService)();
    std::string CrossPromoConfiguration::*controlledUnit;
    std::string CrossPromoConfiguration::*testUnit;
};

/// Shows the ads of one format: those for the maker's other games first, then what the ad networks have.
class FullScreenAds : public Component {
public:
    void Begin(const AdFormat& format);
    void CreateController();
    /// None before that, and when there is no unit.
    const SequentialAdController* Waterfall() const { return waterfall; }

    float secondsAfterLast = 0;

private:
    bool IsReady();
    void Show(const PipwhistleAPI::AdCallbacks& callbacks);
    PipwhistleAPI::AdCounts Counts();
    void AddControlledAds();
    void CountPaid(const AdInfo&) { Count(); }
    void Count();
    std::vector<AdUnitWithPriority> SelectUnits() const;

    Inject<SDKConfiguration> configs{this};
    Inject<IAdMediation> mediation{this};
    Inject<ICrossPromotion> crossPromotion{this};
    const AdFormat* format = nullptr;
    ControlledAds* controlled = nullptr;  // for the maker's other games
    SequentialAdController* waterfall = nullptr;
    int shownInSession = 0;
};
