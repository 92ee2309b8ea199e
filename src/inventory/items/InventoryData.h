#pragma once
#include "core/data/items/BaseInventoryItem.h"
#include "core/data/tables/TableAsset.h"
#include "platform/data/OrderedMap.h"

namespace InventorySystem {

/// The catalogue of what the driver can wear, and which of its tabs are open.
class InventoryData : public TableAsset {
public:
    OrderedMap<ItemType, std::string> UnlockDescriptions;  // of locked tabs
    FIELDS_AFTER(TableAsset, UnlockDescriptions)

    /// None when the catalogue has no such thing.
    const BaseInventoryItem* Find(const ItemKind& kind) const { return items.Find(kind); }
    /// In the order of the table.
    std::vector<const BaseInventoryItem*> TabItems(ItemType tab) const;

    // What is saved of a tab.

    static bool IsUnlocked(ItemType tab);
    static void SetUnlocked(ItemType tab, bool isUnlocked);
    /// Whether it shows that there is something new.
    static bool IsNotified(ItemType tab);
    static void SetNotified(ItemType tab, bool isNotified);

private:
    void LoadExcel() override;
    void Check(const TableCheck& check) const override;

    OrderedMap<ItemKind, BaseInventoryItem> items;
};

}  // namespace InventorySystem
