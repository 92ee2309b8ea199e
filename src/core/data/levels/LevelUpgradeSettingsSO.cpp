/*
 * Tells how far the car of a level can be upgraded and how many wrenches its upgrades will still
 * pay. LoadExcel copies three tables into short lists, GetLevelUpgradeSettings picks the list and
 * the level for the current world, and GetRemainingWrenchAmountFromUpgrades applies the limits
 * found to the three upgrade levels. Check works on the raw tables and compares the wrenches that
 * a car earns with what its tuning costs, as the two must match.
 */
#include "core/data/levels/LevelUpgradeSettingsSO.h"
#include "core/data/events/WeekendEvent.h"

#include <fmt/format.h>

#include <algorithm>

#include "core/data/levels/LevelLists.h"
#include "core/data/tables/GameData.h"
#include "core/data/tables/TableCheck.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/data/tables/rows/Tunings.h"
#include "core/data/tables/rows/Upgrades.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/IDungeonDataProvider.h"
#include "core/vocabulary/Levels.h"
#include "platform/data/Registry.h"

namespace Scriptables {

REGISTER(LevelUpgradeSettingsSO)

namespace {

/// Else wrenches would be lost, or the car could never be finished.
void CheckTuningCosts(const TableCheck& check, const std::vector<UpgradeData>& levels,
                      const std::vector<TuningCostData>& tuning, EventTypes event = EventTypes::None) {
    for (const UpgradeData& level : levels) {
        double cost = 0;
        for (const TuningCostData& step : tuning) {
            // Tables without events go by the default None, so only their rows with that event
            // count.
            if (step.LevelID == level.LevelID && step.EventTypes == event) cost += step.Cost;
        }
        // Stamina, top speed and acceleration each pay, hence the 3. Only whole steps count: 50
        // levels at 10 per wrench pay 5 each, 15 in all, and 55 levels pay no more. The least of 1
        // prevents a division by zero, as Check reports a bad row but still comes here with it.
        const int wrenches = 3 * (level.MaxUpgradeAmount / std::max(level.RequiredUpgradeForWrench, 1));
        // Asks for equality, so tuning that is too cheap is reported as well as tuning that is too
        // dear.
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
            // Filled by position, so the order must be that of the fields in LevelUpgradeData. All
            // three are ints, and a swap would compile unnoticed.
            copies.push_back({row.LevelID, row.RequiredUpgradeForWrench, row.MaxUpgradeAmount});
        }
        return copies;
    };
    LevelUpgradeSettings = copy(excelData->Rows(Tables::LevelUpgradeData));
    EventLevelUpgradeSettings = copy(excelData->Rows(Tables::EventLevelUpgradeData));
    DungeonLevelUpgradeSettings = copy(excelData->Rows(Tables::DungeonLevelUpgradeData));
}

void LevelUpgradeSettingsSO::Check(const TableCheck& check) const {
    // The events share one upgrade table, so it has to cover the longest of them: with events of 8
    // and 12 levels it needs 12.
    int eventLevels = 0;
    for (const WeekendEvent* weekend : WeekendEvent::All())
        eventLevels = std::max(
            eventLevels, static_cast<int>(std::ranges::count(excelData->Rows(Tables::WeekendEventLevelData),
                                                             weekend->event, &LevelData::EventTypes)));
    check.Covers(excelData->Rows(Tables::LevelUpgradeData),
                 static_cast<int>(excelData->Rows(Tables::LevelData).size()));
    check.Covers(excelData->Rows(Tables::EventLevelUpgradeData), eventLevels);
    check.Covers(excelData->Rows(Tables::DungeonLevelUpgradeData),
                 static_cast<int>(excelData->Rows(Tables::DungeonLevelData).size()));

    for (const auto* table :
         {&excelData->Rows(Tables::LevelUpgradeData), &excelData->Rows(Tables::EventLevelUpgradeData),
          &excelData->Rows(Tables::DungeonLevelUpgradeData)}) {
        for (const UpgradeData& row : *table) {
            check.That(row.RequiredUpgradeForWrench > 0, &row, "RequiredUpgradeForWrench", "must be above 0");
            check.That(row.MaxUpgradeAmount > 0, &row, "MaxUpgradeAmount", "must be above 0");
            // Wrenches come from whole steps, so at most 8 levels with 10 per wrench would pay 0.
            check.That(row.MaxUpgradeAmount >= row.RequiredUpgradeForWrench, &row, "MaxUpgradeAmount",
                       "the car can never earn a wrench");
        }
    }
    CheckTuningCosts(check, excelData->Rows(Tables::LevelUpgradeData),
                     excelData->Rows(Tables::TuningCostData));
    CheckTuningCosts(check, excelData->Rows(Tables::DungeonLevelUpgradeData),
                     excelData->Rows(Tables::DungeonTuningCostData));
    check.CoverWeekendEvents(excelData->Rows(Tables::EventTuningCostData));
    // The same upgrade rows are held against the tuning costs of each event in turn, so every
    // event must cost what the shared rows pay.
    for (const WeekendEvent* weekend : WeekendEvent::All())
        CheckTuningCosts(check, excelData->Rows(Tables::EventLevelUpgradeData),
                         excelData->Rows(Tables::EventTuningCostData), weekend->event);
}

// The dungeon replaces the given level with its own, and the customer garage does so when it has
// level data. The result points into a list of this class and is good until the next LoadExcel.
const LevelUpgradeData* LevelUpgradeSettingsSO::GetLevelUpgradeSettings(int currentLevelID) const {
    switch (currentLevel->GetWorld()) {
        case GameWorld::Dungeon:
            return FindRow(DungeonLevelUpgradeSettings, dungeonData->GetCurrentDungeonLevelID());
        case GameWorld::Weekend:
            // The event itself plays no part, as the events share these limits.
            return FindRow(EventLevelUpgradeSettings, currentLevelID);
        case GameWorld::CustomersGarage:
            // The garage has no list of its own. It takes the LevelID of its current car and goes
            // on to the main list, or keeps the given level when there is no level data.
            if (const LevelData* car = currentLevel->GetCurrentLevelData()) currentLevelID = car->LevelID;
            break;
        default:
            break;
    }
    return FindRow(LevelUpgradeSettings, currentLevelID);
}

int LevelUpgradeSettingsSO::GetRemainingWrenches(int upgradeLevel, const LevelUpgradeData* limits) {
    // Missing limits count as nothing left to earn, and a step of zero never reaches the division
    // below.
    if (!limits || limits->RequiredUpgradeForWrench <= 0 || limits->MaxUpgradeAmount <= 0) return 0;
    // A level beyond the limits would otherwise give a negative rest, or more wrenches than the
    // car has.
    const int level = std::clamp(upgradeLevel, 0, limits->MaxUpgradeAmount);
    // Takes the wrenches already paid from the total, each rounded down on its own. With 25
    // levels, 10 per wrench and level 19 this is 2 - 1 = 1, the wrench due at level 20. Dividing
    // the 6 levels left by 10 would lose it.
    return limits->MaxUpgradeAmount / limits->RequiredUpgradeForWrench -
           level / limits->RequiredUpgradeForWrench;
}

double LevelUpgradeSettingsSO::GetRemainingWrenchAmountFromUpgrades() const {
    const LevelData* car = currentLevel->GetCurrentLevelData();
    // Without a car the limits stay null, so each of the three terms below is 0.
    const LevelUpgradeData* limits = car ? GetLevelUpgradeSettings(car->LevelID) : nullptr;
    return GetRemainingWrenches(staminaUpgradeLevel->Value(), limits) +
           GetRemainingWrenches(topSpeedUpgradeLevel->Value(), limits) +
           GetRemainingWrenches(accelerationUpgradeLevel->Value(), limits);
}

}  // namespace Scriptables
