#pragma once
#include "core/vocabulary/Items.h"
#include "platform/data/Fields.h"
#include "platform/data/OrderedMap.h"

class Random;

namespace Scriptables {

/// A tier's share of the numbers from 0 to 100, both ends included.
struct TierDropRatio {
    float MinRange = 0;
    float MaxRange = 0;
    FIELDS(MinRange, MaxRange)

    float GetPercentage() const { return MaxRange - MinRange; }
    bool IsInRange(float value) const { return MinRange <= value && value <= MaxRange; }
};

using TierDropRatios = OrderedMap<InventorySystem::ItemTierType, TierDropRatio>;
/// A number that two tiers share goes to the first of them, a number of none to the lowest tier.
InventorySystem::ItemTierType SelectTier(const TierDropRatios& ratios, Random& random);

/// What a level of the dungeon gives: some items, each of a tier that is drawn.
struct DungeonRewardData {
    int ItemAmount = 0;
    Scriptables::TierDropRatios TierDropRatios;  // from the lowest tier

    int GetItemAmount() const { return ItemAmount; }
    float GetDropRateByTier(InventorySystem::ItemTierType tier) const {
        return TierDropRatios.Get(tier).GetPercentage();
    }
    InventorySystem::ItemTierType SelectDungeonItemTier(Random& random) const {
        return SelectTier(TierDropRatios, random);
    }
};

}  // namespace Scriptables
