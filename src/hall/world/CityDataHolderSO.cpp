/*
 * Keeps the unlocked stands, cities and areas in memory and writes them to the save under one key
 * each. The Load methods replace what is in memory, so they have to run before the first unlock,
 * which saves its whole list or map again. Stand and city 1 are added on loading, so even an empty
 * save has them.
 */
#include "hall/world/CityDataHolderSO.h"

#include <algorithm>

#include "core/data/tables/rows/LevelData.h"
#include "core/save/SaveSystem.h"
#include "core/util/Extensions.h"
#include "platform/assets/BindAsset.h"
#include "platform/data/Registry.h"
#include "platform/injection/Installer.h"

using Managers::SaveSystem;

REGISTER(CityDataHolderSO)

INSTALLER(CityDataInstaller) { BindAsset<CityDataHolderSO>(container, "hall/City"); }

namespace {

constexpr const char* slotsKey = "UnlockedGarageSlots";
constexpr const char* citiesKey = "UnlockedNextGarages";
constexpr const char* areasKey = "UnlockedGarageData";
constexpr int first = 1;  // always unlocked

bool Has(const std::vector<int>& ids, int id) { return std::ranges::count(ids, id) > 0; }

// Repeated ids are dropped only in the saved copy; the list in memory stays as it is.
void SaveDistinct(const char* key, const std::vector<int>& ids) {
    std::vector<int> distinct;
    for (const int id : ids) AddIfNew(distinct, id);
    SaveSystem::Save(key, distinct);
}

}  // namespace

bool CityDataHolderSO::IsSlotUnlocked(int slotID) const { return Has(UnlockedSlotIDs, slotID); }

double CityDataHolderSO::GetUnlockCost(const LevelData& levelData) const {
    return UnlockCosts.Get(levelData.LevelID);
}

void CityDataHolderSO::UnlockSlot(int slotID) {
    // An id that is already there causes no write, so the hall can report all reached cars at each
    // opening.
    if (IsSlotUnlocked(slotID)) return;
    UnlockedSlotIDs.push_back(slotID);
    SaveGarageSlotData();
}

bool CityDataHolderSO::IsCityUnlocked(int garageID) const { return Has(UnlockedCityIDs, garageID); }

void CityDataHolderSO::NextCityUnlocked(int nextGarageID) {
    // Adds without a check: reporting city 2 twice leaves 1, 2, 2 in memory but 1, 2 in the save.
    UnlockedCityIDs.push_back(nextGarageID);
    SaveNextCityData();
}

bool CityDataHolderSO::IsGarageUnlocked(int cityID, int garageID) const {
    return Has(GarageUnlocks.Get(cityID), garageID);
}

void CityDataHolderSO::UnlockGarage(int cityID, int garageID) {
    AddIfNew(GarageUnlocks[cityID], garageID);
    SaveSystem::Save(areasKey, GarageUnlocks);
}

void CityDataHolderSO::LoadGarageSlotData() {
    UnlockedSlotIDs = SaveSystem::Load<std::vector<int>>(slotsKey);
    AddIfNew(UnlockedSlotIDs, first);
}

void CityDataHolderSO::LoadNextCityData() {
    UnlockedCityIDs = SaveSystem::Load<std::vector<int>>(citiesKey);
    // Goes to the front, so a saved 3, 2 becomes 1, 3, 2.
    if (!IsCityUnlocked(first)) UnlockedCityIDs.insert(UnlockedCityIDs.begin(), first);
}

void CityDataHolderSO::LoadGarageUnlocks() {
    GarageUnlocks = SaveSystem::Load<decltype(GarageUnlocks)>(areasKey);
}

void CityDataHolderSO::SaveGarageSlotData() const { SaveDistinct(slotsKey, UnlockedSlotIDs); }
void CityDataHolderSO::SaveNextCityData() const { SaveDistinct(citiesKey, UnlockedCityIDs); }
