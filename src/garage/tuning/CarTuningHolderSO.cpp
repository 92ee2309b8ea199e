/*
 * Builds the tuning of the cars from three tables, checks their rows and answers questions by car
 * type and variant. LoadExcel sorts the rows by car and then by variant and turns them into steps
 * that keep the order of the table. The queries reach the car through GetCarTuning, mostly by way
 * of Ask, which gives an empty answer where the car has no entry. The pointers handed out lead
 * into the lists owned here, so a change made through them is seen by later queries.
 */
#include "garage/tuning/CarTuningHolderSO.h"

#include <algorithm>

#include "core/data/tables/GameData.h"
#include "core/data/tables/TableCheck.h"
#include "core/data/tables/rows/Tunings.h"
#include "garage/CustomizationLogger.h"
#include "platform/data/Registry.h"

namespace Scriptables {

REGISTER(CarTuningHolderSO)

namespace {

TuningItem ToStep(const TuningData& row) {
    TuningItem item{.ID = row.TuningID,
                    .Header = row.Header,
                    .Type = row.TuningType,
                    .SingleModify = row.SingleModify == "T",
                    .UnlockTab = row.UnlockTab == "T"};
    // Slots that hold 0 or less are skipped: 12, 0 and 15 give the list 12, 15.
    for (int id : {row.ItemIDToUnlock1, row.ItemIDToUnlock2, row.ItemIDToUnlock3})
        if (id > 0) item.ItemIDsToUnlock.push_back(id);
    // Without a connection the default of -1 stays, which GetConnectedTuningItem takes as none.
    if (row.ConnectedTuningID > 0) item.ConnectedQuestID = row.ConnectedTuningID;
    return item;
}

}  // namespace

void CarTuningHolderSO::LoadExcel() {
    const auto fill = [this](const std::vector<TuningData>& rows,
                             std::vector<TuningItems> CarTuningSO::*table) {
        for (const TuningData& row : rows) {
            // A car seen for the first time gets an empty entry here, which the next line fills. A
            // car that occurs in just one of the tables has an entry, too, with its other two
            // lists empty.
            std::unique_ptr<CarTuningSO>& tuning = Tunings[row.CarType];
            // CarTuningSO keeps a reference to gameSettings, so it must not be used after this
            // holder is gone.
            if (!tuning) tuning = std::make_unique<CarTuningSO>(gameSettings);
            std::vector<TuningItems>& variants = (*tuning).*table;
            auto items = std::ranges::find(variants, row.CarVariantType, &TuningItems::CarVariantType);
            // Inserting may move the elements, so items has to take the iterator that insert
            // returns.
            if (items == variants.end()) items = variants.insert(items, {row.CarVariantType, {}});
            items->TuningItemList.push_back(ToStep(row));
        }
    };
    fill(excelData->Rows(Tables::TuningData), &CarTuningSO::Tunings);
    fill(excelData->Rows(Tables::Tunings_ChestTierA), &CarTuningSO::Tunings_ChestTierA);
    fill(excelData->Rows(Tables::Tunings_ChestTierB), &CarTuningSO::Tunings_ChestTierB);
}

void CarTuningHolderSO::Check(const TableCheck& check) const {
    for (const auto* table :
         {&excelData->Rows(Tables::TuningData), &excelData->Rows(Tables::Tunings_ChestTierA),
          &excelData->Rows(Tables::Tunings_ChestTierB)}) {
        for (const TuningData& row : *table) {
            const auto has = [&row](const TuningData* first, const TuningData* last, int id) {
                return std::any_of(first, last, [&](const TuningData& other) {
                    return other.CarType == row.CarType && other.CarVariantType == row.CarVariantType &&
                           other.TuningID == id;
                });
            };
            const TuningData* const first = table->data();
            // Looks only at the rows above this one, so a repeated ID is reported at its second
            // row and not at its first.
            check.That(!has(first, &row, row.TuningID), &row, "TuningID", "the car has such a step already");
            // The connected step may stand further down, so the whole table is searched, though
            // still within the same car and variant, as GetConnectedTuningItem does.
            check.That(row.ConnectedTuningID <= 0 || has(first, first + table->size(), row.ConnectedTuningID),
                       &row, "ConnectedTuningID", "the car has no such step");
            check.That(row.TuningType != CustomizationType::None, &row, "TuningType", "is missing");
            // Asking ToStep keeps the check and the loading in agreement about which slots count.
            check.That(row.SingleModify == "T" || !ToStep(row).ItemIDsToUnlock.empty(), &row,
                       "ItemIDToUnlock1", "the step puts nothing on the car");
        }
    }
}

CarTuningSO* CarTuningHolderSO::GetCarTuning(CarType car) const {
    const std::unique_ptr<CarTuningSO>* tuning = Tunings.Find(car);
    if (!tuning) CustomizationLogger::LogWarning("No tuning found for CarType: {}", NameOf(car));
    return tuning ? tuning->get() : nullptr;
}

TuningItems* CarTuningHolderSO::GetCarTuningItems(CarType car, CarVariantType variant) const {
    return Ask(car, &CarTuningSO::GetTuningItems, variant);
}
TuningItem* CarTuningHolderSO::GetFirstAvailableTuningItem(CarType car, CarVariantType variant) const {
    return Ask(car, &CarTuningSO::GetFirstAvailableTuningItem, variant);
}
std::vector<TuningItem*> CarTuningHolderSO::GetCompletedTuningItems(CarType car,
                                                                    CarVariantType variant) const {
    return Ask(car, &CarTuningSO::GetCompletedTuningItems, variant);
}
bool CarTuningHolderSO::IsTuningCompleted(CarType car, CarVariantType variant, int tuningID) const {
    return std::ranges::count(GetCompletedTuningItems(car, variant), tuningID, &TuningItem::ID) > 0;
}
bool CarTuningHolderSO::IsAnyTuningCompleted(CarType car, CarVariantType variant) const {
    return GetCompletedTuningCount(car, variant) > 0;
}
bool CarTuningHolderSO::IsTuningCompleted(CarType car, CarVariantType variant, CustomizationType type) const {
    return Ask(car, &CarTuningSO::IsTuningCompleted, variant, type);
}
bool CarTuningHolderSO::IsAllTuningCompleted(CarType car, CarVariantType variant) const {
    // A car without an entry gives false, while a known car whose variant has no steps gives true,
    // since nothing is left to do there.
    return Ask(car, &CarTuningSO::IsAllTuningCompleted, variant);
}
int CarTuningHolderSO::GetCompletedTuningCount(CarType car, CarVariantType variant) const {
    return Ask(car, &CarTuningSO::CompletedTuningCount, variant);
}
std::pair<int, int> CarTuningHolderSO::GetTuningCounts(CarType car, CarVariantType variant) const {
    return Ask(car, &CarTuningSO::GetTuningCounts, variant);
}
double CarTuningHolderSO::GetAvailableTuningItemsTotalCost(CarType car, CarVariantType variant) const {
    return Ask(car, &CarTuningSO::GetAvailableTuningItemsTotalCost, variant);
}
void CarTuningHolderSO::SaveCurrentLevelData(CarType car, CarVariantType variant,
                                             const std::string& saveKey) {
    // The arguments follow the order of the CarTuningSO method, where the key comes before the
    // variant.
    Ask(car, &CarTuningSO::SaveCurrentLevelData, saveKey, variant);
}
void CarTuningHolderSO::LoadCurrentLevelData(CarType car, CarVariantType variant,
                                             const std::string& saveKey) {
    Ask(car, &CarTuningSO::LoadCurrentLevelData, saveKey, variant);
}

}  // namespace Scriptables
