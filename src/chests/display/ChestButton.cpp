#include "core/hub/QXButton.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/IChestManager.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"

namespace ChestSystem {

/// Opens the chests that wait. A stack of chests has a button of its own.
class ChestButton final : public Component {
    void OnEnabled() override {
        Object().SetActive(!gameSettings->CustomizationChestStack());
        Listen(Need<QXButton>().onClick, &ChestButton::OpenChestScreen);
    }
    void OpenChestScreen() {
        if (chestManager->GetChestCount() > 0) Managers::EventManager::ChangeScreen(ScreenType::Chest);
    }
    Inject<IChestManager> chestManager{this};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
};
REGISTER(ChestButton)

}  // namespace ChestSystem
