/*
 * Builds the customers from their table and checks that no garage lacks one. LoadExcel joins the
 * texts of a row with the portrait that has the same DivisionID. Check looks into the map that
 * LoadExcel fills, so it has to come second.
 */
#include "core/data/levels/CustomerDataSO.h"

#include "core/data/levels/LevelLists.h"
#include "core/data/tables/GameData.h"
#include "core/data/tables/TableCheck.h"
#include "core/data/tables/rows/Garages.h"
#include "core/data/tables/rows/LevelData.h"
#include "platform/data/Registry.h"

namespace Scriptables {

REGISTER(CustomerDataSO)

void CustomerDataSO::LoadExcel() {
    // Without this, loading again would keep the old customers, because a row whose id is already
    // there is skipped.
    CustomerData.Clear();
    // The leading :: picks the row's type; plain CustomerData is the member of this class.
    for (const ::CustomerData& row : excelData->Rows(Tables::CustomerData)) {
        if (CustomerData.Contains(row.DivisionID)) continue;  // the first one counts
        CustomerData[row.DivisionID] = {.CustomerName = row.CustomerName,
                                        .CustomerTitle = row.CustomerTitle,
                                        .CustomerSprite = CustomerSprites.Get(row.DivisionID),
                                        .StartOrderMessage1 = row.StartOrderMessage1,
                                        .StartOrderMessage2 = row.StartOrderMessage2,
                                        .DeliverOrderMessage1 = row.DeliverOrderMessage1,
                                        .DeliverOrderMessage2 = row.DeliverOrderMessage2,
                                        .CarStartScreenMessage = row.CarStartScreenMessage};
    }
}

void CustomerDataSO::Check(const TableCheck& check) const {
    // The number of garages follows from the number of levels, and a remainder is dropped: if a
    // garage had 5 levels, 23 rows would make 4 garages, and a fifth would need no customer yet.
    const int garages = static_cast<int>(excelData->Rows(Tables::LevelData).size()) / levelsPerGarage;
    for (int garage = 1; garage <= garages; garage++) {
        check.That(CustomerData.Contains(garage), &excelData->Rows(Tables::CustomerData), "DivisionID",
                   "there is no customer for garage " + std::to_string(garage));
    }
}

}  // namespace Scriptables
