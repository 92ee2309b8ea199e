#pragma once
#include "core/data/tables/Table.h"
#include "platform/data/Fields.h"

/// How many items a level of the dungeon gives. The tiers share the numbers from 0 to 100.
struct DungeonLevelRewardData {
    int LevelID = 0, ItemAmount = 0;
    float CommonMin = 0, CommonMax = 0, RareMin = 0, RareMax = 0, EpicMin = 0, EpicMax = 0, LegendMin = 0,
          LegendMax = 0, MythicMin = 0, MythicMax = 0;
    FIELDS(LevelID, ItemAmount, CommonMin, CommonMax, RareMin, RareMax, EpicMin, EpicMax, LegendMin,
           LegendMax, MythicMin, MythicMax)
};
TABLE(DungeonLevelRewardData, DungeonLevelRewardData)

struct DungeonFunnelData {
    int LevelID = 0;
    float LevelDuration = 0;  // minutes
    FIELDS(LevelID, LevelDuration)
};
TABLE(DungeonFunnelData, DungeonFunnelData)
