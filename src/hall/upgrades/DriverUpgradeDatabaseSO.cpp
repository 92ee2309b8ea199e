/*
 * Turns the driver's upgrade table into a list of unbought lessons and checks the rules that the
 * ladder relies on. Starting multipliers come from a second table, looked up on demand by kind.
 */
#include "hall/upgrades/DriverUpgradeDatabaseSO.h"

#include <algorithm>

#include "core/data/tables/GameData.h"
#include "core/data/tables/TableCheck.h"
#include "core/data/tables/rows/Upgrades.h"
#include "platform/assets/BindAsset.h"
#include "platform/data/Registry.h"
#include "platform/injection/Installer.h"

REGISTER(DriverUpgradeDatabaseSO)

INSTALLER(DriverUpgradeInstaller) {
    BindAsset<DriverUpgradeDatabaseSO>(container, "hall/upgrades/DriverUpgrades");
}

void DriverUpgradeDatabaseSO::LoadExcel() {
    // Without this, loading the table again would append every lesson a second time.
    levelUpgrades.clear();
    for (const DriverUpgradeExcelData& row : excelData->Rows(Tables::DriverUpgradeData)) {
        levelUpgrades.push_back({.levelId = row.LevelID,
                                 .type = row.UpgradeType,
                                 .multiplier = row.UpgradeMultiplier,
                                 .upgradesNeeded = row.UpgradesNeeded,
                                 .cost = row.UpgradeCost});
    }
}

void DriverUpgradeDatabaseSO::Check(const TableCheck& check) const {
    int level = 0;
    for (const DriverUpgradeExcelData& row : excelData->Rows(Tables::DriverUpgradeData)) {
        // Other code walks the levels from 1 until a lookup fails, and the screen uses levelId - 1
        // as a list index; a gap would cut the ladder short.
        check.That(row.LevelID == ++level, &row, "LevelID", "levels must count up from 1");
        // German spreadsheet programs take 1.019 for 1019.
        check.Within(row.UpgradeMultiplier, 0.1, 10, &row, "UpgradeMultiplier");
        // The screen divides progress by this number.
        check.That(row.UpgradesNeeded > 0, &row, "UpgradesNeeded", "must be more than 0");
    }
}

float DriverUpgradeDatabaseSO::GetDefaultUpgradeMultiplier(DriverUpgradeType type) const {
    const auto& rows = excelData->Rows(Tables::DriverUpgradeBaseMultiplierData);
    const auto row = std::ranges::find(rows, type, &DriverUpgradeBaseMultiplierData::UpgradeType);
    // The lessons' multipliers are multiplied onto this value, so 1 leaves them unchanged.
    return row == rows.end() ? 1 : row->DefaultMultiplier;
}
