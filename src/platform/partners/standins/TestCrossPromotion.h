#pragma once
#include <set>

#include "platform/partners/ICrossPromotion.h"
#include "platform/partners/standins/TestCards.h"

/// Has a test ad for every unit, but no campaigns of the maker's own unless a test starts one.
class TestCrossPromotionAds : public ICrossPromotionAds, public StandIn {
public:
    TestCrossPromotionAds(bool isRewarded, TestCards& cards) : isRewarded(isRewarded), cards(cards) {}

    bool hasCampaign = false;
    bool failsToShow = false;
    int silentLoads = 0;  // how many of the next ones are never heard of again

    void Load(const std::string& unit, bool controlledOnly) override;
    bool IsLoaded(const std::string& unit, bool controlledOnly) const override;
    void Show(const std::string& unit, bool controlledOnly) override;

private:
    Task<> RunLoad(CrossPromotionAd ad);
    Task<> RunShow(CrossPromotionAd ad);

    const bool isRewarded;
    TestCards& cards;
    std::set<std::pair<std::string, bool>> loaded;  // units, and whether with an ad of a campaign
};

class TestCrossPromotion : public ICrossPromotion, public StandIn {
public:
    explicit TestCrossPromotion(TestCards& cards) : interstitials(false, cards), rewarded(true, cards) {}

    TestCrossPromotionAds interstitials, rewarded;
    bool failsToStartAds = false;

    void Start() override;
    bool IsStarted() const override { return isStarted; }
    bool HasFinishedStart() const override { return isStarted; }
    void StartAds() override;
    ICrossPromotionAds& Interstitials() override { return interstitials; }
    ICrossPromotionAds& Rewarded() override { return rewarded; }

    void TrackEvent(const std::string& name, const EventParameters& parameters) override;
    void TrackProgression(Progression progression, const std::string& environment,
                          const std::string& stage) override;
    void TrackAd(AdKind kind, const std::string& network, const std::string& unit, double revenue) override;
    void TrackPurchase(const std::string& store, const std::string& currency, double amount,
                       const std::string& product, const std::string& category) override;

private:
    Task<> RunStart();
    Task<> RunStartAds();
    bool isStarted = false;
};
