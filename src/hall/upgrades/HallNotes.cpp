/*
 * Lights two dots in the hall, one when the wrenches cover the driver's next lesson and one when
 * the upgrade currency covers the cheapest skill. Both are worked out when the screen is
 * initialized.
 */
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Drivers.h"
#include "core/parameters/GenericParameter.h"
#include "core/screens/IInitializable.h"
#include "hall/upgrades/DriverUpgrade.h"
#include "hall/upgrades/PlayerUpgradeUnlocks.h"
#include "platform/data/Registry.h"
#include "platform/objects/Component.h"

namespace Hub = Managers::EventManager;

/// Tells in the hall that the driver can pay for his next lesson, or a skill.
class HallNotes final : public Component, public Interfaces::IInitializable {
public:
    Ref<SceneObject> trainingDot, skillDot;
    FIELDS(trainingDot, skillDot)

    void Initialize() override {
        trainingDot->SetActive(Hub::IsDriverUpgradeAvailable() &&
                               Hub::GetCurrentDriverUpgrade()->cost <= Hub::GetArcadeWrenchCount());
        // Comes before the lowest cost is asked for, so that skills unlocked by the level reached
        // can count in it.
        UnlockReached(*playerUpgradeData, reachedMaxLevelID->Value());
        const double lowest = playerUpgradeData->GetLowestUpgradeCost();
        // A lowest cost of 0 lights nothing, however much currency there is.
        skillDot->SetActive(lowest > 0 && lowest <= Hub::GetUpgradeCurrency());
    }

private:
    Inject<Interfaces::IPlayerUpgradeData> playerUpgradeData{this};
    Inject<GenericParameter<int>> reachedMaxLevelID{this, "ReachedMaxLevelID"};
};
REGISTER(HallNotes)
