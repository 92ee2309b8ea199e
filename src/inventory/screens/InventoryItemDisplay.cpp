/*
 * Binds one list cell to one entry and redraws its card, marks and button from the entry's flags.
 * A tap goes up to the nearest list owner above the cell, which decides what it means; the cell
 * then redraws if it still has an entry.
 */
#include "inventory/screens/InventoryItemDisplay.h"

#include "inventory/items/BaseInventoryInstanceItem.h"
#include "platform/data/Registry.h"

namespace InventorySystem {

REGISTER(InventoryItemDisplay)

void InventoryItemDisplay::OnEnabled() {
    Listen(_button->onClick, [this] {
        // The owner may rebuild the list within this call, which can clear _entry, so the next
        // line tests it again.
        if (_entry) Ref(Object().GetComponentInParent<ItemListOwner>())->OnItemTapped(*_entry);
        if (_entry) UpdateVisuals();  // unless the list shows others now
    });
}

void InventoryItemDisplay::InitItemData(ItemEntry& entry) {
    _entry = &entry;
    UpdateVisuals();
}

void InventoryItemDisplay::UpdateVisuals() {
    const OwnedItem& item = _entry->item;
    card->Show(*_entry->base, item.get());
    _equipedLabel->SetActive(InventoryEventManager::IsItemEquiped(item, *_entry->base));
    // A blueprint never gets this mark, even if another blueprint needs it.
    _forgeItemLabel->SetActive(_entry->isNeeded && !item->IsBlueprint);
    _selectedToSalvageLabel->SetActive(_entry->isSelected);
    _notifyObject->SetActive(_entry->isNew);
    _nonInteractiveOverlay->SetActive(_entry->isPassive);
    _button->SetInteractable(!_entry->isPassive);
}

}  // namespace InventorySystem
