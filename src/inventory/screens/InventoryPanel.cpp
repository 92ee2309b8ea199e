/*
 * Fills the list with the driver's items for one tab and handles taps on them. It answers
 * GetCurrentTab for the other screens, and ActivateTab and UpdateInventoryVisuals both end in
 * ShowTabItems, which builds fresh entries from the sorted inventory. A tap clears the item's new
 * mark, saves that, and then announces the item as a blueprint or as an ordinary one.
 */
#include "inventory/InventoryLogger.h"
#include "inventory/items/BaseInventoryInstanceItem.h"
#include "inventory/screens/ItemList.h"
#include "platform/data/Registry.h"

using InventoryHub = InventorySystem::InventoryEventManager;

namespace InventorySystem {

/// What the driver owns for the current tab. A tap opens the thing.
class InventoryPanel final : public Component, public ItemListOwner {
public:
    Ref<ScrollContent> _content;
    Ref<SceneObject> emptyLabel;
    Ref<SceneObject> _lockedLabel;  // spare; over the list while a locked tab is asked for
    FIELDS(_content, emptyLabel, _lockedLabel)

private:
    void OnEnabled() override {
        Listen(InventoryHub::GetCurrentTab, [this] { return _currentTab; });
        Listen(InventoryHub::ActivateTab, &InventoryPanel::ShowTabItems);
        Listen(InventoryHub::UpdateInventoryVisuals, [this] { ShowTabItems(_currentTab); });
        // Empties the view but keeps _currentTab, so a later update can fill the same tab again.
        Listen(InventoryHub::ClearInventoryVisuals, [this] { _content->ClearContent(); });
    }

    void ShowTabItems(ItemType tab) {
        const bool isUnlocked = InventoryHub::IsTabUnlocked(tab);
        if (_lockedLabel) _lockedLabel->SetActive(!isUnlocked);
        // A locked tab changes neither _currentTab nor the entries, so the last unlocked tab stays
        // current.
        if (!isUnlocked) return;
        // The exchange stores the new tab and hands back the old one. Asking for OutfitTab on a
        // new panel already counts as the same tab, since that is the starting value.
        const bool isSameTab = std::exchange(_currentTab, tab) == tab;
        ScrollContent::Datum entries;
        for (const ItemWithBase& thing : GetOrderedTabItems(tab)) {
            auto entry = std::make_shared<ItemEntry>(static_cast<int>(entries.size()), thing);
            entry->isNew = thing.first->Notify;
            entries.push_back(std::move(entry));
        }
        if (entries.empty()) InventoryLogger::LogWarning("No items found for this tab.");
        emptyLabel->SetActive(entries.empty());
        if (!isSameTab) return _content->RefreshContent(std::move(entries));
        // The same tab is cleared and built from nothing, while a change of tab goes through
        // RefreshContent.
        _content->ClearContent();
        _content->InitScrollContent(std::move(entries));
    }

    void OnItemTapped(ItemEntry& entry) override {
        const OwnedItem item = entry.item;  // whoever hears of it may show the tab anew
        const BaseInventoryItem& base = *entry.base;
        // The exchange is true only on the first tap of a new item, so later taps don't save the
        // tab again.
        if (std::exchange(entry.isNew, false)) {
            item->DisableNotification();
            InventoryHub::SaveTabInventory(_currentTab);
        }
        (item->IsBlueprint ? InventoryHub::OnBlueprintItemSelected : InventoryHub::OnInventoryItemSelected)(
            item, base);
    }

    ItemType _currentTab = ItemType::OutfitTab;
};
REGISTER(InventoryPanel)

}  // namespace InventorySystem
