/*
 * Answers how long the current dungeon level lasts, which car it shows and what it gives, and
 * moves the player on to the next level. LoadExcel turns two tables into maps by level id, and the
 * duration is looked up there under the number from Level(). That number is a shared parameter, so
 * CompleteDungeonLevel changes what the getters answer from then on.
 */
#include "core/data/levels/DungeonDataSO.h"

#include "core/data/levels/LevelLists.h"
#include "core/data/tables/GameData.h"
#include "core/data/tables/TableCheck.h"
#include "core/data/tables/rows/Dungeon.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/ILevelDatabaseProvider.h"
#include "core/save/SaveSystem.h"
#include "platform/data/Registry.h"

using InventorySystem::ItemTierType;

namespace Scriptables {

REGISTER(DungeonDataSO)

namespace {
constexpr int lastLevelWithCar = 50;  // that can be shown
}

// Both maps are emptied first, so a second load leaves no levels of the earlier tables behind. Of
// two rows with the same level id the later one counts.
void DungeonDataSO::LoadExcel() {
    LevelDurations.Clear();
    LevelRewards.Clear();
    for (const DungeonFunnelData& row : excelData->Rows(Tables::DungeonFunnelData)) {
        LevelDurations[row.LevelID] = row.LevelDuration;
    }
    for (const DungeonLevelRewardData& row : excelData->Rows(Tables::DungeonLevelRewardData)) {
        // The tiers go in from the lowest up, because SelectTier gives a number that two ranges
        // share to the first of them.
        LevelRewards[row.LevelID] = {row.ItemAmount,
                                     {{ItemTierType::COMMON, {row.CommonMin, row.CommonMax}},
                                      {ItemTierType::RARE, {row.RareMin, row.RareMax}},
                                      {ItemTierType::EPIC, {row.EpicMin, row.EpicMax}},
                                      {ItemTierType::LEGEND, {row.LegendMin, row.LegendMax}},
                                      {ItemTierType::MYTHIC, {row.MythicMin, row.MythicMax}}}};
    }
}

void DungeonDataSO::Check(const TableCheck& check) const {
    const int levels = static_cast<int>(excelData->Rows(Tables::DungeonLevelData).size());
    const LevelData* tooFar = FindRow(excelData->Rows(Tables::DungeonLevelData), lastLevelWithCar + 1);
    check.That(!tooFar, tooFar, "LevelID", "from here on levels have no picture, and so no time");
    check.Covers(excelData->Rows(Tables::DungeonFunnelData), levels);
    check.Covers(excelData->Rows(Tables::DungeonLevelRewardData), levels);
    for (const DungeonFunnelData& row : excelData->Rows(Tables::DungeonFunnelData)) {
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
    if (level < 1 || level > lastLevelWithCar) return none;
    // Levels 1 to 17 show the first car, 18 to 33 the second and 34 to 50 the third.
    return level <= 17 ? Car1Sprite : level <= 33 ? Car2Sprite : Car3Sprite;
}

const LevelData* DungeonDataSO::GetCurrentDungeonLevelData() const {
    // This goes by the place in the list, not by the id: with 20 rows, level 21 gets the first row
    // again.
    return RepeatedRow(levelDatabase->GetDungeonLevelDataList(), currentDungeonLevelID->Value());
}

bool DungeonDataSO::IsDungeonMaxLevel() const {
    // The end is where no row has the next id, so a gap in the ids would end the dungeon too.
    return !FindRow(levelDatabase->GetDungeonLevelDataList(), currentDungeonLevelID->Value() + 1);
}

bool DungeonDataSO::CanCompleteDungeonLevel() const {
    const LevelData* level = carModification->GetCurrentLevelData();
    return level && carModification->IsAllTuningCompleted(*level);
}

void DungeonDataSO::CompleteDungeonLevel() {
    if (IsDungeonMaxLevel()) return;
    currentLevel->SetSettedCurrentLevelData(true);
    currentDungeonLevelID->SetValue(currentDungeonLevelID->Value() + 1);
    // The highest level reached only ever rises here; completing a level below it leaves it as it
    // is.
    if (reachedMaxDungeonLevelID->Value() < currentDungeonLevelID->Value()) {
        reachedMaxDungeonLevelID->SetValue(currentDungeonLevelID->Value());
    }
    // Comes last, after both numbers have their new values.
    Managers::SaveSystem::SaveCommonParameterAssets();
}

}  // namespace Scriptables
