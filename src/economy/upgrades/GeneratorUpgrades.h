#pragma once
#include <string>

#include "core/parameters/GenericParameter.h"
#include "platform/injection/Inject.h"

struct UpgradeQuest_A;
namespace Interfaces {
class ICarUpgradeQuestHolderProvider;
}

/// Buys generators of income for the current car, and their levels.
class GeneratorUpgrades : public Injectable {
public:
    /// Unlocks it, or brings it a level further. Whoever calls has looked whether the player can pay.
    void Buy(UpgradeQuest_A& generator, double cost);

private:
    Inject<Interfaces::ICarUpgradeQuestHolderProvider> carUpgradeQuestHolder{this};
    // For analytics.
    Inject<GenericParameter<std::string>> generatorUpgradeName{this, "generatorUpgradeName"};
    Inject<GenericParameter<int>> generatorUpgradeNewLevel{this, "generatorUpgradeNewLevel"};
    Inject<GenericParameter<int>> generatorUpgradeShiftLevel{this, "generatorUpgradeShiftLevel"};
    Inject<GenericParameter<int>> generatorUpgradeOvertakeLevel{this, "generatorUpgradeOvertakeLevel"};
    Inject<GenericParameter<int>> generatorUpgradeDriftLevel{this, "generatorUpgradeDriftLevel"};
};
