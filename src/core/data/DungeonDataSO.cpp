/*
 * Turns the dungeon tables into maps by level id and picks the duration and car sprite for the
 * current level. Read fills the maps once the tables are referenced, then checks the tables
 * against the number of dungeon levels.
 */
#include "core/data/DungeonDataSO.h"

#include "core/data/GameData.h"
#include "core/data/TableCheck.h"

using InventorySystem::ItemTierType;

namespace Scriptables {

REGISTER(DungeonDataSO)

void DungeonDataSO::Read(const Json& content, DataReader& reader) {
    Asset::Read(content, reader);
    // Without tables the maps stay empty and no check is made.
    if (!ExcelData) return;
    LoadExcel();
    const TableCheck check(*ExcelData, reader);
    // The rows of DungeonLevelData set how many levels the other two tables are checked for.
    const int levels = static_cast<int>(ExcelData->DungeonLevelData.size());
    check.Covers(ExcelData->DungeonFunnelData, levels);
    check.Covers(ExcelData->DungeonLevelRewardData, levels);
}

void DungeonDataSO::LoadExcel() {
    for (const DungeonFunnelData& row : ExcelData->DungeonFunnelData) {
        // If two rows share a level id, the later one wins.
        LevelDurations[row.LevelID] = row.LevelDuration;
    }
    for (const DungeonLevelRewardData& row : ExcelData->DungeonLevelRewardData) {
        LevelRewards[row.LevelID] = {row.ItemAmount,
                                     {{ItemTierType::COMMON, {row.CommonMin, row.CommonMax}},
                                      {ItemTierType::RARE, {row.RareMin, row.RareMax}},
                                      {ItemTierType::EPIC, {row.EpicMin, row.EpicMax}},
                                      {ItemTierType::LEGEND, {row.LegendMin, row.LegendMax}},
                                      {ItemTierType::MYTHIC, {row.MythicMin, row.MythicMax}}}};
    }
}

float DungeonDataSO::GetDungeonDuration() const {
    // Levels without a car to show have no time.
    return GetDungeonSprite().IsEmpty() ? 0 : LevelDurations.Get(Level());
}

const Sprite& DungeonDataSO::GetDungeonSprite() const {
    // Static, because the method returns a reference that must outlive the call.
    static const Sprite none;
    const int level = Level();
    if (level < 1 || level > 50) return none;
    // Levels 1 to 17 show the first car, 18 to 33 the second and 34 to 50 the third. Level 0 or 51
    // has already left with the empty sprite, which also makes its duration 0.
    return level <= 17 ? Car1Sprite : level <= 33 ? Car2Sprite : Car3Sprite;
}

}  // namespace Scriptables
