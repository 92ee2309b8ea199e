#pragma once
#include "core/hub/QXButton.h"
#include "inventory/screens/ItemCard.h"
#include "inventory/screens/ItemList.h"

namespace InventorySystem {

/// A cell of a list of the driver's things: `content/inventory/ItemCell.json`.
class InventoryItemDisplay final : public ScrollItemOf<ItemEntry> {
public:
    Ref<ItemCard> card;
    Ref<QXButton> _button;
    Ref<SceneObject> _equipedLabel, _nonInteractiveOverlay, _forgeItemLabel, _selectedToSalvageLabel,
        _notifyObject;
    FIELDS(card, _button, _equipedLabel, _nonInteractiveOverlay, _forgeItemLabel, _selectedToSalvageLabel,
           _notifyObject)

    void UpdateVisuals();
    /// None while it waits for its next one.
    const ItemEntry* Entry() const { return _entry; }

private:
    void OnEnabled() override;
    void InitItemData(ItemEntry& entry) override;
    void DeactivatedCustomActions() override { _entry = nullptr; }

    Ref<ItemEntry> _entry;  // the list owns it
};

}  // namespace InventorySystem
