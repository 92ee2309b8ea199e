#pragma once
#include <functional>
#include <glm/vec3.hpp>
#include <memory>

#include "core/interfaces/ICurrencyFlyActionHandler.h"
#include "economy/fly/CurrencyUIRegistry.h"
#include "economy/fly/UnlandedReward.h"
#include "platform/injection/Inject.h"
#include "platform/tasks/Task.h"

class Random;

/// A reward on its way to its counter. It is paid already.
struct CurrencyFlight {
    RewardType type{};
    ScreenType screen{};
    glm::vec3 from{0};  // in the world
    int icons = 0;
    double amount = 0;
    std::shared_ptr<UnlandedReward> reward;
};

/// Lets icons fly to a counter, which counts up as they land.
class CurrencyFlyAnimatorService : public Injectable {
public:
    Task<> AnimateCurrencyTransfer(CurrencyFlight flight, CurrencyFlyOptions options);
    /// Counters stand still until it has landed: on all screens they now show what the player has without it.
    void TakeFromCounters(const CurrencyFlight& flight) const;
    /// All that still fly are at their counters at once. Their callbacks don't come.
    void CancelAnimation() { _animations.Renew(); }  // spare

private:
    using Counter = CurrencyUIRegistry::Counter;
    struct Transfer {
        CurrencyFlight flight;
        CurrencyFlyOptions options;
        Counter counter;
    };
    Task<> FlyIcon(const Transfer& transfer, int number);
    static void Land(const Transfer& transfer, bool isLast);

    Inject<CurrencyUIRegistry> registry{this};
    Inject<Random> random{this};
    CancelSource _animations;
};
