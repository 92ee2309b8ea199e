#pragma once
#include <string>

#include "platform/events/Event.h"
#include "platform/partners/EventParameters.h"
#include "platform/partners/Progression.h"

struct CrossPromotionAd {
    std::string unit;
    std::string info;
    bool isControlled = false;  // one of the maker's own campaigns
};

/// Full-screen ads of one format for the maker's other games. `controlledOnly` leaves out those that others
/// pay for.
class ICrossPromotionAds {
public:
    virtual ~ICrossPromotionAds() = default;
    virtual void Load(const std::string& unit, bool controlledOnly) = 0;
    virtual bool IsLoaded(const std::string& unit, bool controlledOnly) const = 0;
    virtual void Show(const std::string& unit, bool controlledOnly) = 0;

    Event<const CrossPromotionAd&> OnLoaded;
    Event<const std::string&, const std::string&> OnLoadFailed;  // unit, reason
    Event<const CrossPromotionAd&> OnStarted;
    Event<const CrossPromotionAd&> OnClicked;
    Event<const CrossPromotionAd&> OnCompleted;
    Event<const CrossPromotionAd&> OnRewarded;
    Event<const CrossPromotionAd&> OnDismissed;
    Event<const std::string&, const std::string&> OnFailed;  // to show; unit, reason
};

ENUM(AdKind, Interstitial, Reward, Banner)

/// Promotes the maker's other games, and gathers analytics to do it well.
class ICrossPromotion {
public:
    virtual ~ICrossPromotion() = default;
    virtual void Start() = 0;
    virtual bool IsStarted() const = 0;
    /// Whether all of it is ready, after `IsStarted`.
    virtual bool HasFinishedStart() const = 0;

    /// Once it has started. Answers with one of the two events.
    virtual void StartAds() = 0;
    Event<> OnAdsStarted;
    Event<const std::string&> OnAdsFailed;  // with the reason
    virtual ICrossPromotionAds& Interstitials() = 0;
    virtual ICrossPromotionAds& Rewarded() = 0;

    virtual void TrackEvent(const std::string& name, const EventParameters& parameters) = 0;
    virtual void TrackProgression(Progression progression, const std::string& environment,
                                  const std::string& stage) = 0;
    virtual void TrackAd(AdKind kind, const std::string& network, const std::string& unit,
                         double revenue) = 0;
    virtual void TrackPurchase(const std::string& store, const std::string& currency, double amount,
                               const std::string& product, const std::string& category) = 0;
};
