/*
 * Shows one slot of the driver's outfit as locked, empty or worn. It redraws from the hub's state
 * when the inventory changes or a tab opens, and keeps no state of its own, so a click asks the
 * hub again.
 */
#include "core/hub/InventoryEventManager.h"
#include "core/hub/QXButton.h"
#include "core/hub/events/Tutorials.h"
#include "inventory/items/ItemLooks.h"
#include "inventory/screens/ItemCard.h"
#include "platform/data/Registry.h"

using InventoryHub = InventorySystem::InventoryEventManager;

namespace InventorySystem {

/// What the driver wears of one kind, beside him.
class EquipedItemDisplay final : public Component {
public:
    // The type is written in full because the field has the same name.
    InventorySystem::ItemType ItemType{};
    Ref<ItemCard> card;  // sleeps while he wears nothing
    Ref<Image> _emptyIcon;
    Ref<SceneObject> _lockedIcon;
    Ref<QXButton> _button;
    FIELDS(ItemType, card, _emptyIcon, _lockedIcon, _button)

private:
    void OnEnabled() override {
        _emptyIcon->SetSprite(UIUtils::GetTabIcon(ItemType));
        Listen(InventoryHub::UpdateInventoryVisuals, &EquipedItemDisplay::UpdateVisuals);
        Listen(InventoryHub::OnTabUnlocked, &EquipedItemDisplay::UpdateVisuals);
        Listen(_button->onClick, &EquipedItemDisplay::ButtonAction);
        // The events tell only of later changes, so the first drawing is done here.
        UpdateVisuals();
    }
    void UpdateVisuals() {
        const bool isUnlocked = InventoryHub::IsTabUnlocked(ItemType);
        const auto [item, base] = InventoryHub::GetEquipedItem(ItemType);
        // Exactly one of the three is on; being locked wins even if something is worn.
        _lockedIcon->SetActive(!isUnlocked);
        _emptyIcon->Object().SetActive(isUnlocked && !item);
        card->Object().SetActive(isUnlocked && item);
        if (item) card->Show(*base, item.get());
    }
    void ButtonAction() {
        if (!InventoryHub::IsTabUnlocked(ItemType))
            return Managers::EventManager::ShowLockedButtonInfo(
                InventoryHub::GetTabUnlockDescription(ItemType));
        const auto [item, base] = InventoryHub::GetEquipedItem(ItemType);
        // The base is read only when there is an item; an empty slot opens its tab instead.
        item ? InventoryHub::OnInventoryItemSelected(item, *base) : InventoryHub::ActivateTab(ItemType);
    }
};
REGISTER(EquipedItemDisplay)

}  // namespace InventorySystem
