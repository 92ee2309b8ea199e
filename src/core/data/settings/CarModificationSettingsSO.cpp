/*
 * Answers questions about the tuning of a car, and saves, loads and deletes its tuning and
 * customization, by passing each call to injected providers. A `LevelData` row steers them: its
 * car type and variant select the tunings, its level ID the costs. Methods that take no row fetch
 * the current level first and give false, zero or a pair of zeros when there is none. Saves lie
 * under keys built here, and a deletion has to build the same keys to find them.
 */
#include "core/data/settings/CarModificationSettingsSO.h"

#include "core/data/tables/rows/LevelData.h"
#include "core/hub/events/Worlds.h"
#include "core/save/SaveSystem.h"
#include "platform/data/Registry.h"

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;

namespace Scriptables {

REGISTER(CarModificationSettingsSO)

TuningItems* CarModificationSettingsSO::GetSelectedCarTuningItems(const LevelData& level) const {
    return tunings->GetCarTuningItems(level.CarType, level.CarVariantType);
}
TuningItem* CarModificationSettingsSO::GetFirstAvailableTuningItem(const LevelData& level) const {
    return tunings->GetFirstAvailableTuningItem(level.CarType, level.CarVariantType);
}
std::vector<TuningItem*> CarModificationSettingsSO::GetSelectedCarCompletedTuningItems(
    const LevelData& level) const {
    return tunings->GetCompletedTuningItems(level.CarType, level.CarVariantType);
}
bool CarModificationSettingsSO::IsAllTuningCompleted(const LevelData& level) const {
    return tunings->IsAllTuningCompleted(level.CarType, level.CarVariantType);
}
std::pair<int, int> CarModificationSettingsSO::GetTuningCounts(const LevelData& level) const {
    return tunings->GetTuningCounts(level.CarType, level.CarVariantType);
}
std::pair<int, int> CarModificationSettingsSO::GetTuningCountsWithLevelID(int levelID) const {
    const LevelData* level = currentLevel->GetLevelDataByID(levelID);
    // An unknown level ID gives a pair of zeros rather than failing.
    return level ? GetTuningCounts(*level) : std::pair(0, 0);
}
double CarModificationSettingsSO::GetTuningCost(const LevelData& level, int tuningID) const {
    return tuningCosts->GetCost(level.LevelID, tuningID);
}

bool CarModificationSettingsSO::IsAnyTuningAvailable() const {
    const LevelData* level = GetCurrentLevelData();
    // Availability is asked of the cost provider by level ID, whereas completion below is asked of
    // the tunings by car type and variant.
    return level && tuningCosts->IsAnyTuningAvailable(level->LevelID);
}
bool CarModificationSettingsSO::IsFirstTuningAvailable() const {
    const LevelData* level = GetCurrentLevelData();
    return level && tuningCosts->IsFirstTuningAvailable(level->LevelID);
}
bool CarModificationSettingsSO::IsTuningCompleted(int tuningID) const {
    const LevelData* level = GetCurrentLevelData();
    return level && tunings->IsTuningCompleted(level->CarType, level->CarVariantType, tuningID);
}
bool CarModificationSettingsSO::IsTuningCompleted(CustomizationType type) const {
    const LevelData* level = GetCurrentLevelData();
    return level && tunings->IsTuningCompleted(level->CarType, level->CarVariantType, type);
}
bool CarModificationSettingsSO::IsAnyTuningCompleted() const {
    const LevelData* level = GetCurrentLevelData();
    return level && tunings->IsAnyTuningCompleted(level->CarType, level->CarVariantType);
}
std::pair<int, int> CarModificationSettingsSO::GetTuningCounts() const {
    const LevelData* level = GetCurrentLevelData();
    return level ? GetTuningCounts(*level) : std::pair(0, 0);
}
int CarModificationSettingsSO::CompletedTuningsCount() const {
    const LevelData* level = GetCurrentLevelData();
    return level ? tunings->GetCompletedTuningCount(level->CarType, level->CarVariantType) : 0;
}
double CarModificationSettingsSO::GetAvailableTuningItemsTotalCost() const {
    const LevelData* level = GetCurrentLevelData();
    return level ? tunings->GetAvailableTuningItemsTotalCost(level->CarType, level->CarVariantType) : 0;
}

std::string CarModificationSettingsSO::KeyStart(const LevelData& level, const std::string& saveKey) const {
    // The number comes from the level provider, not from `level.LevelID`, which costs and
    // parameter deletion use. For level 12 and the save key "_a", the tuning key becomes
    // "12_a_Tuning". Changing the order or a suffix cuts players off from what they have saved.
    return std::to_string(currentLevel->GetLevelIDOfLevelData(level)) + saveKey;
}
Interfaces::ICarCustomizationHolder::SaveKeys CarModificationSettingsSO::CustomizationKeys(
    const LevelData& level, const std::string& saveKey) const {
    const std::string start = KeyStart(level, saveKey);
    return {.equipped = start + "_CustomizationEquipped",
            .unlocked = start + "_CustomizationUnlocked",
            .notification = start + "_CustomizationNotification"};
}
std::string CarModificationSettingsSO::TuningKey(const LevelData& level, const std::string& saveKey) const {
    return KeyStart(level, saveKey) + "_Tuning";
}

void CarModificationSettingsSO::SaveCustomizationData(const LevelData& level) {
    // Saving and loading must build their keys alike, or a load misses what was saved. Saving
    // passes the car type alone; loading passes the variant as well.
    customizations->SaveCurrentLevelData(level.CarType, CustomizationKeys(level, GetSaveKey(&level)));
}
void CarModificationSettingsSO::LoadCustomizationData(const LevelData& level) {
    customizations->LoadCurrentLevelData(level.CarType, level.CarVariantType,
                                         CustomizationKeys(level, GetSaveKey(&level)));
}
void CarModificationSettingsSO::SaveTuningData(const LevelData& level) {
    tunings->SaveCurrentLevelData(level.CarType, level.CarVariantType, TuningKey(level, GetSaveKey(&level)));
}
void CarModificationSettingsSO::LoadTuningData(const LevelData& level) {
    tunings->LoadCurrentLevelData(level.CarType, level.CarVariantType, TuningKey(level, GetSaveKey(&level)));
}

void CarModificationSettingsSO::DeleteWeekendEventLevelDataSave(const LevelData& level) {
    // The weekend event has its own source for the save key to delete, while a dungeon deletes
    // under the key that it saves with.
    DeleteSaves(level, currentLevel->GetSaveKeyToDeleteForWeekendEvents(&level));
    SaveSystem::DeleteSpesificCommonParameterAssets({parameterAsset, currentEventCarID});
    // Comes after the deletions, since parameters loaded earlier could still be read from the old
    // saves.
    Hub::LoadParameterAssets();
}
void CarModificationSettingsSO::DeleteDungeonLevelDataSave(const LevelData& level) {
    DeleteSaves(level, GetSaveKey(&level));
    Hub::LoadParameterAssets();
}

/// What is loaded again afterwards finds nothing and starts afresh.
void CarModificationSettingsSO::DeleteSaves(const LevelData& level, const std::string& saveKey) {
    SaveSystem::DeleteLevelParameterAssets(level.LevelID, saveKey);
    // The names are bound by position to the members of `SaveKeys`. A further member there stops
    // this from compiling until it is listed here, and it must then join the loop too.
    const auto [equipped, unlocked, notification] = CustomizationKeys(level, saveKey);
    for (const std::string& key : {equipped, unlocked, notification}) SaveSystem::Delete(key);
    // Must follow the deletion of its keys, or it could read the old customization back in. The
    // same holds for the tuning below.
    LoadCustomizationData(level);
    SaveSystem::Delete(TuningKey(level, saveKey));
    LoadTuningData(level);
    carUpgradeQuestHolder->DeleteQuestData(level, saveKey);
}

}  // namespace Scriptables
