/*
 * Turns the rows of the game's tables into maps that can be asked by card, tier or collection
 * level. LoadExcel fills the maps, Check then holds them against the rules that the getters lean
 * on, and the getters only read. Progress and notification flags keep their defaults here, as they
 * belong to a player and not to the tables.
 */
#include "cards/CardTables.h"

#include <algorithm>

#include "core/data/tables/GameData.h"
#include "core/data/tables/TableCheck.h"
#include "platform/assets/BindAsset.h"
#include "platform/data/Registry.h"
#include "platform/injection/Installer.h"

namespace CardUpgradeSystem {

REGISTER(CardUpgradeDatabaseSO)

INSTALLER(CardInstaller) { BindAsset<CardUpgradeDatabaseSO>(container, "GameSettings/Cards"); }

void CardUpgradeDatabaseSO::LoadExcel() {
    // Makes an entry for each card before any row is read, so that a card without rows has an
    // empty list for Check to report.
    for (const auto& [type, look] : cards) cardUpgradeDatas[type];
    // Rows are appended in table order; a level sits at index level - 1 only because Check demands
    // that they count up from 1.
    for (const CardUpgradeExcelData& row : excelData->CardUpgradeData)
        cardUpgradeDatas[row.UpgradeType].push_back({.upgradeType = row.UpgradeType,
                                                     .level = row.Level,
                                                     .multiplier = row.UpgradeMultiplier,
                                                     .targetProgress = row.TargetProgress,
                                                     .cost = row.UpgradeCost});
    // A second row for the same card would replace the value of the first.
    for (const CardUpgradeBaseValueData& row : excelData->CardUpgradeBaseValueData)
        defaultValues[row.UpgradeType] = row.BaseValue;
    for (const CardDropData& row : excelData->CardDropData) {
        using enum CardTierType;
        cardDropDataList[row.Level] = {{Common, {row.CommonMin, row.CommonMax}},
                                       {Rare, {row.RareMin, row.RareMax}},
                                       {Epic, {row.EpicMin, row.EpicMax}},
                                       {Legendary, {row.LegendaryMin, row.LegendaryMax}}};
    }
    for (const CardCollectionData& row : excelData->CardCollectionData)
        collectionProgressByLevel[row.Level] = row.Progress;
}

void CardUpgradeDatabaseSO::Check(const TableCheck& check) const {
    for (const auto& [type, levels] : cardUpgradeDatas) {
        check.That(levels.size() >= 2, &excelData->CardUpgradeData, "UpgradeType",
                   "every card needs two levels");
        // Levels 1, 2, 4 fail at i = 2, where 3 is expected.
        for (size_t i = 0; i < levels.size(); i++)
            check.That(levels[i].level == static_cast<int>(i) + 1, &excelData->CardUpgradeData, "Level",
                       "the levels of a card must count up from 1");
    }
    // GetDropRates clamps to 1..Count, and std::clamp needs an upper bound that isn't below the
    // lower one, so an empty table would break it.
    check.That(!cardDropDataList.IsEmpty(), &excelData->CardDropData, "Level", "there must be one row");
}

const CardUpgradeDatabaseSO::DropRates& CardUpgradeDatabaseSO::GetDropRates(int collectionLevel) const {
    // With 30 rows, level 42 gets row 30 and level 0 gets row 1. The count serves as the last
    // level, so the rows must be numbered from 1 without gaps.
    return cardDropDataList.Get(std::clamp(collectionLevel, 1, static_cast<int>(cardDropDataList.Count())));
}

float CardUpgradeDatabaseSO::GetDefaultValue(CardUpgradeType type) const {
    const float* value = defaultValues.Find(type);
    // A card without a base value row counts as 1.
    return value ? *value : 1;
}

}  // namespace CardUpgradeSystem
