#pragma once
#include <vector>

#include "core/hub/InventoryEventManager.h"
#include "core/screens/ScrollContent.h"

namespace InventorySystem {

/// What a cell of a list of the driver's things shows.
struct ItemEntry : ScrollItemData {
    ItemEntry(int index, const ItemWithBase& thing)
        : ScrollItemData(index), item(thing.first), base(thing.second) {}
    OwnedItem item;
    const BaseInventoryItem* base;
    bool isNew = false;       // he hasn't looked at it yet
    bool isNeeded = false;    // by a blueprint
    bool isSelected = false;  // to be salvaged
    bool isPassive = false;   // can't be tapped
};
using ItemEntries = std::vector<std::shared_ptr<ItemEntry>>;

/// Hears of taps on the cells below it.
struct ItemListOwner {
    virtual ~ItemListOwner() = default;
    virtual void OnItemTapped(ItemEntry& entry) = 0;
};

/// All that he owns for a tab: first what he wears, then the best.
std::vector<ItemWithBase> GetOrderedTabItems(ItemType tab);

}  // namespace InventorySystem
