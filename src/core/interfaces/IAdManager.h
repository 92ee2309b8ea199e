#pragma once
#include <functional>

#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

namespace Managers {

/// What becomes of an advertisement; each may be empty. It may end after the screen that asked has gone: what
/// needs the screen keeps a `Ref` of it.
struct AdCallbacks {
    std::function<void()> onSuccess;  // shown to its end, or the reward is earned
    std::function<void()> onFail;
    std::function<void()> onDismiss;  // held back
    std::function<void()> onDisplayed;
    std::function<void()> onHidden;
};

/// The one way to show advertisements. Callers set the parameter "adName" first.
class IAdManager {
public:
    virtual ~IAdManager() = default;

    /// Between two screens, if it is time for one; else `onDismiss` comes at once.
    virtual void ShowInterstitial(const AdCallbacks& callbacks) = 0;
    virtual bool IsInterstitialReady() const = 0;
    /// For a reward, whenever the player asks.
    virtual void ShowReward(const AdCallbacks& callbacks) = 0;
    /// Notes for analytics where in the game the player is.
    virtual void CheckAdPlace() = 0;

    // For what has to stand still meanwhile.

    PER_GAME inline static Event<> OnBeforeInterstitialDisplayed;
    PER_GAME inline static Event<> OnInterstitialHidden;
    PER_GAME inline static Event<> OnBeforeRewardedDisplayed;
    PER_GAME inline static Event<> OnRewardedHidden;
};

}  // namespace Managers
