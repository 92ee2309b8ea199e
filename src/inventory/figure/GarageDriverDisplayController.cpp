#include "core/hub/events/Tutorials.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/vocabulary/Tutorials.h"
#include "platform/data/Registry.h"
#include "platform/objects/Component.h"

namespace InventorySystem {

/// The driver stands beside his car in the garage, once the player knows him.
class GarageDriverDisplayController final : public Component {
public:
    Ref<SceneObject> driverDisplay;
    FIELDS(driverDisplay)

private:
    void OnEnabled() override {
        driverDisplay->SetActive(gameSettings->IsTutorialSkipped() ||
                                 Managers::EventManager::IsTutorialCompleted(TutorialType::InventoryInside));
    }
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
};
REGISTER(GarageDriverDisplayController)

}  // namespace InventorySystem
