#include "progression/CurrentLevel.h"

#include <fmt/format.h>

#include "core/data/ActiveEventInstance.h"
#include "core/data/levels/LevelLists.h"
#include "core/data/levels/LevelSettingsSO.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/InventoryEventManager.h"
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/ICurrentEventProvider.h"
#include "core/interfaces/ICustomerGarageDataProvider.h"
#include "core/interfaces/IDungeonDataProvider.h"
#include "core/interfaces/IFeatureDataProvider.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/interfaces/ITutorialConditionProvider.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Items.h"
#include "core/vocabulary/Levels.h"
#include "core/vocabulary/Tutorials.h"
#include "platform/injection/Installer.h"
#include "platform/log/Log.h"

namespace EventManager = Managers::EventManager;
using Managers::SaveSystem;

INSTALLER(CurrentLevelInstaller) { container.Bind<Interfaces::ICurrentLevelProvider>().New<CurrentLevel>(); }

namespace {

int GarageSize() { return EventManager::WeekendEventLoaded ? levelsPerEventGarage : levelsPerGarage; }

}  // namespace

int CurrentLevel::ReachedMax() const {
    return EventManager::WeekendEventLoaded ? reachedMaxEventLevelID->Value() : reachedMaxLevelID->Value();
}

bool CurrentLevel::IsCustomerGarageShown() const {
    return customerGarageData->IsCustomerGarageActive() && !EventManager::WeekendEventLoaded;
}

const LevelData* CurrentLevel::GetCurrentLevelData() const {
    if (collectionBookRaceActive->Value()) {
        return levelDatabase->GetLevelDataByID(EventManager::CollectionBookCurrentEntryPoint,
                                               currentLevelID->Value());
    }
    if (EventManager::DungeonModeActive) return dungeonData->GetCurrentDungeonLevelData();
    if (EventManager::WeekendEventLoaded) {
        const std::span levels = levelDatabase->GetCurrentList();
        const int last = static_cast<int>(levels.size()) - 1;
        if (last >= 0) return &levels[std::clamp(currentLevelID->Value() - 1, 0, last)];
        if (const ActiveEventInstance* event = currentEvent->GetCurrentEventInstance()) {
            Log::Error(" [LevelDatabaseSO] No level data found for the current event type: {}",
                       NameOf(event->EventType));
        }
        return nullptr;
    }
    if (customerGarageData->IsCustomerGarageActive()) return customerGarageData->GetCurrentLevelData();
    return RepeatedRow(levelDatabase->GetMainFunnelLevelDataList(), currentLevelID->Value());
}

int CurrentLevel::GetCurrentLevelID() const {
    if (EventManager::DungeonModeActive) return dungeonData->GetCurrentDungeonLevelID();
    return customerGarageData->IsCustomerGarageActive() ? customerGarageData->GetCustomerGarageLevelID()
                                                        : currentLevelID->Value();
}

int CurrentLevel::GetRealLevelID() const {
    const std::span levels = levelDatabase->GetCurrentList();
    return levels.empty() ? -1
                          : static_cast<int>(RepeatedRow(levels, currentLevelID->Value()) - &levels[0]) + 1;
}

int CurrentLevel::GetCurrentGarageID() const {
    const int level = GetRealLevelID();
    return level < 0 ? -1 : GarageOf(level) + 1;
}

int CurrentLevel::GetLevelIDOfLevelData(const LevelData& level) const {
    return IsCustomerGarageShown() ? customerGarageData->GetCustomerGarageLevelID() : level.LevelID;
}

const LevelData* CurrentLevel::GetLevelDataByID(int levelID) const {
    return IsCustomerGarageShown() ? customerGarageData->GetCurrentLevelData()
                                   : FindRow(levelDatabase->GetCurrentList(), levelID);
}

const LevelData* CurrentLevel::GetLevelDataByCarType(CarType car) const {
    return customerGarageData->IsCustomerGarageActive() ? customerGarageData->GetCurrentLevelData()
                                                        : FindCar(levelDatabase->GetCurrentList(), car);
}

// The garage of the current level.

LevelList CurrentLevel::GetGarageCars() const {
    const int size = GarageSize();
    const int garage = (GetRealLevelID() - 1) / size;
    LevelList cars;
    for (const LevelData& level : levelDatabase->GetCurrentList()) {
        if ((level.LevelID - 1) / size == garage) cars.push_back(&level);
    }
    return cars;
}

LevelList CurrentLevel::GetGarageCarsWithoutCurrent() const {
    LevelList cars = GetGarageCars();
    if (levelDatabase->GetCurrentList().empty()) Log::Warning("Garage: Level list is null or empty.");
    std::erase_if(cars, [&](const LevelData* car) { return car->LevelID == currentLevelID->Value(); });
    return cars;
}

LevelList CurrentLevel::GetLevelDataByTier(CarTier tier) const {
    LevelList cars = GetGarageCars();
    std::erase_if(cars, [&](const LevelData* car) {
        return car->CarTier != tier || !IsLevelUnlocked(GetLevelIDOfLevelData(*car));
    });
    return cars;
}

const LevelData* CurrentLevel::NeighbourInGarage(int step) const {
    const std::span levels = levelDatabase->GetCurrentList();
    if (levels.empty()) return nullptr;
    const int size = GarageSize();
    const int level = GetRealLevelID();
    const int place = (level - 1) % size;
    return FindRow(levels, level - place + (place + step + size) % size);
}

const LevelData* CurrentLevel::GetNextLevelData() const { return NeighbourInGarage(1); }

const LevelData* CurrentLevel::GetPreviousLevelData() const { return NeighbourInGarage(-1); }

int CurrentLevel::GetPreviousLevelID() const {
    const LevelData* previous = GetPreviousLevelData();
    return previous ? GetLevelIDOfLevelData(*previous) : 0;
}

const LevelData* CurrentLevel::GetNextGaragesFirstLevelData() const {
    return FindRow(levelDatabase->GetCurrentList(), FirstLevelOf(GarageOf(GetRealLevelID()) + 1));
}

const LevelData* CurrentLevel::GetPreviousGaragesFirstLevelData() const {
    return FindRow(levelDatabase->GetCurrentList(), FirstLevelOf(GarageOf(GetRealLevelID()) - 1));
}

int CurrentLevel::GetUnlockedCarCount() const {
    return reachedMaxLevelID->Value() - 1 + customerGarageData->GetCustomerGarageLevelID() - 1;
}

int CurrentLevel::GetActiveGarageCount() const {
    const int level = reachedMaxLevelID->Value();
    return level <= 0 ? 0 : GarageOf(level) + 1;
}

// What the player may unlock: a level once the one before it is tuned.

bool CurrentLevel::IsTuned(const LevelData* level) const {
    return level && carModification->IsAllTuningCompleted(*level);
}

bool CurrentLevel::IsCurrentCarTuned() const { return IsTuned(carModification->GetCurrentLevelData()); }

bool CurrentLevel::IsLevelUnlocked(int levelID) const { return ReachedMax() >= levelID; }

bool CurrentLevel::IsCurrentLevelLocked() const { return !IsLevelUnlocked(currentLevelID->Value()); }

bool CurrentLevel::CanUnlockNextLevel() const {
    if (IsCustomerGarageShown()) return IsCurrentCarTuned();
    const LevelData* next = GetNextLevelData();
    return next && next->LevelID == ReachedMax() + 1 && IsCurrentCarTuned();
}

bool CurrentLevel::CanUnlockCurrentLevel() const {
    if (!IsCurrentLevelLocked() || IsCustomerGarageShown()) return false;
    const LevelData* previous = GetPreviousLevelData();
    return previous && previous->LevelID == ReachedMax() && IsTuned(previous);
}

bool CurrentLevel::CanUnlockNextGarage() const {
    if (EventManager::WeekendEventLoaded || levelDatabase->GetMainFunnelLevelDataList().empty()) return false;
    const int garage = GarageOf(currentLevelID->Value());
    const bool isLastOfGarage = GetRealLevelID() % levelsPerGarage == 0;
    const bool isNextUnlocked = garage < GarageOf(reachedMaxLevelID->Value());
    const bool isLastGarage = garage + 1 == levelDatabase->GetUniqueLevelCount() / levelsPerGarage;
    return isLastOfGarage && !isNextUnlocked && !isLastGarage && IsCurrentCarTuned();
}

// Selecting and unlocking levels.

void CurrentLevel::UpdateLevelSettings() {
    levelSettings->SetLevelSettings(levelSettingsSo->GetCurrentLevelSettings(
        currentLevelID->Value(), currentEvent->GetCurrentEventType()));
}

void CurrentLevel::MoveTo(const LevelData& target, Parameter<int>& lastSelected) {
    SaveSystem::SaveLevelParameterAssets(currentLevelID->Value(), carModification->GetCurrentCarSaveKey());
    currentLevelID->SetValue(GetLevelIDOfLevelData(target));
    if (!IsCurrentLevelLocked()) lastSelected->SetValue(currentLevelID->Value());
}

void CurrentLevel::Announce(const LevelData& target, const LevelData* previous) {
    EventManager::CurrentLevelData = &target;
    SaveSystem::SaveCommonParameterAssets();
    settedCurrentLevelData = &target != previous;
}

void CurrentLevel::SetCurrentLevelForDefault(const LevelData& target, const LevelData* current) {
    MoveTo(target, lastSelectedActiveCarID);
    EventManager::ShowIdleWelcome = false;
    Announce(target, current);
}

void CurrentLevel::SetCurrentLevelForEvent(const LevelData& target, const LevelData* current) {
    MoveTo(target, currentEventCarID);
    Announce(target, current);
}

void CurrentLevel::SetCurrentLevelData(const LevelData& target, const LevelData* current) {
    if (EventManager::WeekendEventLoaded) {
        SetCurrentLevelForEvent(target, current);
    } else {
        SetCurrentLevelForDefault(target, current);
    }
    UpdateLevelSettings();
}

void CurrentLevel::SetCurrentLevelDataForRivalry(const LevelData& target) {
    currentLevelID->SetValue(GetLevelIDOfLevelData(target));
    SaveSystem::SaveCommonParameterAssets();
    settedCurrentLevelData = true;
    UpdateLevelSettings();
}

void CurrentLevel::SetCurrentLevelIDToLastActiveCar() {
    if (lastSelectedActiveCarID->Value() < 1) return;
    const LevelData* cached = EventManager::CachedLevelData;
    const bool toCached = EventManager::WeekendEventLoaded && cached;
    currentLevelID->SetValue(toCached ? cached->LevelID : lastSelectedActiveCarID->Value());
    SaveSystem::SaveCommonParameterAssets();
    EventManager::CurrentLevelData = GetCurrentLevelData();
}

void CurrentLevel::UnlockTab(InventorySystem::ItemType tab, FeatureType feature) {
    if (currentLevelID->Value() < tutorialCondition->GetDriverTabConditionValue(tab)) return;
    InventorySystem::InventoryEventManager::UnlockTab(tab);
    featureData->FeatureUnlocked(feature);
}

void CurrentLevel::UnlockCurrentLevel() {
    const int level = currentLevelID->Value();
    if (EventManager::WeekendEventLoaded) {
        if (reachedMaxEventLevelID->Value() >= level) return;
        reachedMaxEventLevelID->SetValue(level);
        currentEventCarID->SetValue(level);
        EventManager::NewCarUnlocked();
        SaveSystem::SaveCommonParameterAssets();
        return;
    }
    if (reachedMaxLevelID->Value() < level) {
        reachedMaxLevelID->SetValue(level);
        garageCount->SetValue(GetActiveGarageCount());
        EventManager::NewCarUnlocked();
    }
    lastSelectedActiveCarID->SetValue(level);
    UnlockTab(InventorySystem::ItemType::HatTab, FeatureType::HatTab);
    UnlockTab(InventorySystem::ItemType::AccessoriesTab, FeatureType::AccessoriesTab);
    EventManager::ShowIdleWelcome = true;
    EventManager::CurrentLevelData = GetCurrentLevelData();
    SaveSystem::SaveCommonParameterAssets();
    EventManager::LevelIncreased();
}

// Save keys.

std::string CurrentLevel::GetSaveKeyToDeleteForWeekendEvents(const LevelData* level) const {
    return level ? fmt::format("{}_{}", NameOf(level->CarType), NameOf(level->CarVariantType))
                 : std::string();
}

std::string CurrentLevel::GetUniqueSaveKey(const LevelData* level) const {
    std::string key = GetSaveKeyToDeleteForWeekendEvents(level);
    if (!level) return key;
    if (IsCustomerGarageShown()) {
        key +=
            fmt::format("_{}_{}", NameOf(levelMode->Value()), customerGarageData->GetCustomerGarageLevelID());
    }
    if (EventManager::DungeonModeActive) key += "_Dungeon";
    return key;
}
