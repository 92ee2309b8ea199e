#pragma once
#include <functional>
#include <glm/vec3.hpp>
#include <memory>

#include "core/interfaces/ICurrencyFlyActionHandler.h"
#include "economy/fly/CurrencyUIRegistry.h"
#include "platform/injection/Inject.h"
#include "platform/tasks/Task.h"

class Random;

/// A reward on its way to its counter. It is paid already.
struct CurrencyFlight {
    RewardType type{};
    ScreenType screen{};
    glm::vec3 from{0};  // in the world
    int icons = 0;
    double begin = 0, end = 0;      // of the counter
    std::shared_ptr<void> counter;  // held until it has landed
};

/// Lets icons fly to a counter, which counts up as they land.
class CurrencyFlyAnimatorService : public Injectable {
public:
    Task<> AnimateCurrencyTransfer(CurrencyFlight flight, CurrencyFlyOptions options);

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
};
