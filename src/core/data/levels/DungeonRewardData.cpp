/*
 * Draws a tier by rolling a number and taking the first tier whose range, both ends included,
 * holds it.
 */
#include "core/data/levels/DungeonRewardData.h"

#include "platform/random/Random.h"

using InventorySystem::ItemTierType;

namespace Scriptables {

ItemTierType SelectTier(const TierDropRatios& ratios, Random& random) {
    const int roll = random.Range(0, 101);
    for (const auto& [tier, ratio] : ratios) {
        if (ratio.IsInRange(roll)) return tier;
    }
    return ItemTierType::COMMON;
}

}  // namespace Scriptables
