#pragma once
#include <vector>

#include "core/vocabulary/Cars.h"
#include "garage/catalogue/CustomizationItems.h"
#include "platform/data/Described.h"
#include "platform/data/OrderedMap.h"

class Random;

/// All items of one kind that a car type can wear.
///
/// The variants of the car differ in what they wear from the start, and in the item that is made for them.
/// Where a variant names none, its first item is both.
class CustomizationBase : public Described {
public:
    using Items = std::vector<CustomizationItemBase*>;

    ::CustomizationType CustomizationType{};
    OrderedMap<CarVariantType, int> DefaultItems, SingleModificationItems;  // by number; 0: none is named
    FIELDS(CustomizationType, DefaultItems, SingleModificationItems)

    /// While it is set, a locked item is on the car.
    bool PreviewingItem = false;

    virtual Items GetItems() = 0;
    /// Numbers the items. The catalogue does it when it loads.
    void Number();

    CustomizationItemBase* GetItem(int id);
    CustomizationItemBase* GetDefaultItem(CarVariantType variant);
    CustomizationItemBase* GetSingleModificationItem(CarVariantType variant);
    /// What is on the car, previewed or not.
    CustomizationItemBase* GetEquippedItem(CarVariantType variant);
    CustomizationItemBase* GetPreviewedItem(CarVariantType variant);
    /// What a rival wears: what its variant names.
    CustomizationItemBase* GetRandomItem(CarVariantType variant);

    Items GetLockedItemsByTier(CustomizationTierType tier);
    /// Without those that the variant has anyway.
    Items GetItemsByTier(CustomizationTierType tier, CarVariantType variant);
    CustomizationItemBase* GetRandomLockedItemByTier(CustomizationTierType tier, Random& random);
    CustomizationItemBase* GetRandomItemByTier(CustomizationTierType tier, CarVariantType variant,
                                               Random& random);

    void ResetPreviewStatuses();

private:
    CustomizationItemBase* GetOrDefault(bool CustomizationItemBase::*flag, CarVariantType variant);
};

template <class T>
class CustomizationBaseSO : public CustomizationBase {
public:
    std::vector<T> items;
    FIELDS_AFTER(CustomizationBase, items)

    Items GetItems() final {
        Items all;
        for (T& item : items) all.push_back(&item);
        return all;
    }
};

struct BodyRustCustomizationSO : CustomizationBaseSO<BodyRustCustomizationItemBase> {};
struct DoubleLayerColorPaintCustomizationSO : CustomizationBaseSO<DoubleLayerColorPaintItem> {};
struct MaterialCustomizationSO : CustomizationBaseSO<MaterialCustomizationBase> {};
struct MaterialValueCustomizationSO : CustomizationBaseSO<MaterialValueCustomizationItem> {};
struct ObjectCustomizationSO : CustomizationBaseSO<ObjectCustomizationItemBase> {};
struct SingleColorPaintCustomizationSO : CustomizationBaseSO<SingleColorPaintItem> {};
struct SingleValueCustomizationSO : CustomizationBaseSO<SingleValueCustomizationItem> {};
struct TextureCustomizationSO : CustomizationBaseSO<TextureCustomizationItemBase> {};
