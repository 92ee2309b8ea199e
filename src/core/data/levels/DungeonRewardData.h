#pragma once
#include "core/vocabulary/Items.h"
#include "platform/data/OrderedMap.h"

class Random;

namespace Scriptables {

/// A tier's share of the numbers from 0 to 100, both ends included.
struct TierDropRatio {
    float MinRange = 0;
    float MaxRange = 0;

    float GetPercentage() const { return MaxRange - MinRange; }
    bool IsInRange(float value) const { return MinRange <= value && value <= MaxRange; }
};

/// What a level of the dungeon gives: some items, each of a tier that is drawn.
struct DungeonRewardData {
    int ItemAmount = 0;
    OrderedMap<InventorySystem::ItemTierType, TierDropRatio> TierDropRatios;  // from the lowest tier

    int GetItemAmount() const { return ItemAmount; }
    float GetDropRateByTier(InventorySystem::ItemTierType tier) const {
        return TierDropRatios.Get(tier).GetPercentage();
    }
    /// A number that two tiers share goes to the lower one, a number of none to the lowest.
    InventorySystem::ItemTierType SelectDungeonItemTier(Random& random) const;
};

}  // namespace Scriptables
