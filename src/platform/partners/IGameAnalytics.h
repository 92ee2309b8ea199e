#pragma once
#include <string>

#include "platform/partners/EventParameters.h"
#include "platform/partners/Progression.h"

class IAdMediation;

/// Counts what players do in the game.
class IGameAnalytics {
public:
    virtual ~IGameAnalytics() = default;
    virtual void Start(const std::string& gameVersion) = 0;
    /// From now on it hears of every ad that is paid for.
    virtual void FollowAdRevenue(IAdMediation& mediation) = 0;

    virtual void TrackEvent(const std::string& name, const EventParameters& parameters) = 0;
    virtual void TrackProgression(Progression progression, const std::string& level) = 0;
    virtual void TrackPurchase(const std::string& currency, int cents, const std::string& category,
                               const std::string& product, const std::string& cart) = 0;
};
