/*
 * Holds the prices of tuning steps by level and tells whether the player can afford one. LoadExcel
 * fills separate tables for the usual levels, the dungeons and the weekend events, and
 * GetTuningCosts picks the one for the world being played. The queries look up the level in that
 * table, so the same level ID can have other prices in another world.
 */
#include "garage/tuning/TuningCostHolderSO.h"

#include <algorithm>
#include <utility>

#include "core/data/tables/GameData.h"
#include "core/data/tables/TableCheck.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/data/tables/rows/Tunings.h"
#include "core/hub/events/Currencies.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/ICurrentEventProvider.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/vocabulary/Levels.h"
#include "platform/data/Registry.h"

namespace Hub = Managers::EventManager;

namespace Scriptables {

REGISTER(TuningCostHolderSO)

void TuningCostHolderSO::LoadExcel() {
    const auto add = [](Table& table, const TuningCostData& row) {
        table[row.LevelID].push_back({row.TuningID, row.Cost});
    };
    // Rows are appended below, so without clearing, a second load would double them.
    TuningCosts.Clear();
    DungeonTuningCosts.Clear();
    EventTuningCosts.Clear();
    for (const TuningCostData& row : excelData->Rows(Tables::TuningCostData)) add(TuningCosts, row);
    for (const TuningCostData& row : excelData->Rows(Tables::DungeonTuningCostData))
        add(DungeonTuningCosts, row);
    // This table has one more key: first the event type, then the level.
    for (const TuningCostData& row : excelData->Rows(Tables::EventTuningCostData))
        add(EventTuningCosts[row.EventTypes], row);
}

void TuningCostHolderSO::Check(const TableCheck& check) const {
    const std::vector<TuningData>& steps = excelData->Rows(Tables::TuningData);
    const auto haveSteps = [&](const std::vector<TuningCostData>& costs,
                               const std::vector<LevelData>& levels) {
        for (const TuningCostData& cost : costs) {
            const auto level = std::ranges::find_if(levels, [&](const LevelData& each) {
                // The same level ID may occur in several events, so the event type has to match as
                // well.
                return each.LevelID == cost.LevelID && each.EventTypes == cost.EventTypes;
            });
            const bool hasStep =
                level != levels.end() && std::ranges::any_of(steps, [&](const TuningData& step) {
                    return step.CarType == level->CarType && step.TuningID == cost.TuningID;
                });
            check.That(hasStep, &cost, "TuningID", "TuningData has no such step for the car of the level");
        }
    };
    haveSteps(excelData->Rows(Tables::TuningCostData), excelData->Rows(Tables::LevelData));
    haveSteps(excelData->Rows(Tables::EventTuningCostData), excelData->Rows(Tables::WeekendEventLevelData));
    haveSteps(excelData->Rows(Tables::DungeonTuningCostData), excelData->Rows(Tables::DungeonLevelData));
}

const TuningCostHolderSO::Table& TuningCostHolderSO::GetTuningCosts() const {
    const GameWorld world = currentLevel->GetWorld();
    if (world == GameWorld::Dungeon) return DungeonTuningCosts;
    // A weekend event without prices of its own uses the usual table. The dungeon table has no
    // such fallback.
    const Table* event =
        world == GameWorld::Weekend ? EventTuningCosts.Find(currentEvent->GetCurrentEventType()) : nullptr;
    return event ? *event : TuningCosts;
}

double TuningCostHolderSO::GetCost(int levelID, int tuningID) const {
    const std::vector<TuningCost>& costs = GetTuningCosts().Get(levelID);
    const auto cost = std::ranges::find(costs, tuningID, &TuningCost::TuningID);
    // A step without a row costs 0, which TuningSection shows as "Free".
    return cost == costs.end() ? 0 : cost->Cost;
}

bool TuningCostHolderSO::IsAvailable(const TuningCost& cost) const {
    // A price equal to the balance can be paid.
    return cost.Cost <= Hub::GetWrenchCount() && !carModification->IsTuningCompleted(cost.TuningID);
}

bool TuningCostHolderSO::IsAnyTuningAvailable(int levelID) const {
    return std::ranges::any_of(GetTuningCosts().Get(levelID),
                               [this](const TuningCost& cost) { return IsAvailable(cost); });
}

bool TuningCostHolderSO::IsFirstTuningAvailable(int levelID) const {
    const std::vector<TuningCost>& costs = GetTuningCosts().Get(levelID);
    // Looks at the first row of the level, not at the first open step. With two open steps at 5
    // and 2 and a balance of 3 this is false, while IsAnyTuningAvailable is true. Once the first
    // step is completed, the answer is false whatever the balance.
    return !costs.empty() && IsAvailable(costs.front());
}

}  // namespace Scriptables
