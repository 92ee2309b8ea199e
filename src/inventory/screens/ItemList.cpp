/*
 * Loads a tab's items with their catalogue entries and puts them in display order. The inventory
 * list and the upgrade panel both take their order from here.
 */
#include "inventory/screens/ItemList.h"

#include <algorithm>
#include <tuple>

#include "core/data/items/BaseInventoryItem.h"
#include "inventory/items/BaseInventoryInstanceItem.h"

using InventoryHub = InventorySystem::InventoryEventManager;

namespace InventorySystem {

std::vector<ItemWithBase> GetOrderedTabItems(ItemType tab) {
    InventoryHub::LoadTabInventory(tab);
    std::vector<ItemWithBase> items = InventoryHub::GetTabItemsWithBaseItems(tab);
    const OwnedItem worn = InventoryHub::GetEquipedItem(tab).first;
    // Tuples compare from left to right, and false comes before true: worn, higher tier,
    // blueprint, higher level, then type. Minus signs turn the order, so level 7 (-7) precedes
    // level 3 (-3). Equal items keep their order.
    std::ranges::stable_sort(items, {}, [&](const ItemWithBase& thing) {
        const auto& [item, base] = thing;
        const bool isWorn = worn && worn->UniqueID == item->UniqueID;
        return std::tuple(!isWorn, -static_cast<int>(base->Tier), !item->IsBlueprint, -item->Level,
                          base->SpecificItemType.value);
    });
    return items;
}

}  // namespace InventorySystem
