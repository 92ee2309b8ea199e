#pragma once
#include <optional>

#include "core/parameters/GenericParameter.h"

enum class RewardType;
namespace ChestSystem {
class IChestManager;
}
namespace Events::Interface {
class ICurrentEventProvider;
}
namespace IAP {
class IRewardProvider;
}

/// What differs between the kinds of reward when they fly: what their counter shows, and how they are paid.
class FlyObjectFactory : public Injectable {
public:
    /// What its counter shows. Some kinds have no balance.
    std::optional<double> Balance(RewardType type) const;
    /// Pays it, while its counter keeps what it shows: the icons bring the counter there.
    void Pay(RewardType type, double amount) const;

private:
    Inject<IAP::IRewardProvider> rewards{this};
    Inject<ChestSystem::IChestManager> chests{this};
    Inject<Events::Interface::ICurrentEventProvider> events{this};
    Inject<GenericParameter<bool>> levelRewardActive{this, "LevelRewardActive"};
};
