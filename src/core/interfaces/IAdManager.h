#pragma once
#include <functional>
#include <string>

#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

/// To whom an ad's reward belongs: to the player, who has it in all worlds, or, as money and upgrades do, to
/// the world in which he asked for it.
enum class AdReward { Everywhere, ThisWorld };

namespace Managers {

/// The one way to show advertisements. Callers set the parameter "adName" first.
///
/// The game goes on once for each request, whatever becomes of the ad: closed early, broken, missing, or
/// never heard of again. Until then nothing takes a touch, and a second request ends at once. That may be
/// after the screen that asked has gone: what needs the screen keeps a `Ref` of it, and asks whether it is
/// running.
class IAdManager {
public:
    virtual ~IAdManager() = default;

    /// For a reward, whenever the player asks. Tells whether he has earned it. "No" only gives the game back:
    /// an ad that came too late may still be watched, and then "yes" follows, once. So pay whenever it comes,
    /// and let the player stay where he is by then. `offer` tells analytics which offer it is for, if any.
    virtual void ShowReward(std::function<void(bool isWatched)> onEnd, AdReward reward = AdReward::Everywhere,
                            const std::string& offer = "") = 0;
    /// Between two screens, if it is time for one. The game goes on afterwards, or at once.
    virtual void ShowInterstitial(std::function<void()> goOn) = 0;
    virtual bool IsInterstitialReady() const = 0;

    // For what has to stand still meanwhile.

    PER_GAME inline static Event<> OnBeforeInterstitialDisplayed;
    PER_GAME inline static Event<> OnInterstitialHidden;
    PER_GAME inline static Event<> OnBeforeRewardedDisplayed;
    PER_GAME inline static Event<> OnRewardedHidden;
};

}  // namespace Managers
