/*
 * Makes an endless run of levels from two short lists, and switches the game between these and the
 * main levels. LoadExcel fills the lists of car types and ratings; the level number picks a place
 * in each, and the car type leads to a row of the main list. Joining and leaving both go through
 * ChangeMode, while ChangeToNextCustomerGarageLevel raises the number. Either way the parameters
 * are set first, then the current level is updated, and the save follows.
 */
#include "core/data/levels/CustomerGarageDataSO.h"

#include <cstdlib>

#include "core/data/levels/LevelLists.h"
#include "core/data/levels/LevelSettingsSO.h"
#include "core/data/tables/GameData.h"
#include "core/data/tables/TableCheck.h"
#include "core/data/tables/rows/Garages.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/ICarUpgradeQuestHolderProvider.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/ILevelDatabaseProvider.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Levels.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/storage/Preferences.h"

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;

namespace Scriptables {

REGISTER(CustomerGarageDataSO)

namespace {
constexpr const char* unlockedKey = "CustomerGarageUnlocked";  // 1 or 0
}

void CustomerGarageDataSO::LoadExcel() {
    orderedCarTypes.clear();
    carRatings.clear();
    const std::vector<LevelData>& mainList = excelData->Rows(Tables::LevelData);
    for (const CustomerGarageData& row : excelData->Rows(Tables::CustomerGarageData)) {
        // This drops the car's rating along with the car, so that the same index in both lists
        // still means the same row.
        if (!FindCar(mainList, row.CarType)) continue;
        orderedCarTypes.push_back(row.CarType);
        carRatings.push_back(row.BaseCarRating);
    }
    if (!orderedCarTypes.empty()) return;
    // The first car, so that there is one.
    orderedCarTypes.push_back(mainList.empty() ? CarType() : mainList.front().CarType);
    // The fallback car needs a rating too, or the lists would differ in length.
    carRatings.push_back(0);
}

void CustomerGarageDataSO::Check(const TableCheck& check) const {
    const auto& table = excelData->Rows(Tables::CustomerGarageData);
    check.That(!table.empty(), &table, "CarType", "the customer garage needs a car");
    const std::vector<LevelData>& mainList = excelData->Rows(Tables::LevelData);
    for (const CustomerGarageData& row : table) {
        // With an empty main list each row would fail for the same reason, so then none is noted.
        check.That(mainList.empty() || FindCar(mainList, row.CarType), &row, "CarType",
                   "the main list has no such car");
    }
}

// The result points to a row of the main list, whose LevelID is that of the main level and not the
// customer garage's number. Null when either list is empty or the main list lacks the car.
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
    // The list repeats: with three cars, levels 1 and 4 have the same one. It can't be empty here,
    // so there is a row to dereference.
    const CarType car = *RepeatedRow(orderedCarTypes, customerGarageLevelID->Value());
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
    const int level = customerGarageLevelID->Value();
    // Levels count from 1, so there is no row for anything less.
    if (level < 1) {
        Log::Warning("[CustomerGarage] Invalid CustomerGarageLevelID: {}", level);
        return 0;
    }
    return *RepeatedRow(carRatings, level);
}

bool CustomerGarageDataSO::CustomerGarageIsUnlocked() const {
    // Only a saved 1 means unlocked.
    return SaveSystem::Load<int>(unlockedKey) == 1;
}

void CustomerGarageDataSO::UnlockCustomerGarage() {
    if (CustomerGarageIsUnlocked()) {
        return Log::Warning("[CustomerGarage] Customer Garage is already unlocked.");
    }
    // Saved before the event goes out, so that whoever hears it and asks finds the garage
    // unlocked.
    SaveSystem::Save(unlockedKey, 1);
    Hub::NewCarUnlocked();  // the first customer's
}

// Only the flag changes. The mode and the level number stay, so after unlocking again the
// customers go on where they were.
void CustomerGarageDataSO::LockCustomerGarage() {
    if (!CustomerGarageIsUnlocked()) {
        return Log::Warning("[CustomerGarage] Customer Garage is already locked.");
    }
    SaveSystem::Save(unlockedKey, 0);
}

bool CustomerGarageDataSO::IsCustomerGarageActive() const {
    return levelMode->Value() == LevelMode::CustomerGarage;
}

bool CustomerGarageDataSO::CanJoinCustomerGarage() const {
    const std::vector<LevelData>& levels = levelDatabase->GetMainFunnelLevelDataList();
    // The order of the conditions matters: back() may only be called once the list is known not to
    // be empty. The last car of the main list has to be fully tuned, and no weekend event may be
    // loaded.
    return !Hub::WeekendEventLoaded && !levels.empty() &&
           carModification->IsAllTuningCompleted(levels.back());
}

bool CustomerGarageDataSO::CanUnlockCustomerGarage() const {
    return !CustomerGarageIsUnlocked() && CanJoinCustomerGarage();
}

// The mode must be set before the level settings are updated and the parameters saved, so that
// both steps find the new mode.
void CustomerGarageDataSO::ChangeMode(LevelMode mode) {
    currentLevel->SetSettedCurrentLevelData(true);
    currentLevel->SetLastPlayedLevelData(nullptr);  // another car, also of the same model
    levelMode->SetValue(mode);
    currentLevel->UpdateLevelSettings();
    SaveSystem::SaveCommonParameterAssets();
    Hub::CleanLoadedScreens();
    // Tells of the latest switch only: leaving sets it, joining clears it again.
    Hub::LeavedCustomerGarage = mode == LevelMode::MainFunnel;
}

// The switch itself asks for no conditions; whether the player may join is for the caller to find
// out with CanJoinCustomerGarage.
void CustomerGarageDataSO::JoinCustomerGarage() { ChangeMode(LevelMode::CustomerGarage); }
void CustomerGarageDataSO::LeaveCustomerGarage() { ChangeMode(LevelMode::MainFunnel); }

/// Nobody comes back to a customer's car, and all of them would fill the save.
void CustomerGarageDataSO::ForgetFormerCars() const {
    // Keys carry the car's number in one of two ways: right after "_CustomerGarage_", or, in those
    // that start with "Notify", as the first digits anywhere. A key of neither form, such as
    // CustomerGarageUnlocked, is kept.
    constexpr std::string_view ofCar = "_CustomerGarage_", notes = "Notify";
    for (const std::string& key : Preferences::KeysWith(NameOf(LevelMode::CustomerGarage))) {
        const size_t name = key.find(ofCar);
        const size_t number = name != key.npos         ? name + ofCar.size()
                              : key.starts_with(notes) ? key.find_first_of("0123456789")
                                                       : key.npos;
        // atoi stops at the first character that isn't a digit, so the number may have more text
        // behind it. At level 12 a key with "_CustomerGarage_11" goes and one with
        // "_CustomerGarage_12" stays.
        if (number != key.npos && std::atoi(key.c_str() + number) < customerGarageLevelID->Value())
            SaveSystem::Delete(key);
    }
}

void CustomerGarageDataSO::ChangeToNextCustomerGarageLevel() {
    if (!IsCustomerGarageActive()) {
        Log::Error("Cannot change to next customer garage level when not in customer garage mode.");
        return;
    }
    currentLevel->SetSettedCurrentLevelData(true);
    // Raised before the former cars are forgotten, because only lower numbers are deleted: going
    // from 4 to 5 removes what was saved for car 4.
    customerGarageLevelID->SetValue(customerGarageLevelID->Value() + 1);
    ForgetFormerCars();
    // Both rolls come before the update below, so that it finds the settings chosen for the new
    // car.
    levelSettingsSo->RollCustomerGarageLevelSettingsID();
    carUpgradeQuestHolder->RollCustomerGarageLevelSettingsID();
    currentLevel->UpdateLevelSettings();  // the garage shows the new car's
    Hub::NewCarUnlocked();
    SaveSystem::SaveCommonParameterAssets();
}

}  // namespace Scriptables
