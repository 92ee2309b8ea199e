#include "core/data/levels/DungeonRewardData.h"

#include "platform/random/Random.h"

using InventorySystem::ItemTierType;

namespace Scriptables {

ItemTierType DungeonRewardData::SelectDungeonItemTier(Random& random) const {
    const int roll = random.Range(0, 101);
    for (const auto& [tier, ratio] : TierDropRatios) {
        if (ratio.IsInRange(roll)) return tier;
    }
    return ItemTierType::COMMON;
}

}  // namespace Scriptables
