#pragma once
#include <map>

#include "platform/partners/IAdMediation.h"
#include "platform/partners/standins/TestCards.h"

/// Loads an ad after a moment and shows a test card for it: displayed, paid, rewarded, hidden.
class TestFullScreenAds : public IFullScreenAds, public StandIn {
public:
    TestFullScreenAds(bool isRewarded, TestCards& cards) : isRewarded(isRewarded), cards(cards) {}

    // How many of the next ones fail.
    int failingLoads = 0;
    int silentLoads = 0;  // never heard of again
    int failingShows = 0;
    int silentShows = 0;
    int lateShows = 0;     // nobody waits any more
    int endlessShows = 0;  // watched, but the end is never told

    void SetParameter(const std::string& unit, const std::string& name, const std::string& value) override;
    void Load(const std::string& unit) override;
    bool IsReady(const std::string& unit) const override;
    void Show(const std::string& unit) override;

private:
    enum class State { Empty, Loading, Ready };
    Task<> RunLoad(std::string unit);
    Task<> RunShow(std::string unit);
    AdInfo NewAd(const std::string& unit) const;

    const bool isRewarded;
    TestCards& cards;
    std::map<std::string, State> units;
};

/// Loads and pays, and shows nothing.
class TestBannerAds : public IBannerAds, public StandIn {
public:
    void Create(const std::string& unit) override;
    void Load(const std::string& unit) override;
    void Show(const std::string& unit) override;
    void Hide(const std::string& unit) override;

    std::string shownUnit;

private:
    Task<> RunLoad(std::string unit);
};

class TestAdMediation : public IAdMediation, public StandIn {
public:
    explicit TestAdMediation(TestCards& cards) : interstitials(false, cards), rewarded(true, cards) {}

    TestFullScreenAds interstitials, rewarded;
    TestBannerAds banners;
    double startTime = 0.5;  // seconds

    void SetParameter(const std::string& name, const std::string& value) override;
    void SetUserId(const std::string& id) override;
    void Start() override;
    bool IsStarted() const override { return isStarted; }
    std::string CountryCode() const override;
    void TrackEvent(const std::string& name, const EventParameters& parameters) override;
    void ShowDebugger() override;
    IFullScreenAds& Interstitials() override { return interstitials; }
    IFullScreenAds& Rewarded() override { return rewarded; }
    IBannerAds& Banners() override { return banners; }

private:
    Task<> RunStart();
    bool isStarted = false;
};
