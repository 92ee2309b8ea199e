/*
 * Turns a reward into a flight of icons, and pays it first if asked. Callers either set type,
 * screen, source and icon count beforehand, or use Pay and Show, which choose type and count
 * themselves. Both ways meet in Begin, which announces the reward, pays it and takes it off the
 * counters. The flight then goes straight to the animator or into the queue. The result tells
 * whether icons fly, not whether the reward was paid.
 */
#include <algorithm>

#include "core/hub/events/Currencies.h"
#include "economy/fly/CurrencyFlyQueueManager.h"
#include "economy/fly/FlyObjectFactory.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"

/// Pays a reward at once, then lets its icons fly from where it is shown to its counter.
class CurrencyFlyActionHandler final : public Component, public ICurrencyFlyActionHandler {
public:
    RewardType currencyType = RewardType::None;
    ScreenType screenType = ScreenType::None;
    Ref<RectTransform> source;
    int currencyAmount = 10;
    FIELDS(currencyType, screenType, source, currencyAmount)

    bool Pay(RewardType type, double amount, int mostIcons, const CurrencyFlyOptions& options) override {
        Choose(type, amount, mostIcons);
        return HandleCurrencyFly(amount, true, options);
    }
    bool Show(RewardType type, double amount, int mostIcons) override {
        Choose(type, amount, mostIcons);
        return HandleCurrencyFly(amount, false, {});
    }

    void SetCurrencyType(RewardType type) override { currencyType = type; }
    bool IsEqual(RewardType type) const override { return currencyType == type; }
    void SetScreenType(ScreenType screen) override { screenType = screen; }
    void SetSource(RectTransform* from) override { source = from; }
    void ChangeCurrencyAmount(int icons) override { currencyAmount = icons; }

    bool HandleCurrencyFly(double amount, bool addCurrency, const CurrencyFlyOptions& options) override {
        const std::optional<CurrencyFlight> flight = Begin(amount, addCurrency);
        if (flight) animator->AnimateCurrencyTransfer(*flight, options).Forget();
        return flight.has_value();
    }
    bool QueueCurrencyFly(double amount, bool addCurrency, const CurrencyFlyOptions& options) override {
        const std::optional<CurrencyFlight> flight = Begin(amount, addCurrency);
        if (flight) queue->Enqueue(*flight, options);
        return flight.has_value();
    }

private:
    void Choose(RewardType type, double amount, int mostIcons) {
        // The choice stays on the component for later calls. With mostIcons at 10, an amount of
        // 0.4 gives 1 icon, 3 gives 3 and 5000 gives 10. mostIcons must be at least 1, as
        // std::clamp needs its bounds in order.
        currencyType = type;
        currencyAmount = static_cast<int>(std::clamp<double>(amount, 1, mostIcons));
    }

    /// Pays, so that nothing which happens from now on can lose the reward. None when nothing can fly.
    std::optional<CurrencyFlight> Begin(double amount, bool addCurrency) const {
        constexpr int mostIcons = 20;
        Managers::EventManager::CurrencyFlyRequested(currencyType, amount);
        // Shared by the copies of the flight, it holds back its amount until the last copy is
        // gone. On the early return below it ends at once, which lets the counter show the reward
        // without a flight.
        const auto reward = std::make_shared<UnlandedReward>(currencyType, amount);
        // Less may be given than asked: if 50 are asked and 20 granted, rest and amount both
        // become 20, and the counter climbs by no more than that.
        if (addCurrency) reward->rest = amount = kinds->Pay(currencyType, amount);
        if (!source || !registry->Find(currencyType, screenType)) {
            Log::Warning("[CurrencyFlyActionHandler] {}",
                         source ? "Extreme state !!." : "Source RectTransform is not assigned.");
            return {};
        }
        const std::array<glm::vec3, 4> corners = source->WorldCorners();
        const CurrencyFlight flight{.type = currencyType,
                                    .screen = screenType,
                                    .from = (corners[0] + corners[2]) / 2.0f,
                                    .icons = std::clamp(currencyAmount, 0, mostIcons),
                                    .amount = amount,
                                    .reward = reward};
        // Done here and not at the start of the animation, because a queued flight may wait for a
        // while and its counters have to leave it out during that time too.
        animator->TakeFromCounters(flight);
        return flight;
    }

    Inject<FlyObjectFactory> kinds{this};
    Inject<CurrencyUIRegistry> registry{this};
    Inject<CurrencyFlyAnimatorService> animator{this};
    Inject<CurrencyFlyQueueManager> queue{this};
};

REGISTER(CurrencyFlyActionHandler)
