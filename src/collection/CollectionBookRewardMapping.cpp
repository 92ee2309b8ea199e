/*
 * Reads the reward table and answers what the book gives for a car or for an area. LoadExcel
 * rebuilds the rows and leaves out those without a reward; the lookups then go through them in
 * table order. A row with level id 0 speaks for a whole area, while the reward of a single car is
 * found by entry point and level.
 */
#include "collection/CollectionBookRewardMapping.h"

#include "core/data/events/WeekendEvent.h"
#include "core/data/tables/GameData.h"
#include "core/data/tables/TableCheck.h"
#include "core/data/tables/rows/Races.h"
#include "platform/assets/BindAsset.h"
#include "platform/data/Registry.h"
#include "platform/injection/Installer.h"

namespace CollectionBook {

REGISTER(CollectionBookRewardMapping)

INSTALLER(CollectionBookRewardInstaller) {
    BindAsset<CollectionBookRewardMapping>(container, "collection/Rewards");
}

void CollectionBookRewardMapping::LoadExcel() {
    areaRewardTable.clear();
    for (const CollectionBookRewardExcelData& row : excelData->Rows(Tables::CollectionBookRewardData))
        if (row.RewardType != RewardType::None)
            areaRewardTable.push_back(
                {row.RewardAreaType, row.EntryPoint, row.LevelId, {row.RewardType, row.Amount}});
}

void CollectionBookRewardMapping::Check(const TableCheck& check) const {
    // Goes over the table and not over the loaded rows, so those that LoadExcel leaves out are
    // checked too.
    for (const CollectionBookRewardExcelData& row : excelData->Rows(Tables::CollectionBookRewardData))
        check.GivesPrizes(row);
}

std::vector<CollectionBookRewardEntry> CollectionBookRewardMapping::GetRewardsForArea(
    RewardAreaType area) const {
    std::vector<CollectionBookRewardEntry> rewards;
    // An area can have several rows, and each adds a reward. The result is empty if there is none.
    for (const RewardAreaRow& row : areaRewardTable)
        if (row.areaType == area && row.levelId == 0) rewards.push_back(row.reward);
    return rewards;
}

std::optional<CollectionBookRewardEntry> CollectionBookRewardMapping::GetRewardForCarComplete(
    CollectionEntryPoint entryPoint, int levelID) const {
    // The first matching row wins; a second one for the same car has no effect.
    for (const RewardAreaRow& row : areaRewardTable)
        if (row.areaType == RewardAreaType::PerCarComplete && row.entryPoint == entryPoint &&
            row.levelId == levelID)
            return row.reward;
    return {};
}

std::optional<RewardAreaType> CollectionBookRewardMapping::GetCategoryAreaForEntryPoint(
    CollectionEntryPoint entryPoint, int garageIndex1Based) {
    switch (entryPoint) {
        case CollectionEntryPoint::MainFunnel:
            if (garageIndex1Based < 1 || garageIndex1Based > 3) return {};
            // Relies on the three garages having the values 1 to 3 in RewardAreaType: garage 2
            // becomes the value 2.
            return static_cast<RewardAreaType>(garageIndex1Based);
        case CollectionEntryPoint::Dungeon:
            return RewardAreaType::DungeonComplete;
        default:
            const WeekendEvent* weekend = WeekendEvent::Find(&WeekendEvent::collectionEntry, entryPoint);
            return weekend ? std::optional(weekend->collectionReward) : std::nullopt;
    }
}

}  // namespace CollectionBook
