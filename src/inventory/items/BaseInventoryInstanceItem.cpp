/*
 * Gives each tab a class of its own, registered by name, and creates things through those names.
 * Make turns a tab into a class name and lets the registry build the object; the other methods
 * change a thing in place and save nothing.
 */
#include "inventory/items/BaseInventoryInstanceItem.h"

#include <fmt/format.h>

#include "platform/data/Registry.h"

namespace InventorySystem {

namespace {
template <ItemType tab>
struct ItemOf : BaseInventoryInstanceItem {
    // The tab comes from the class and isn't among the saved fields, so a saved class name must
    // keep its tab.
    ItemType TabType() const override { return tab; }
};
}  // namespace

struct Tab1InventoryInstanceItem final : ItemOf<ItemType::HatTab> {
    SAVED_AS("InventorySystem::Tab1InventoryInstanceItem")
};
struct Tab2InventoryInstanceItem final : ItemOf<ItemType::OutfitTab> {
    SAVED_AS("InventorySystem::Tab2InventoryInstanceItem")
};
struct Tab3InventoryInstanceItem final : ItemOf<ItemType::AccessoriesTab> {
    SAVED_AS("InventorySystem::Tab3InventoryInstanceItem")
};
struct Tab4InventoryInstanceItem final : ItemOf<ItemType::GlovesTab> {
    SAVED_AS("InventorySystem::Tab4InventoryInstanceItem")
};
struct Tab5InventoryInstanceItem final : ItemOf<ItemType::ShoesTab> {
    SAVED_AS("InventorySystem::Tab5InventoryInstanceItem")
};
struct Tab6InventoryInstanceItem final : ItemOf<ItemType::CharmsTab> {
    SAVED_AS("InventorySystem::Tab6InventoryInstanceItem")
};

REGISTER(Tab1InventoryInstanceItem)
REGISTER(Tab2InventoryInstanceItem)
REGISTER(Tab3InventoryInstanceItem)
REGISTER(Tab4InventoryInstanceItem)
REGISTER(Tab5InventoryInstanceItem)
REGISTER(Tab6InventoryInstanceItem)

std::shared_ptr<BaseInventoryInstanceItem> BaseInventoryInstanceItem::Make(ItemKind kind,
                                                                           std::string uniqueID) {
    // Relies on the order of ItemType: HatTab has to be 0 to give "Tab1InventoryInstanceItem". A
    // new tab needs a class with the next number.
    const int tab = static_cast<int>(kind.tab) + 1;
    const ClassInfo* info = Registry::Find(fmt::format("InventorySystem::Tab{}InventoryInstanceItem", tab));
    // Callers have to expect null for a tab without a registered class.
    if (!info) return nullptr;
    std::shared_ptr<BaseInventoryInstanceItem> item(static_cast<BaseInventoryInstanceItem*>(info->make()));
    item->UniqueID = std::move(uniqueID);
    item->BaseItemType = kind.value;
    return item;
}

void BaseInventoryInstanceItem::Upgrade(int levelToAdd, float addedXP, bool isMaximized) {
    // Level and experience are added, the flag is replaced: level 3 with 120, upgraded by 2 and
    // 50, becomes level 5 with 170.
    Level += levelToAdd;
    CurrentExp += addedXP;
    IsMaximized = isMaximized;
}

void BaseInventoryInstanceItem::ConvertToNormalItem(float startXP) {
    IsBlueprint = false;
    // Replaces the experience rather than adding to it; Level stays.
    CurrentExp = startXP;
}

void BaseInventoryInstanceItem::UpdatePropertiesFrom(const BaseInventoryInstanceItem& source) {
    // UniqueID and BaseItemType are left alone, so it remains the same thing of the same kind.
    Level = source.Level;
    CurrentExp = source.CurrentExp;
    IsBlueprint = source.IsBlueprint;
}

}  // namespace InventorySystem
