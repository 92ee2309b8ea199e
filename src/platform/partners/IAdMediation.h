#pragma once
#include <string>

#include "platform/events/Event.h"
#include "platform/partners/EventParameters.h"
#include "platform/text/NumberFormat.h"

/// An ad, as the network that gave it describes it.
struct AdInfo {
    std::string unit;
    std::string format;  // "INTER", "REWARDED", "BANNER"
    std::string network;
    std::string networkPlacement;
    std::string placement;
    std::string creative;
    double revenue = 0;            // US dollars for one showing; 0 when unknown
    std::string revenuePrecision;  // "exact", "estimated"
    std::string waterfall;         // how the network was chosen

    /// For an event about it.
    EventParameters Dictionary() const {
        return {{"AdUnitIdentifier", unit},       {"AdFormat", format},
                {"NetworkName", network},         {"NetworkPlacement", networkPlacement},
                {"CreativeIdentifier", creative}, {"Placement", placement},
                {"Revenue", ToText(revenue)},     {"RevenuePrecision", revenuePrecision}};
    }
};

struct AdError {
    int code = 0;
    std::string message;
};

/// The ads of one format that fill the screen. An ad unit loads an ad, shows it once, and has to load anew.
class IFullScreenAds {
public:
    virtual ~IFullScreenAds() = default;
    virtual void SetParameter(const std::string& unit, const std::string& name, const std::string& value) = 0;
    virtual void Load(const std::string& unit) = 0;
    virtual bool IsReady(const std::string& unit) const = 0;
    virtual void Show(const std::string& unit) = 0;

    Event<const AdInfo&> OnLoaded;
    Event<const std::string&, const AdError&> OnLoadFailed;  // with the unit
    Event<const AdInfo&> OnDisplayed;
    Event<const AdInfo&, const AdError&> OnDisplayFailed;
    Event<const AdInfo&> OnRevenuePaid;
    Event<const AdInfo&> OnClicked;
    Event<const AdInfo&> OnRewarded;
    Event<const AdInfo&> OnHidden;
    Event<const AdInfo&> OnReviewIdMade;  // of the creative
    Event<const AdInfo&> OnExpiredReloaded;
};

/// Ads in a strip at the bottom of the screen. A unit goes on loading new ones by itself.
class IBannerAds {
public:
    virtual ~IBannerAds() = default;
    virtual void Create(const std::string& unit) = 0;
    virtual void Load(const std::string& unit) = 0;
    virtual void Show(const std::string& unit) = 0;
    virtual void Hide(const std::string& unit) = 0;

    Event<const AdInfo&> OnLoaded;
    Event<const std::string&, const AdError&> OnLoadFailed;  // with the unit
    Event<const AdInfo&> OnRevenuePaid;
    Event<const AdInfo&> OnClicked;
    Event<const AdInfo&> OnExpanded;
    Event<const AdInfo&> OnCollapsed;
    Event<const AdInfo&> OnReviewIdMade;  // of the creative
};

/// Asks many ad networks for ads and shows the best.
class IAdMediation {
public:
    virtual ~IAdMediation() = default;
    virtual void SetParameter(const std::string& name, const std::string& value) = 0;
    virtual void SetUserId(const std::string& id) = 0;
    virtual void Start() = 0;
    virtual bool IsStarted() const = 0;
    Event<> OnStarted;

    /// Two capital letters; known once it has started.
    virtual std::string CountryCode() const = 0;
    virtual void TrackEvent(const std::string& name, const EventParameters& parameters = {}) = 0;
    virtual void ShowDebugger() = 0;

    virtual IFullScreenAds& Interstitials() = 0;
    virtual IFullScreenAds& Rewarded() = 0;
    virtual IBannerAds& Banners() = 0;
};
