#include "core/data/levels/LevelUpgradeSettingsSO.h"
#include "core/data/events/WeekendEvent.h"

#include <fmt/format.h>

#include <algorithm>

#include "core/data/levels/LevelLists.h"
#include "core/data/tables/GameData.h"
#include "core/data/tables/TableCheck.h"
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/LiveEvents.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/ICustomerGarageDataProvider.h"
#include "core/interfaces/IDungeonDataProvider.h"
#include "platform/data/Registry.h"

namespace EventManager = Managers::EventManager;

namespace Scriptables {

REGISTER(LevelUpgradeSettingsSO)

namespace {

/// Else wrenches would be lost, or the car could never be finished.
void CheckTuningCosts(const TableCheck& check, const std::vector<UpgradeData>& levels,
                      const std::vector<TuningCostData>& tuning, EventTypes event = EventTypes::None) {
    for (const UpgradeData& level : levels) {
        double cost = 0;
        for (const TuningCostData& step : tuning) {
            if (step.LevelID == level.LevelID && step.EventTypes == event) cost += step.Cost;
        }
        const int wrenches = 3 * (level.MaxUpgradeAmount / std::max(level.RequiredUpgradeForWrench, 1));
        check.That(
            cost == wrenches, &level, "",
            fmt::format("the car's upgrades pay {} wrenches, but its tuning costs {}", wrenches, cost));
    }
}

}  // namespace

void LevelUpgradeSettingsSO::LoadExcel() {
    const auto copy = [](const std::vector<UpgradeData>& rows) {
        std::vector<LevelUpgradeData> copies;
        for (const UpgradeData& row : rows) {
            copies.push_back({row.LevelID, row.RequiredUpgradeForWrench, row.MaxUpgradeAmount});
        }
        return copies;
    };
    LevelUpgradeSettings = copy(excelData->LevelUpgradeData);
    EventLevelUpgradeSettings = copy(excelData->EventLevelUpgradeData);
    DungeonLevelUpgradeSettings = copy(excelData->DungeonLevelUpgradeData);
}

void LevelUpgradeSettingsSO::Check(const TableCheck& check) const {
    int eventLevels = 0;
    for (const LevelData& level : excelData->WeekendEventLevelData)
        eventLevels = std::max(eventLevels, level.LevelID);
    check.Covers(excelData->LevelUpgradeData, static_cast<int>(excelData->LevelData.size()));
    check.Covers(excelData->EventLevelUpgradeData, eventLevels);
    check.Covers(excelData->DungeonLevelUpgradeData, static_cast<int>(excelData->DungeonLevelData.size()));

    for (const auto* table : {&excelData->LevelUpgradeData, &excelData->EventLevelUpgradeData,
                              &excelData->DungeonLevelUpgradeData}) {
        for (const UpgradeData& row : *table) {
            check.That(row.RequiredUpgradeForWrench > 0, &row, "RequiredUpgradeForWrench", "must be above 0");
            check.That(row.MaxUpgradeAmount > 0, &row, "MaxUpgradeAmount", "must be above 0");
            check.That(row.MaxUpgradeAmount >= row.RequiredUpgradeForWrench, &row, "MaxUpgradeAmount",
                       "the car can never earn a wrench");
        }
    }
    CheckTuningCosts(check, excelData->LevelUpgradeData, excelData->TuningCostData);
    CheckTuningCosts(check, excelData->DungeonLevelUpgradeData, excelData->DungeonTuningCostData);
    for (const WeekendEvent* weekend : WeekendEvent::All())
        CheckTuningCosts(check, excelData->EventLevelUpgradeData, excelData->EventTuningCostData,
                         weekend->event);
}

const LevelUpgradeData* LevelUpgradeSettingsSO::GetLevelUpgradeSettings(int currentLevelID) const {
    if (EventManager::DungeonModeActive) {
        return FindRow(DungeonLevelUpgradeSettings, dungeonData->GetCurrentDungeonLevelID());
    }
    if (EventManager::WeekendEventLoaded) return FindRow(EventLevelUpgradeSettings, currentLevelID);
    // The customer garage uses the cars of the main list.
    const LevelData* car =
        customerGarageData->IsCustomerGarageActive() ? customerGarageData->GetCurrentLevelData() : nullptr;
    return FindRow(LevelUpgradeSettings, car ? car->LevelID : currentLevelID);
}

int LevelUpgradeSettingsSO::GetRemainingWrenches(int upgradeLevel, const LevelUpgradeData* limits) {
    if (!limits || limits->RequiredUpgradeForWrench <= 0 || limits->MaxUpgradeAmount <= 0) return 0;
    const int level = std::clamp(upgradeLevel, 0, limits->MaxUpgradeAmount);
    return limits->MaxUpgradeAmount / limits->RequiredUpgradeForWrench -
           level / limits->RequiredUpgradeForWrench;
}

double LevelUpgradeSettingsSO::GetRemainingWrenchAmountFromUpgrades() const {
    const LevelData* car = currentLevel->GetCurrentLevelData();
    const LevelUpgradeData* limits = car ? GetLevelUpgradeSettings(car->LevelID) : nullptr;
    return GetRemainingWrenches(staminaUpgradeLevel->Value(), limits) +
           GetRemainingWrenches(topSpeedUpgradeLevel->Value(), limits) +
           GetRemainingWrenches(accelerationUpgradeLevel->Value(), limits);
}

}  // namespace Scriptables
