/*
 * Keeps the hall's prices from the game tables and finds the row for a level and a step, while the
 * check reports steps of TuningCostData that have no row here.
 */
#include "hall/tuning/ArcadeTuningCostHolderSO.h"

#include <algorithm>

#include "core/data/tables/GameData.h"
#include "core/data/tables/TableCheck.h"
#include "platform/assets/BindAsset.h"
#include "platform/data/Registry.h"
#include "platform/injection/Installer.h"

REGISTER(ArcadeTuningCostHolderSO)

INSTALLER(ArcadeTuningInstaller) { BindAsset<ArcadeTuningCostHolderSO>(container, "hall/tuning/Costs"); }

void ArcadeTuningCostHolderSO::LoadExcel() { costs = excelData->Rows(Tables::ArcadeTuningCostData); }

void ArcadeTuningCostHolderSO::Check(const TableCheck& check) const {
    // GetCost searches costs, so LoadExcel has to run first. A miss comes back as a default row,
    // told by a LevelID that isn't above 0.
    for (const TuningCostData& step : excelData->Rows(Tables::TuningCostData))
        check.That(GetCost(step.LevelID, step.TuningID).LevelID > 0, &step, "TuningID",
                   "ArcadeTuningCostData has no such step");
}

ArcadeTuningCostData ArcadeTuningCostHolderSO::GetCost(int levelID, int tuningID) const {
    const auto found = std::ranges::find_if(costs, [&](const ArcadeTuningCostData& cost) {
        return cost.LevelID == levelID && cost.TuningID == tuningID;
    });
    return found == costs.end() ? ArcadeTuningCostData{} : *found;
}
