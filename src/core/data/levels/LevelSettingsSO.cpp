/*
 * Loads the tables of car settings, forces their numbers into ranges that can be driven, and picks
 * the row for the current game mode. LoadExcel fills the lists with clamped copies, while Check
 * reads the raw tables against the same ranges, so a bad number is still reported although the
 * game runs on a corrected one. GetCurrentLevelSettings returns pointers into the lists, so a new
 * load makes earlier results invalid. In the customer garage the row depends on a number that
 * RollCustomerGarageLevelSettingsID has stored before.
 */
#include "core/data/levels/LevelSettingsSO.h"
#include "core/data/events/WeekendEvent.h"

#include <algorithm>
#include <type_traits>

#include "core/data/levels/LevelLists.h"
#include "core/data/tables/GameData.h"
#include "core/data/tables/TableCheck.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/data/tables/rows/LevelSettings.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/IDungeonDataProvider.h"
#include "core/vocabulary/Levels.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/random/Random.h"

namespace Scriptables {

REGISTER(LevelSettingsSO)

namespace {

// A finite ceiling for base costs that still fits a float.
constexpr double mostCost = 1e30;

/// Shows `visit` each number that must not be just any, with the least and the most that it can be.
template <class Row, class Visit>
void VisitNumbers(Row& row, const Visit& visit) {
    // Drivable passes rows that it changes and Check passes const ones that it only reads, so one
    // line here both clamps a field and checks it.
    visit("TrafficDensity", row.TrafficDensity, 0, 100);
    // The most here, 120, lies below the least CarTopSpeed, 125, so a clamped row keeps its top
    // speed above its idle speed without a further step.
    visit("IdleSpeed", row.IdleSpeed, 10, 120);
    visit("StaminaBaseCost", row.StaminaBaseCost, 0.01, mostCost);
    visit("StaminaCostMultiplier", row.StaminaCostMultiplier, 0.01, 100);
    visit("StaminaBase", row.StaminaBase, 1, 1000);
    visit("TopSpeedBaseCost", row.TopSpeedBaseCost, 0.01, mostCost);
    visit("TopSpeedCostMultiplier", row.TopSpeedCostMultiplier, 0.01, 100);
    visit("TopSpeedBase", row.TopSpeedBase, 125,
          1000);  // slower cars have too little room to drift through traffic
    visit("AccelerationBaseCost", row.AccelerationBaseCost, 0.01, mostCost);
    visit("AccelerationCostMultiplier", row.AccelerationCostMultiplier, 0.01, 100);
    visit("AccelerationBase", row.AccelerationBase, 1, 1000);
    visit("FuelCapacity", row.FuelCapacity, 1, 1e6);
    visit("CarTopSpeed", row.CarTopSpeed, 125, 1000);
    visit("CarGearCount", row.CarGearCount, 1, 20);
    visit("GrowthRatio", row.GrowthRatio, 0.1, 10);
}

/// Each car can be driven, whatever the table holds; the check tells what is wrong with it.
std::vector<LevelSettings> Drivable(std::vector<LevelSettings> rows) {
    // An empty table still yields one default row, which then goes through the same clamping as
    // the others.
    if (rows.empty()) rows.emplace_back();
    for (LevelSettings& row : rows) {
        // This number does not come from the table: each row takes the default of the struct.
        row.StaminaReloadDeceleration = LevelSettings().StaminaReloadDeceleration;
        VisitNumbers(row, [](const char*, auto& number, double least, double most) {
            // Clamps as double and casts back to the field's own type, as the fields differ in
            // type. A TrafficDensity of 150 becomes 100, and a CarGearCount of 0 becomes 1.
            number = static_cast<std::remove_reference_t<decltype(number)>>(
                std::clamp<double>(number, least, most));
        });
    }
    return rows;
}

}  // namespace

void LevelSettingsSO::LoadExcel() {
    // Drivable takes its rows by value, so the raw tables keep their wrong numbers for Check to
    // find.
    LevelSettings_ECO_B = Drivable(excelData->Rows(Tables::LevelSettings_ECO_B));
    LevelSettings_ID_D = Drivable(excelData->Rows(Tables::LevelSettings_ID_D));
    WeekendEventLevelSettings = Drivable(excelData->Rows(Tables::WeekendEventLevelSettings));
    // Brings the rows of each event together before RowsOfEvent is asked for those of one event.
    SortByEvent(WeekendEventLevelSettings);
    CustomerGarageLevelSettings = Drivable(excelData->Rows(Tables::CustomerGarageLevelSettings));
    DungeonLevelSettings = Drivable(excelData->Rows(Tables::DungeonLevelSettings));
}

// Works on the raw tables and not on the lists of this class, where clamping has already hidden
// what is wrong.
void LevelSettingsSO::Check(const TableCheck& check) const {
    const auto& main = excelData->Rows(Tables::LevelSettings_ECO_B);
    const auto& events = excelData->Rows(Tables::WeekendEventLevelSettings);
    check.Reaches(&main, check.CountLevels(main),
                  static_cast<int>(excelData->Rows(Tables::LevelData).size()));
    check.BelongToWeekendEvents(events);
    for (const WeekendEvent* weekend : WeekendEvent::All()) {
        const EventTypes event = weekend->event;
        // All events share one level table, so the levels of this event have to be counted out of
        // it.
        const auto levels =
            std::ranges::count(excelData->Rows(Tables::WeekendEventLevelData), event, &LevelData::EventTypes);
        check.Reaches(&events, check.CountLevels(events, event), static_cast<int>(levels), event);
    }
    // The count is dropped, since the garage draws its rows at random and has no number of levels
    // to compare with.
    check.CountLevels(excelData->Rows(Tables::CustomerGarageLevelSettings));
    check.Covers(excelData->Rows(Tables::DungeonLevelSettings),
                 static_cast<int>(excelData->Rows(Tables::DungeonLevelData).size()));

    for (const auto* table :
         {&excelData->Rows(Tables::LevelSettings_ECO_B), &excelData->Rows(Tables::WeekendEventLevelSettings),
          &excelData->Rows(Tables::CustomerGarageLevelSettings),
          &excelData->Rows(Tables::DungeonLevelSettings)}) {
        for (const LevelSettings& row : *table) {
            VisitNumbers(row, [&](const char* field, double number, double least, double most) {
                check.Within(number, least, most, &row, field);
            });
            check.That(row.CarTopSpeed > row.IdleSpeed, &row, "CarTopSpeed", "must be above the idle speed");
        }
    }
}

// The arguments matter only in some modes. A weekend uses both, the main list uses only the level,
// and the dungeon and the customer garage ignore both for a number of their own. The caller must
// be ready for null, for example when an event has no rows.
const LevelSettings* LevelSettingsSO::GetCurrentLevelSettings(int currentLevelID, EventTypes event) const {
    switch (currentLevel->GetWorld()) {
        case GameWorld::Dungeon:
            return FindRow(DungeonLevelSettings, dungeonData->GetCurrentDungeonLevelID());
        case GameWorld::Weekend: {
            const auto* row = RepeatedRow(RowsOfEvent(WeekendEventLevelSettings, event), currentLevelID);
            if (!row)
                Log::Error("[LevelSettingsSO] No level settings found for event type: {}", NameOf(event));
            return row;
        }
        case GameWorld::CustomersGarage: {
            if (CustomerGarageLevelSettings.empty()) return nullptr;
            // The table may have had more rows when his car was drawn.
            const auto drawn = static_cast<size_t>(customerGarageLevelSettingsID->Value());
            // The remainder keeps an old draw inside a shorter list: a stored 7 with 5 rows gives
            // row 2. The test for an empty list above must stay, or this would divide by zero.
            return &CustomerGarageLevelSettings[drawn % CustomerGarageLevelSettings.size()];
        }
        default:
            return RepeatedRow(LevelSettings_ECO_B, currentLevelID);
    }
}

void LevelSettingsSO::RollCustomerGarageLevelSettingsID() {
    const int count = static_cast<int>(CustomerGarageLevelSettings.size());
    // Stores the number and not the row, so lookups agree until the next draw. It counts the
    // loaded list, so LoadExcel has to come first.
    customerGarageLevelSettingsID->SetValue(random->Range(0, count));
}

}  // namespace Scriptables
