#pragma once
#include <utility>

#include "core/data/tables/TableAsset.h"
#include "core/vocabulary/Items.h"
#include "platform/data/OrderedMap.h"

namespace InventorySystem {

class BaseInventoryItem;
struct BaseInventoryInstanceItem;

/// How things for the driver grow: by experience, which counts on from level to level, and with each level
/// by some percent of income.
class ItemUpgradeData : public TableAsset {
public:
    /// What it takes to leave this level.
    float GetRequiredExp(ItemTierType tier, int currentLevel) const;  // spare
    /// The percent of income that this level brings.
    float GetBaseXP(ItemTierType tier, int currentLevel) const;
    /// What a thing is worth when it is salvaged, besides the experience that it has gained.
    float GetSalvageExp(ItemTierType tier, bool isBlueprint) const;
    /// The first level that there isn't.
    int GetMaxLevel(ItemTierType tier) const;
    /// The level that so much experience reaches.
    int GetPlusLevel(ItemTierType tier, float currentXP) const;
    /// The experience at which this level began, and at which it ends.
    std::pair<float, float> GetCumulativeBounds(ItemTierType tier, float currentXP) const;
    float GetMaxCumulativeExp(ItemTierType tier) const;

    /// Percent of income on top, at level 1.
    float GetBaseValueForTier(ItemTierType tier) const { return baseValues.Get(tier); }
    /// The same for a thing of any level.
    float GetDynamicAttributeForTier(const BaseInventoryInstanceItem& item,
                                     const BaseInventoryItem& base) const;

private:
    struct Level {
        int level;
        float income, requiredExp;
    };
    void LoadExcel() override;
    void Check(const TableCheck& check) const override;
    const Level* Find(ItemTierType tier, int level) const;

    OrderedMap<ItemTierType, std::vector<Level>> levels;
    OrderedMap<std::pair<ItemTierType, bool>, float> startExp;  // by tier, and whether it is a blueprint
    OrderedMap<ItemTierType, float> baseValues;
};

}  // namespace InventorySystem
