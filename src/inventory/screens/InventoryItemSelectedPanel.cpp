/*
 * Shows one owned item with buttons to wear it, take it off or upgrade it. Selecting an item and
 * finishing an upgrade both lead to Activate, which remembers the item and its catalogue entry;
 * the button handlers read that remembered pair later. Wearing and removing close the popup, while
 * upgrading leaves it open.
 */
#include "core/data/items/BaseInventoryItem.h"
#include "inventory/InventoryLogger.h"
#include "inventory/items/BaseInventoryInstanceItem.h"
#include "inventory/items/ItemLooks.h"
#include "inventory/screens/InventoryPopup.h"
#include "inventory/screens/ItemCard.h"
#include "platform/data/Registry.h"

using InventoryHub = InventorySystem::InventoryEventManager;

namespace InventorySystem {

/// One of the driver's things: to wear, to take off, to make better.
class InventoryItemSelectedPanel final : public InventoryPopup {
public:
    Ref<ItemCard> card;
    Ref<QXButton> _wearButton, _removeButton, _upgradeButton;
    Ref<Label> upgradeText;
    FIELDS_AFTER(InventoryPopup, card, _wearButton, _removeButton, _upgradeButton, upgradeText)

private:
    void OnEnabled() override {
        InventoryPopup::OnEnabled();
        Listen(InventoryHub::OnInventoryItemSelected, &InventoryItemSelectedPanel::Activate);
        // The same handler serves both events, so after an upgrade the card, the level and the
        // MAXIMIZED text are set anew from the changed item.
        Listen(InventoryHub::OnItemUpgraded, &InventoryItemSelectedPanel::Activate);
        Listen(_wearButton->onClick, [this] {
            SetVisibility(false);
            InventoryHub::EquipItem(_baseItem->TabType(), _instanceItem);
            InventoryLogger::Log("Item equipped: {} for {}.", _baseItem->ItemName,
                                 NameOf(_baseItem->TabType()));
        });
        Listen(_removeButton->onClick, [this] {
            SetVisibility(false);
            // Slots are known by tab, so the tab alone is enough to tell which item comes off.
            InventoryHub::RemoveEquippedItem(_baseItem->TabType());
            InventoryLogger::Log("Equipped item removed from {}.", NameOf(_baseItem->TabType()));
        });
        Listen(_upgradeButton->onClick,
               [this] { InventoryHub::OnUpgradeAreaOpened(_instanceItem, *_baseItem); });
    }

    void Activate(const OwnedItem& item, const BaseInventoryItem& base) {
        // Both must be set before a button can be tapped, as the handlers use them without a null
        // check.
        _instanceItem = item;
        _baseItem = &base;
        // Does nothing if the popup is already open, so an upgrade refreshes it without a new
        // fade.
        SetVisibility(true);
        card->Show(base, item.get());
        const bool isWorn = InventoryHub::IsItemEquiped(item, base);
        // Just one of the two buttons shows: a worn item can only be taken off, any other only put
        // on.
        _wearButton->Object().SetActive(!isWorn);
        _removeButton->Object().SetActive(isWorn);
        _upgradeButton->SetInteractable(!item->IsMaximized);
        _upgradeButton->Need<Image>().SetSprite(ItemTierUtils::GetBGSprites(base.Tier).ButtonBG);
        upgradeText->SetText(item->IsMaximized ? "MAXIMIZED" : "UPGRADE");
    }

    OwnedItem _instanceItem;
    Ref<const BaseInventoryItem> _baseItem;
};
REGISTER(InventoryItemSelectedPanel)

}  // namespace InventorySystem
