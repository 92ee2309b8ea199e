/*
 * Finds the items of one kind by number, by variant, by state or by tier. Numbers run from 1 in
 * the order of GetItems, so Number has to run before an ID means anything, and a number outside
 * the list gives null. The pointers lead into the kind's own list, so a state set through one
 * shows in the next lookup.
 */
#include "garage/catalogue/CustomizationBase.h"

#include <algorithm>

#include "platform/data/Registry.h"
#include "platform/random/Random.h"

REGISTER(BodyRustCustomizationSO)
REGISTER(DoubleLayerColorPaintCustomizationSO)
REGISTER(MaterialCustomizationSO)
REGISTER(MaterialValueCustomizationSO)
REGISTER(ObjectCustomizationSO)
REGISTER(SingleColorPaintCustomizationSO)
REGISTER(SingleValueCustomizationSO)
REGISTER(TextureCustomizationSO)

namespace {

using Items = CustomizationBase::Items;
using Item = CustomizationItemBase;

template <class Predicate>
Items Filter(Items items, Predicate keep) {
    std::erase_if(items, [&](Item* item) { return !keep(*item); });
    return items;
}

Item* PickAny(const Items& items, Random& random) { return items.empty() ? nullptr : random.Pick(items); }

}  // namespace

// The place in the list decides the number, so moving an item changes what the numbers in
// DefaultItems and SingleModificationItems point to.
void CustomizationBase::Number() {
    int id = 0;
    for (Item* item : GetItems()) {
        item->ID = ++id;
        item->CustomizationType = CustomizationType;
    }
}

Item* CustomizationBase::GetItem(int id) {
    const Items items = GetItems();
    return id >= 1 && id <= static_cast<int>(items.size()) ? items[id - 1] : nullptr;
}

Item* CustomizationBase::GetDefaultItem(CarVariantType variant) {
    // With five items, 3 gives the third, 0 falls back to the first, and 9 gives null.
    const int id = DefaultItems.Get(variant);
    return GetItem(id == 0 ? 1 : id);
}

Item* CustomizationBase::GetSingleModificationItem(CarVariantType variant) {
    // The default decides here: without one the first item is returned, whatever
    // SingleModificationItems holds. With a default but no modification, number 0 gives null.
    if (DefaultItems.Get(variant) == 0) return GetItem(1);
    return GetItem(SingleModificationItems.Get(variant));
}

Item* CustomizationBase::GetOrDefault(bool Item::*flag, CarVariantType variant) {
    for (Item* item : GetItems())
        if (item->*flag) return item;
    return GetDefaultItem(variant);
}

Item* CustomizationBase::GetEquippedItem(CarVariantType variant) {
    // During a preview the equipped flag is not looked at; if no item is flagged as previewed, the
    // variant's default is returned.
    return PreviewingItem ? GetPreviewedItem(variant) : GetOrDefault(&Item::IsEquipped, variant);
}

Item* CustomizationBase::GetPreviewedItem(CarVariantType variant) {
    return GetOrDefault(&Item::IsPreviewed, variant);
}

// Nothing is drawn by chance. Unlike GetDefaultItem, a variant that names no item gets null.
Item* CustomizationBase::GetRandomItem(CarVariantType variant) { return GetItem(DefaultItems.Get(variant)); }

Items CustomizationBase::GetLockedItemsByTier(CustomizationTierType tier) {
    return Filter(GetItems(),
                  [tier](Item& item) { return item.CustomizationTierType == tier && !item.IsUnlocked; });
}

Items CustomizationBase::GetItemsByTier(CustomizationTierType tier, CarVariantType variant) {
    return Filter(GetItems(), [&](Item& item) {
        // Compared by address, so a lookup that gives null excludes nothing.
        return item.CustomizationTierType == tier && &item != GetDefaultItem(variant) &&
               &item != GetSingleModificationItem(variant);
    });
}

Item* CustomizationBase::GetRandomLockedItemByTier(CustomizationTierType tier, Random& random) {
    return PickAny(GetLockedItemsByTier(tier), random);
}

Item* CustomizationBase::GetRandomItemByTier(CustomizationTierType tier, CarVariantType variant,
                                             Random& random) {
    return PickAny(GetItemsByTier(tier, variant), random);
}

void CustomizationBase::ResetPreviewStatuses() {
    PreviewingItem = false;
    for (Item* item : GetItems()) item->IsPreviewed = false;
}
