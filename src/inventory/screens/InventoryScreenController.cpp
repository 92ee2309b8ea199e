/*
 * Ties the driver's screen to the inventory events: initializing it announces that the inventory
 * is open, and the close button leads back to the idle screen.
 */
#include "core/hub/InventoryEventManager.h"
#include "core/hub/QXButton.h"
#include "core/hub/events/Screens.h"
#include "core/screens/IInitializable.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"

namespace InventorySystem {

/// The driver's screen, which opens on what he wears.
class InventoryScreenController final : public Component, public Interfaces::IInitializable {
public:
    Ref<QXButton> closeButton;
    FIELDS(closeButton)

private:
    void OnEnabled() override {
        Listen(closeButton->onClick, [] {
            // The screen changes before CloseInventory, so whoever hears of the closing finds the
            // change already asked for.
            Managers::EventManager::ChangeScreen(ScreenType::Idle);
            InventoryEventManager::CloseInventory();
        });
    }
    void Initialize() override { InventoryEventManager::OnInventoryOpened(); }
};
REGISTER(InventoryScreenController)

}  // namespace InventorySystem
