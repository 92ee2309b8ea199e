/*
 * Keeps the main, weekend event and dungeon lists of levels with their cars, and finds rows in
 * them. LoadExcel copies the tables, adds rows where a list or an event has none, and sorts the
 * event rows. GetCurrentList chooses between the main list and the running event's rows, and the
 * lookups of the last car and of a garage's first level follow that choice. The pointers and spans
 * handed out lead into the vectors here, so a new LoadExcel leaves them dangling.
 */
#include "core/data/levels/LevelDatabaseSO.h"

#include <fmt/format.h>

#include "core/data/ActiveEventInstance.h"
#include "core/data/events/WeekendEvent.h"
#include "core/data/levels/LevelLists.h"
#include "core/data/looks/PlayerCarKeysHolder.h"
#include "core/data/tables/GameData.h"
#include "core/data/tables/TableCheck.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/data/tables/rows/Races.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/Races.h"
#include "core/interfaces/ICurrentEventProvider.h"
#include "core/vocabulary/Races.h"
#include "platform/assets/Assets.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"

namespace Hub = Managers::EventManager;

namespace Scriptables {

REGISTER(LevelDatabaseSO)

void LevelDatabaseSO::LoadExcel() {
    LevelDataB = excelData->Rows(Tables::LevelData);
    // Rows of the main list belong to no event, whatever their table says.
    for (LevelData& level : LevelDataB) level.EventTypes = EventTypes::None;
    WeekendEventLevelData = excelData->Rows(Tables::WeekendEventLevelData);
    DungeonLevelData = excelData->Rows(Tables::DungeonLevelData);
    // One car, so that there is one in every world.
    if (LevelDataB.empty()) LevelDataB.push_back({.LevelID = 1});
    // DC_001 is the car that DungeonCar looks for under number 1.
    if (DungeonLevelData.empty()) DungeonLevelData.push_back({.LevelID = 1, .CarType = CarType::DC_001});
    // An event without rows gets a single level 1, so that RowsOfEvent finds something for it.
    for (const WeekendEvent* weekend : WeekendEvent::All())
        if (!std::ranges::count(WeekendEventLevelData, weekend->event, &LevelData::EventTypes))
            WeekendEventLevelData.push_back(
                {.LevelID = 1, .CarType = CarType::EC_J001, .EventTypes = weekend->event});
    // Has to follow the additions above, which go to the end: RowsOfEvent searches by halving and
    // misses rows in an unsorted list.
    SortByEvent(WeekendEventLevelData);
}

// Reads the tables and not the lists, so the rows that LoadExcel adds are not checked.
void LevelDatabaseSO::Check(const TableCheck& check) const {
    const auto garagesAreFull = [&](const std::vector<LevelData>& table, int levels, int size) {
        // With a size of 8, 16 levels fill two garages, while 20 would leave 4 in the third.
        check.That(levels % size == 0, &table, "LevelID",
                   fmt::format("a garage has {} levels, the last has fewer", size));
    };
    garagesAreFull(excelData->Rows(Tables::LevelData), check.CountLevels(excelData->Rows(Tables::LevelData)),
                   levelsPerGarage);
    check.BelongToWeekendEvents(excelData->Rows(Tables::WeekendEventLevelData));
    for (const WeekendEvent* weekend : WeekendEvent::All()) {
        // Each event is counted by itself, as its level ids and garages are its own.
        const int levels = check.CountLevels(excelData->Rows(Tables::WeekendEventLevelData), weekend->event);
        garagesAreFull(excelData->Rows(Tables::WeekendEventLevelData), levels, levelsPerEventGarage);
    }
    check.CountLevels(excelData->Rows(Tables::DungeonLevelData));
    for (const auto* table :
         {&excelData->Rows(Tables::LevelData), &excelData->Rows(Tables::WeekendEventLevelData),
          &excelData->Rows(Tables::DungeonLevelData)}) {
        for (const LevelData& level : *table) {
            const std::string model = Generated::PlayerCarKeysHolder::GetPlayerCarKeys(level.CarType).File();
            check.That(Assets::Exists(model), &level, "CarType", "there is no model " + model);
        }
    }
}

std::span<const LevelData> LevelDatabaseSO::GetCurrentList() const {
    // While a weekend event is loaded the main list is out of play: without a current event the
    // answer is an empty list.
    if (!Hub::WeekendEventLoaded) return LevelDataB;
    const ActiveEventInstance* event = currentEvent->GetCurrentEventInstance();
    return event ? RowsOfEvent(WeekendEventLevelData, event->EventType) : std::span<const LevelData>();
}

const LevelData* LevelDatabaseSO::GetLevelDataByIDFromMainFunnel(int levelID) const {
    return FindRow(LevelDataB, levelID);
}

const LevelData* LevelDatabaseSO::GetLevelDataByID(CollectionBook::CollectionEntryPoint entry,
                                                   int levelID) const {
    using CollectionBook::CollectionEntryPoint;
    if (entry == CollectionEntryPoint::MainFunnel) return GetLevelDataByIDFromMainFunnel(levelID);
    if (entry == CollectionEntryPoint::Dungeon) {
        // In the dungeon the number means a car, not a level id, and a rival race that is set puts
        // its own car number in place of the one passed in.
        const RaceRivalData* race = Hub::CollectionBookCurrentRivalRaceData;
        return DungeonCar(race ? race->PlayerCarID : levelID);
    }
    const WeekendEvent* weekend = WeekendEvent::Find(&WeekendEvent::collectionEntry, entry);
    // An entry point that belongs to no weekend event finds nothing.
    return weekend ? FindRow(RowsOfEvent(WeekendEventLevelData, weekend->event), levelID) : nullptr;
}

const LevelData* LevelDatabaseSO::DungeonCar(int number) const {
    constexpr CarType cars[] = {CarType::DC_001, CarType::DC_002, CarType::DC_003};
    // Only 1 to 3 name a car; the check comes before the array is read, where number 1 is at index
    // 0.
    if (number < 1 || number > static_cast<int>(std::size(cars))) return nullptr;
    return FindCar(DungeonLevelData, cars[number - 1]);
}

LevelList LevelDatabaseSO::GetLevelDataListByEventType(EventTypes event) const {
    LevelList list;
    for (const LevelData& level : RowsOfEvent(WeekendEventLevelData, event)) list.push_back(&level);
    return list;
}

LevelList LevelDatabaseSO::GetCurrentEventDataList() const {
    const ActiveEventInstance* event = currentEvent->GetCurrentEventInstance();
    return event ? GetLevelDataListByEventType(event->EventType) : LevelList();
}

const LevelData* LevelDatabaseSO::GetMainFunnelLastCar() const {
    const std::span levels = GetCurrentList();
    if (levels.empty()) {
        Log::Warning("[LevelDatabaseSO] Level list is empty.");
        return nullptr;
    }
    // Goes by the highest id and not by the last row, so the order of the rows does not matter.
    return &*std::ranges::max_element(levels, {}, &LevelData::LevelID);
}

const LevelData* LevelDatabaseSO::GetGarageFirstLevelData(int garage) const {
    // Garages count from 1 here and from 0 in FirstLevelOf: garage 2 becomes 1, whose first level
    // is 9.
    return garage < 1 ? nullptr : FindRow(GetCurrentList(), FirstLevelOf(garage - 1));
}

}  // namespace Scriptables
