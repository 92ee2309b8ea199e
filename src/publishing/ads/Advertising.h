#pragma once
#include "platform/injection/Inject.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"

class FullScreenAds;
class IAdMediation;

/// The game's ads: two formats that fill the screen, and a banner.
class Advertising : public Component {
public:
    /// When all partners have begun to start.
    void Begin();
    /// Whether it is the unit that is asked first for rewarded ads.
    bool IsBestRewarded(const std::string& unit) const;

private:
    void OnCreated() override;
    Task<> CreateControllers();
    Task<> CountSeconds();
    float SecondsAfterLastAd();

    Inject<IAdMediation> mediation{this};
    FullScreenAds* interstitials = nullptr;
    FullScreenAds* rewarded = nullptr;
};
