#pragma once
#include <optional>

#include "platform/injection/Inject.h"

enum class RewardType;
namespace IAP {
class IRewardProvider;
}

/// Pays what flies to its counter.
class FlyObjectFactory : public Injectable {
public:
    /// Some kinds have none.
    static std::optional<double> Balance(RewardType type);
    /// Answers how much of it the player got: wrenches have a limit.
    double Pay(RewardType type, double amount);

private:
    Inject<IAP::IRewardProvider> rewards{this};
};
