#include "core/data/levels/DungeonDataSO.h"

#include "core/data/tables/GameData.h"
#include "core/data/tables/TableCheck.h"
#include "platform/data/Registry.h"

using InventorySystem::ItemTierType;

namespace Scriptables {

REGISTER(DungeonDataSO)

void DungeonDataSO::LoadExcel() {
    LevelDurations.Clear();
    LevelRewards.Clear();
    for (const DungeonFunnelData& row : excelData->DungeonFunnelData) {
        LevelDurations[row.LevelID] = row.LevelDuration;
    }
    for (const DungeonLevelRewardData& row : excelData->DungeonLevelRewardData) {
        LevelRewards[row.LevelID] = {row.ItemAmount,
                                     {{ItemTierType::COMMON, {row.CommonMin, row.CommonMax}},
                                      {ItemTierType::RARE, {row.RareMin, row.RareMax}},
                                      {ItemTierType::EPIC, {row.EpicMin, row.EpicMax}},
                                      {ItemTierType::LEGEND, {row.LegendMin, row.LegendMax}},
                                      {ItemTierType::MYTHIC, {row.MythicMin, row.MythicMax}}}};
    }
}

void DungeonDataSO::Check(const TableCheck& check) const {
    const int levels = static_cast<int>(excelData->DungeonLevelData.size());
    check.Covers(excelData->DungeonFunnelData, levels);
    check.Covers(excelData->DungeonLevelRewardData, levels);
    for (const DungeonFunnelData& row : excelData->DungeonFunnelData) {
        check.That(row.LevelDuration > 0, &row, "LevelDuration", "must be above 0");
    }
}

float DungeonDataSO::GetDungeonDuration() const {
    // Levels without a car to show have no time.
    return GetDungeonSprite().IsEmpty() ? 0 : LevelDurations.Get(Level());
}

const Sprite& DungeonDataSO::GetDungeonSprite() const {
    static const Sprite none;
    const int level = Level();
    if (level < 1 || level > 50) return none;
    return level <= 17 ? Car1Sprite : level <= 33 ? Car2Sprite : Car3Sprite;
}

}  // namespace Scriptables
