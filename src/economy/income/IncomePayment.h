#pragma once
#include <string>

#include "platform/injection/Inject.h"

class IAutopilotUpgradeManager;
namespace F1 {
class F1BoostSettings;
}
namespace InventorySystem {
enum class StaticAttributeType;
}
namespace Interfaces {
class ICarUpgrades;
class IMetaAttributesValueDataProvider;
}  // namespace Interfaces

/// Pays what a generator earns. All that adds to the income comes together here: boosts and upgrades of the
/// car, the boost station's card, the driver's items and perks, the autopilot and the formula car.
class IncomePayment : public Injectable {
public:
    struct Paid {
        double amount = 0;
        bool isBoosted = false;  // an attribute of the driver's items has fired
    };

    /// With boosts and upgrades only.
    double Base(double generatorIncome) const;
    Paid Pay(double generatorIncome, InventorySystem::StaticAttributeType attribute) const;

private:
    float BonusPercent() const;
    static float PerkFactor(InventorySystem::StaticAttributeType attribute);

    Inject<Interfaces::IMetaAttributesValueDataProvider> metaAttributesValueData{this};
    Inject<IAutopilotUpgradeManager> autopilot{this};
    Inject<Interfaces::ICarUpgrades> carUpgrades{this};
    Inject<F1::F1BoostSettings> formula{this};
};
