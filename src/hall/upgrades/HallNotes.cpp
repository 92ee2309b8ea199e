#include "core/hub/events/Currencies.h"
#include "core/hub/events/Drivers.h"
#include "core/parameters/GenericParameter.h"
#include "core/screens/IInitializable.h"
#include "hall/upgrades/DriverUpgrade.h"
#include "hall/upgrades/PlayerUpgradeUnlocks.h"
#include "platform/data/Registry.h"
#include "platform/objects/Component.h"

namespace EventManager = Managers::EventManager;

/// Tells in the hall that the driver can pay for his next lesson, or a skill.
class HallNotes final : public Component, public Interfaces::IInitializable {
public:
    Ref<SceneObject> trainingDot, skillDot;
    FIELDS(trainingDot, skillDot)

    void Initialize() override {
        trainingDot->SetActive(EventManager::IsDriverUpgradeAvailable() &&
                               EventManager::GetCurrentDriverUpgrade()->cost <=
                                   EventManager::GetArcadeWrenchCount());
        UnlockReached(*playerUpgradeData, reachedMaxLevelID->Value());
        const double lowest = playerUpgradeData->GetLowestUpgradeCost();
        skillDot->SetActive(lowest > 0 && lowest <= EventManager::GetUpgradeCurrency());
    }

private:
    Inject<Interfaces::IPlayerUpgradeData> playerUpgradeData{this};
    Inject<GenericParameter<int>> reachedMaxLevelID{this, "ReachedMaxLevelID"};
};
REGISTER(HallNotes)
