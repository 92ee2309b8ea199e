/*
 * Turns a table into the list of purchases that a balance test makes, and gives them out step by
 * step.
 */
#include "core/data/levels/TestUpgradeSO.h"

#include "core/data/tables/GameData.h"
#include "core/data/tables/TableCheck.h"
#include "core/data/tables/rows/Upgrades.h"
#include "platform/data/Registry.h"

namespace Scriptables {

REGISTER(TestUpgradeSO)

void TestUpgradeSO::LoadExcel() {
    UpgradeDatas.clear();
    for (const TestUpgradeDataRaw& row : excelData->Rows(Tables::TestUpgradeData)) {
        // Only the exact text "YES" switches it on.
        UpgradeDatas.push_back({row.UpgradeType, row.Debug == "YES"});
    }
}

void TestUpgradeSO::Check(const TableCheck& check) const {
    using enum TestUpgradeTypes;
    check.That(!UpgradeDatas.empty(), &excelData->Rows(Tables::TestUpgradeData), "", "there are no rows");
    for (const TestUpgradeDataRaw& row : excelData->Rows(Tables::TestUpgradeData)) {
        check.That(row.UpgradeType != None && row.UpgradeType != Tuning, &row, "UpgradeType",
                   "the test can't buy this");
    }
}

TestUpgradeTypes TestUpgradeSO::GetNextUpgrade(int id, bool& isLast) const {
    // With 3 steps, 2 is the last; anything beyond it, or any step from 0 of an empty list, counts
    // as last too.
    isLast = id >= Count() - 1;
    return GetNextUpgrade(id);
}

TestUpgradeSO::TestUpgradeData TestUpgradeSO::Get(int id) const {
    // IsFinished tests only the upper end, so a negative step needs its own test before the list
    // is indexed.
    return id < 0 || IsFinished(id) ? TestUpgradeData() : UpgradeDatas[id];
}

}  // namespace Scriptables
