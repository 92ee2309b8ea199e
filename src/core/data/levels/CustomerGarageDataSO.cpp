#include "core/data/levels/CustomerGarageDataSO.h"

#include "core/data/levels/LevelLists.h"
#include "core/data/tables/GameData.h"
#include "core/data/tables/TableCheck.h"
#include "core/save/SaveSystem.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"

using Managers::SaveSystem;

namespace Scriptables {

REGISTER(CustomerGarageDataSO)

namespace {
constexpr const char* unlockedKey = "CustomerGarageUnlocked";  // 1 or 0
}

void CustomerGarageDataSO::LoadExcel() {
    orderedCarTypes.clear();
    carRatings.clear();
    for (const CustomerGarageData& row : excelData->CustomerGarageData) {
        orderedCarTypes.push_back(row.CarType);
        carRatings.push_back(row.BaseCarRating);
    }
}

void CustomerGarageDataSO::Check(const TableCheck& check) const {
    const auto& table = excelData->CustomerGarageData;
    check.That(!table.empty(), &table, "CarType", "the customer garage needs a car");
    const std::vector<LevelData>& mainList = excelData->LevelData;
    for (const CustomerGarageData& row : table) {
        check.That(mainList.empty() || FindCar(mainList, row.CarType), &row, "CarType",
                   "the main list has no such car");
    }
}

const LevelData* CustomerGarageDataSO::GetCurrentLevelData() const {
    if (orderedCarTypes.empty()) {
        Log::Error("[CustomerGarage] orderedCarTypes is empty.");
        return nullptr;
    }
    const std::vector<LevelData>& levels = levelDatabase->GetMainFunnelLevelDataList();
    if (levels.empty()) {
        Log::Error("[CustomerGarage] allLevelDatas is empty.");
        return nullptr;
    }
    const CarType car = *RepeatedRow(orderedCarTypes, levelDatabase->GetCustomerGarageLevelID());
    const LevelData* level = FindCar(levels, car);
    if (!level) {
        Log::Error("[CustomerGarage] No level found for CarType: {}", NameOf(car));
    } else if (level != loggedLevel) {  // it is asked for all the time
        Log::Info("[CustomerGarage] Generated Level → CarType: {}, LevelID: {}", NameOf(car), level->LevelID);
        loggedLevel = level;
    }
    return level;
}

int CustomerGarageDataSO::GetCurrentBaseCarRating() const {
    if (carRatings.empty()) {
        Log::Error("[CustomerGarage] carRatings is empty.");
        return 0;
    }
    const int level = levelDatabase->GetCustomerGarageLevelID();
    if (level < 1) {
        Log::Warning("[CustomerGarage] Invalid CustomerGarageLevelID: {}", level);
        return 0;
    }
    return *RepeatedRow(carRatings, level);
}

bool CustomerGarageDataSO::CustomerGarageIsUnlocked() const {
    return SaveSystem::Load<int>(unlockedKey) == 1;
}

void CustomerGarageDataSO::UnlockCustomerGarage() {
    if (CustomerGarageIsUnlocked()) {
        return Log::Warning("[CustomerGarage] Customer Garage is already unlocked.");
    }
    SaveSystem::Save(unlockedKey, 1);
}

void CustomerGarageDataSO::LockCustomerGarage() {
    if (!CustomerGarageIsUnlocked()) {
        return Log::Warning("[CustomerGarage] Customer Garage is already locked.");
    }
    SaveSystem::Save(unlockedKey, 0);
}

}  // namespace Scriptables
