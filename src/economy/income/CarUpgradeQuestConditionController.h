#pragma once
#include "core/parameters/GenericParameter.h"
#include "economy/income/IncomePayment.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"

namespace Interfaces {
class ICarUpgradeQuestHolderProvider;
}
namespace Mechanic::Traffic {
class TrafficSlot;
}

namespace CarUpgradeQuest::Core {

/// Pays for every shift up and for every car overtaken, outside races, and counts combos of overtakes.
class CarUpgradeQuestConditionController final : public Component {
public:
    // Between these the text of a payment rises.
    Ref<SceneObject> animationStartPoint;
    Ref<SceneObject> animationEndPoint;
    FIELDS(animationStartPoint, animationEndPoint)

private:
    void OnEnabled() override;
    void OnFrame() override;
    void OnOvertake(Mechanic::Traffic::TrafficSlot* slot);
    /// Answers whether there was anything to pay.
    bool Pay(double generatorIncome, InventorySystem::StaticAttributeType attribute, bool isOvertake) const;
    Task<> EndCombo(CancelToken token);

    Inject<Interfaces::ICarUpgradeQuestHolderProvider> carUpgradeQuestHolder{this};
    Inject<IncomePayment> payment{this};
    Inject<GenericParameter<int>> gear{this, "Gear"};
    Inject<GenericParameter<int>> overtakeComboCount{this, "OvertakeComboCount"};
    Inject<GenericParameter<bool>> overtakeCombo{this, "OvertakeCombo"};
    Inject<GenericParameter<bool>> raceActive{this, "RaceActive"};

    int _recentGear = 0;
    bool _shifted = false;  // paid in the last frame
    CancelSource _overtakeToken;
};

}  // namespace CarUpgradeQuest::Core
