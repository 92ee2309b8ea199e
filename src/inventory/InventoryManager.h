/*
 * Declares the component that keeps the driver's inventory. Its members are private, so other code
 * reaches them through the hub events that OnEnabled binds. The state is a list of owned items and
 * a map of worn ones by tab; the rest is injected data and parameters.
 */
#pragma once
#include "core/hub/InventoryEventManager.h"
#include "core/parameters/GenericParameter.h"
#include "inventory/items/BaseInventoryInstanceItem.h"
#include "inventory/items/InventoryData.h"
#include "inventory/items/ItemUpgradeData.h"
#include "platform/objects/Component.h"

class Random;
namespace Interfaces {
class IGameSettingsProvider;
class ITutorialConditionProvider;
}  // namespace Interfaces

namespace InventorySystem {

/// What the driver owns and wears, and which tabs are open to him. All that he asks of it comes over the hub,
/// and is saved at once.
class InventoryManager final : public Component {
    void OnEnabled() override;
    void OnStarted() override;
    void AnswerQuestions();

    // What he owns.

    void LoadTabInventory(ItemType tab);
    void LoadInventory();
    void SaveTabInventory(ItemType tab) const;
    // The value picks the kind within the tab; it is not an amount. Each call adds one item.
    void AddItemToInventory(ItemType tab, int value);
    void RemoveItemFromInventory(const OwnedItem& item);
    // Hands out a copy of the list, so a caller can loop over it while items come and go.
    std::vector<OwnedItem> GetPlayerInventory() const { return PlayerInventory; }
    std::vector<OwnedItem> GetItemsByTab(ItemType tab) const;
    std::vector<ItemWithBase> GetTabItemsWithBaseItems(ItemType tab) const;
    std::vector<OwnedItem> GetAvailableInstances(const ItemKind& kind) const;
    OrderedMap<ItemKind, bool> GetAvailableRequiredItems(const BaseInventoryItem& blueprint) const;
    int GetInventoryMaxLevelItem() const;
    void AddAllItems();
    void ListPlayerInventory() const;  // in the log

    // What he wears.

    void LoadEquippedItems();
    void SaveEquippedItems() const;
    void EquipItem(ItemType tab, const OwnedItem& item);
    void RemoveEquippedItem(ItemType tab);
    ItemWithBase GetEquippedItem(ItemType tab) const;
    std::vector<ItemWithBase> GetEquippedItems() const;
    bool IsItemEquipped(const OwnedItem& item, const BaseInventoryItem& base) const;
    std::vector<StaticAttribute> GetPlayersEquipedStaticAttributes() const;
    float GetPlayersOverallDynamicAttributesValue() const;
    int GetPlayersEquipedItemsPower() const;
    void TellAccessory();

    // What there is.

    const BaseInventoryItem* GetBaseItem(const OwnedItem& item) const;
    const BaseInventoryItem* GetRandomItem(ItemType tab, ItemTierType tier,
                                           std::optional<EventTypes> event) const;
    std::pair<const BaseInventoryItem*, const BaseInventoryItem*> GetTutorialItem() const;

    // Tabs.

    void UnlockTab(ItemType tab);
    void UnlockReachedTabs();
    std::vector<ItemType> GetAvailableTabs() const;
    std::string GetTabUnlockDescription(ItemType tab) const;

    // The catalogue of base items. Which tabs are open or marked is kept by static functions of
    // the same class, not through this instance.
    Inject<InventoryData> inventoryData{this};
    // Supplies the experience at which a tier ends and the dynamic value of a worn item.
    Inject<ItemUpgradeData> itemUpgradeData{this};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<Interfaces::ITutorialConditionProvider> tutorialCondition{this};
    Inject<GenericParameter<std::string>> drAcsTier{this,
                                                    "drAcsTier"};  // that of the accessory, for analytics
    // Compared with the condition of a tab to see whether it opens.
    Inject<GenericParameter<int>> reachedMaxLevelID{this, "ReachedMaxLevelID"};
    Inject<Random> random{this};

    // Mixes the items of all tabs, so readers filter by tab. No entry may be null, since those
    // filters don't check; loading drops empty ones.
    std::vector<OwnedItem> PlayerInventory;
    // Holds at most one item per tab. A free slot has no entry, rather than a null one.
    OrderedMap<ItemType, OwnedItem> EquippedItems;
};

}  // namespace InventorySystem
