#pragma once
#include <map>
#include <memory>
#include <optional>

#include "core/parameters/GenericParameter.h"
#include "platform/injection/Inject.h"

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
    /// Pays it. Its counter keeps what it shows until the answer is gone, whatever is earned meanwhile: the
    /// icons bring the counter there.
    std::shared_ptr<void> Pay(RewardType type, double amount);

private:
    std::shared_ptr<void> HoldCounter(RewardType type);

    std::map<RewardType, std::weak_ptr<void>> held;
    Inject<IAP::IRewardProvider> rewards{this};
    Inject<ChestSystem::IChestManager> chestManager{this};
    Inject<Events::Interface::ICurrentEventProvider> currentEvent{this};
    Inject<GenericParameter<bool>> levelRewardActive{this, "LevelRewardActive"};
};
