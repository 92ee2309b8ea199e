#pragma once
#include <functional>

#include "platform/objects/Ref.h"
#include "platform/tasks/Cancel.h"

class Label;
class RectTransform;
enum class RewardType;
inline namespace Enums {
enum class ScreenType;
}

struct CurrencyFlyOptions {
    std::function<void()> onComplete;        // all icons have landed; not when nothing could fly
    std::function<void()> everyFlyComplete;  // one has landed
    // In place of the screen's counter: where the icons fly, and what counts up.
    Ref<RectTransform> overrideTarget;  // spare
    Ref<Label> overrideText;            // spare

    // Only for flies that queue.

    std::function<bool()> waitUntil;
    float delay = 0;  // seconds
    CancelToken token;
};

/// Pays a reward and lets its icons fly from where it is shown to its counter. A component of this kind
/// stands on everything that shows a reward: `Ref<ICurrencyFlyActionHandler> flyHandler;`. Where nothing can
/// fly, it only pays.
class ICurrencyFlyActionHandler {
public:
    virtual ~ICurrencyFlyActionHandler() = default;

    /// Pays a reward and lets it fly, with an icon for each, up to `mostIcons`. Answers like
    /// `HandleCurrencyFly`.
    virtual bool Pay(RewardType type, double amount, int mostIcons = 12,
                     const CurrencyFlyOptions& options = {}) = 0;
    /// The same for what the player has already. Who pays long before keeps an `UnlandedReward` until then.
    virtual bool Show(RewardType type, double amount, int mostIcons = 12) = 0;

    // One by one.

    virtual void SetCurrencyType(RewardType type) = 0;
    virtual bool IsEqual(RewardType type) const = 0;
    /// The screen whose counter is meant.
    virtual void SetScreenType(ScreenType screen) = 0;
    virtual void SetSource(RectTransform* source) = 0;
    /// How many icons fly, up to 20.
    virtual void ChangeCurrencyAmount(int icons) = 0;

    /// With `addCurrency` it pays the amount before anything flies, without it only shows. Answers whether
    /// icons fly: if not, no callback comes.
    virtual bool HandleCurrencyFly(double amount, bool addCurrency,
                                   const CurrencyFlyOptions& options = {}) = 0;
    /// The same, after those that queued before.
    virtual bool QueueCurrencyFly(double amount, bool addCurrency,
                                  const CurrencyFlyOptions& options = {}) = 0;
};
