#pragma once
#include <vector>

#include "core/vocabulary/Chests.h"
#include "platform/data/Fields.h"

/// What completing a level gives.
struct LevelRewardData {
    std::vector<InventorySystem::ChestType> DriverChestRewards;
    FIELDS(DriverChestRewards)
};
