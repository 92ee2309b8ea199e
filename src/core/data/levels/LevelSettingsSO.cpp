#include "core/data/levels/LevelSettingsSO.h"

#include "core/data/levels/LevelLists.h"
#include "core/data/tables/GameData.h"
#include "core/data/tables/TableCheck.h"
#include "core/hub/EventManager.h"
#include "core/interfaces/ILevelDatabaseProvider.h"
#include "core/vocabulary/Levels.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/random/Random.h"

using Managers::EventManager;

namespace Scriptables {

REGISTER(LevelSettingsSO)

void LevelSettingsSO::LoadExcel() {
    const auto copy = [](const std::vector<LevelSettings>& rows) {
        std::vector<LevelSettings> copies = rows;
        for (LevelSettings& row : copies)
            row.StaminaReloadDeceleration = LevelSettings().StaminaReloadDeceleration;
        return copies;
    };
    LevelSettings_ECO_B = copy(excelData->LevelSettings_ECO_B);
    LevelSettings_ID_D = copy(excelData->LevelSettings_ID_D);
    WeekendEventLevelSettings = copy(excelData->WeekendEventLevelSettings);
    SortByEvent(WeekendEventLevelSettings);
    CustomerGarageLevelSettings = copy(excelData->CustomerGarageLevelSettings);
    DungeonLevelSettings = copy(excelData->DungeonLevelSettings);
}

void LevelSettingsSO::Check(const TableCheck& check) const {
    const auto& main = excelData->LevelSettings_ECO_B;
    const auto& events = excelData->WeekendEventLevelSettings;
    check.Reaches(&main, check.CountLevels(main), static_cast<int>(excelData->LevelData.size()));
    check.BelongToWeekendEvents(events);
    for (EventTypes event : weekendEvents) {
        const auto levels =
            std::ranges::count(excelData->WeekendEventLevelData, event, &LevelData::EventTypes);
        check.Reaches(&events, check.CountLevels(events, event), static_cast<int>(levels), event);
    }
    check.CountLevels(excelData->CustomerGarageLevelSettings);
    check.Covers(excelData->DungeonLevelSettings, static_cast<int>(excelData->DungeonLevelData.size()));

    for (const auto* table : {&excelData->LevelSettings_ECO_B, &excelData->WeekendEventLevelSettings,
                              &excelData->CustomerGarageLevelSettings, &excelData->DungeonLevelSettings}) {
        for (const LevelSettings& row : *table) {
            const std::pair<const char*, double> positive[] = {
                {"IdleSpeed", row.IdleSpeed},
                {"StaminaBaseCost", row.StaminaBaseCost},
                {"StaminaCostMultiplier", row.StaminaCostMultiplier},
                {"StaminaBase", row.StaminaBase},
                {"TopSpeedBaseCost", row.TopSpeedBaseCost},
                {"TopSpeedCostMultiplier", row.TopSpeedCostMultiplier},
                {"AccelerationBaseCost", row.AccelerationBaseCost},
                {"AccelerationCostMultiplier", row.AccelerationCostMultiplier},
                {"AccelerationBase", row.AccelerationBase},
                {"FuelCapacity", row.FuelCapacity},
                {"CarGearCount", row.CarGearCount},
                {"GrowthRatio", row.GrowthRatio},
            };
            for (const auto& [field, number] : positive) {
                check.That(number > 0, &row, field, "must be above 0");
            }
            check.That(row.TopSpeedBase > row.IdleSpeed, &row, "TopSpeedBase",
                       "must be above the idle speed");
            check.That(row.TopSpeedBase >= 125, &row, "TopSpeedBase",
                       "must be 125 or more: slower cars have too little room to drift through the traffic");
            check.That(row.CarTopSpeed > row.IdleSpeed, &row, "CarTopSpeed", "must be above the idle speed");
        }
    }
}

const LevelSettings* LevelSettingsSO::GetCurrentLevelSettings(int currentLevelID, EventTypes event) const {
    if (EventManager::WeekendEventLoaded) {
        const LevelSettings* row = RepeatedRow(RowsOfEvent(WeekendEventLevelSettings, event), currentLevelID);
        if (!row) Log::Error("[LevelSettingsSO] No level settings found for event type: {}", NameOf(event));
        return row;
    }
    if (EventManager::DungeonModeActive) {
        return FindRow(DungeonLevelSettings, levelDatabase->GetCurrentDungeonLevelID());
    }
    if (levelDatabase->GetCurrentLevelMode() == LevelMode::CustomerGarage) {
        const auto index = static_cast<size_t>(customerGarageLevelSettingsID->Value());
        return index < CustomerGarageLevelSettings.size() ? &CustomerGarageLevelSettings[index] : nullptr;
    }
    return RepeatedRow(LevelSettings_ECO_B, currentLevelID);
}

void LevelSettingsSO::RollCustomerGarageLevelSettingsID() {
    const int count = static_cast<int>(CustomerGarageLevelSettings.size());
    customerGarageLevelSettingsID->SetValue(random->Range(0, count));
}

}  // namespace Scriptables
