#include "core/data/levels/LevelDatabaseSO.h"

#include <fmt/format.h>

#include "core/data/ActiveEventInstance.h"
#include "core/data/levels/LevelLists.h"
#include "core/data/levels/LevelSettingsSO.h"
#include "core/data/tables/GameData.h"
#include "core/data/tables/TableCheck.h"
#include "core/hub/InventoryEventManager.h"
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/ICarUpgradeQuestHolderProvider.h"
#include "core/interfaces/ICurrentEventProvider.h"
#include "core/interfaces/ICustomerGarageDataProvider.h"
#include "core/interfaces/IFeatureDataProvider.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/interfaces/ITutorialConditionProvider.h"
#include "core/save/SaveSystem.h"
#include "core/util/PlayerCarKeysHolder.h"
#include "core/vocabulary/Items.h"
#include "core/vocabulary/Levels.h"
#include "core/vocabulary/Races.h"
#include "core/vocabulary/Tutorials.h"
#include "platform/assets/Assets.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"

namespace EventManager = Managers::EventManager;
using Managers::SaveSystem;

namespace Scriptables {

REGISTER(LevelDatabaseSO)

namespace {

constexpr int levelsPerEventGarage = 3;

int GarageSize() { return EventManager::WeekendEventLoaded ? levelsPerEventGarage : levelsPerGarage; }

/// From 0.
int GarageOf(int levelID) { return (std::max(levelID, 1) - 1) / levelsPerGarage; }
int FirstLevelOf(int garage) { return garage * levelsPerGarage + 1; }

}  // namespace

void LevelDatabaseSO::LoadExcel() {
    LevelDataB = excelData->LevelData;
    if (LevelDataB.empty()) LevelDataB.push_back({.LevelID = 1});  // the first car, so that there is one
    for (LevelData& level : LevelDataB) level.EventTypes = EventTypes::None;
    WeekendEventLevelData = excelData->WeekendEventLevelData;
    SortByEvent(WeekendEventLevelData);
    DungeonLevelData = excelData->DungeonLevelData;
}

void LevelDatabaseSO::Check(const TableCheck& check) const {
    const auto garagesAreFull = [&](const std::vector<LevelData>& table, int levels, int size) {
        check.That(levels % size == 0, &table, "LevelID",
                   fmt::format("a garage has {} levels, the last has fewer", size));
    };
    garagesAreFull(excelData->LevelData, check.CountLevels(excelData->LevelData), levelsPerGarage);
    check.BelongToWeekendEvents(excelData->WeekendEventLevelData);
    for (EventTypes event : weekendEvents) {
        const int levels = check.CountLevels(excelData->WeekendEventLevelData, event);
        garagesAreFull(excelData->WeekendEventLevelData, levels, levelsPerEventGarage);
    }
    check.CountLevels(excelData->DungeonLevelData);
    for (const auto* table :
         {&excelData->LevelData, &excelData->WeekendEventLevelData, &excelData->DungeonLevelData}) {
        for (const LevelData& level : *table) {
            const std::string model = Generated::PlayerCarKeysHolder::GetPlayerCarKeys(level.CarType).File();
            check.That(Assets::Exists(model), &level, "CarType", "there is no model " + model);
        }
    }
}

// Lookups.

LevelDatabaseSO::Levels LevelDatabaseSO::LevelsOfCurrentEvent() const {
    const ActiveEventInstance* event = currentEvent->GetCurrentEventInstance();
    return event ? RowsOfEvent(WeekendEventLevelData, event->EventType) : Levels();
}

LevelDatabaseSO::Levels LevelDatabaseSO::CurrentList() const {
    return EventManager::WeekendEventLoaded ? LevelsOfCurrentEvent() : Levels(LevelDataB);
}

int LevelDatabaseSO::ReachedMax() const {
    return EventManager::WeekendEventLoaded ? reachedMaxEventLevelID->Value() : reachedMaxLevelID->Value();
}

bool LevelDatabaseSO::IsCustomerGarageActive() const {
    return levelMode->Value() == LevelMode::CustomerGarage;
}

bool LevelDatabaseSO::IsCustomerGarageShown() const {
    return IsCustomerGarageActive() && !EventManager::WeekendEventLoaded;
}

const LevelData* LevelDatabaseSO::GetCurrentLevelData() const {
    if (collectionBookRaceActive->Value()) {
        return GetLevelDataByID(EventManager::CollectionBookCurrentEntryPoint, currentLevelID->Value());
    }
    if (EventManager::DungeonModeActive) return GetCurrentDungeonLevelData();
    if (EventManager::WeekendEventLoaded) {
        const Levels levels = LevelsOfCurrentEvent();
        const int last = static_cast<int>(levels.size()) - 1;
        if (last >= 0) return &levels[std::clamp(currentLevelID->Value() - 1, 0, last)];
        if (const ActiveEventInstance* event = currentEvent->GetCurrentEventInstance()) {
            Log::Error(" [LevelDatabaseSO] No level data found for the current event type: {}",
                       NameOf(event->EventType));
        }
        return nullptr;
    }
    if (IsCustomerGarageActive()) return customerGarage->GetCurrentLevelData();
    return RepeatedRow(LevelDataB, currentLevelID->Value());
}

int LevelDatabaseSO::GetCurrentLevelID() const {
    if (EventManager::DungeonModeActive) return currentDungeonLevelID->Value();
    return IsCustomerGarageActive() ? customerGarageLevelID->Value() : currentLevelID->Value();
}

int LevelDatabaseSO::GetUniqueLevelCount() const { return static_cast<int>(CurrentList().size()); }

int LevelDatabaseSO::GetRealLevelID() const {
    const Levels levels = CurrentList();
    return levels.empty() ? -1
                          : static_cast<int>(RepeatedRow(levels, currentLevelID->Value()) - &levels[0]) + 1;
}

int LevelDatabaseSO::GetCurrentGarageID() const {
    const int level = GetRealLevelID();
    return level < 0 ? -1 : GarageOf(level) + 1;
}

int LevelDatabaseSO::GetLevelIDOfLevelData(const LevelData& level) const {
    return IsCustomerGarageShown() ? customerGarageLevelID->Value() : level.LevelID;
}

const LevelData* LevelDatabaseSO::GetLevelDataByID(int levelID) const {
    return IsCustomerGarageShown() ? customerGarage->GetCurrentLevelData() : FindRow(CurrentList(), levelID);
}

const LevelData* LevelDatabaseSO::GetLevelDataByIDFromMainFunnel(int levelID) const {
    return FindRow(LevelDataB, levelID);
}

const LevelData* LevelDatabaseSO::GetLevelDataByID(CollectionBook::CollectionEntryPoint entry,
                                                   int levelID) const {
    using enum CollectionBook::CollectionEntryPoint;
    const auto levelOf = [&](EventTypes event) {
        return FindRow(RowsOfEvent(WeekendEventLevelData, event), levelID);
    };
    switch (entry) {
        case MainFunnel:
            return GetLevelDataByIDFromMainFunnel(levelID);
        case Dungeon: {
            const RaceRivalData* race = EventManager::CollectionBookCurrentRivalRaceData;
            return DungeonCar(race && collectionBookRaceActive->Value() ? race->PlayerCarID : levelID);
        }
        case EventTokyoStreets:
            return levelOf(EventTypes::TokyoStreets);
        case EventGermanAutobahn:
            return levelOf(EventTypes::GermanAutobahn);
        case EventDubaiDeserts:
            return levelOf(EventTypes::DubaiDeserts);
        case EventAmericanCountryside:
            return levelOf(EventTypes::AmericanCountryside);
        case None:
            break;
    }
    return nullptr;
}

const LevelData* LevelDatabaseSO::DungeonCar(int number) const {
    constexpr CarType cars[] = {CarType::DC_001, CarType::DC_002, CarType::DC_003};
    if (number < 1 || number > static_cast<int>(std::size(cars))) return nullptr;
    return FindCar(DungeonLevelData, cars[number - 1]);
}

const LevelData* LevelDatabaseSO::GetLevelDataByCarType(CarType car) const {
    return IsCustomerGarageActive() ? customerGarage->GetCurrentLevelData() : FindCar(CurrentList(), car);
}

const LevelData* LevelDatabaseSO::GetCustomerGarageLevelData() const {
    return IsCustomerGarageActive() ? customerGarage->GetCurrentLevelData() : nullptr;
}

int LevelDatabaseSO::GetCustomerGarageCurrentBaseCarRating() const {
    return customerGarage->GetCurrentBaseCarRating();
}

LevelDatabaseSO::LevelList LevelDatabaseSO::GetLevelDataListByEventType(EventTypes event) const {
    LevelList list;
    for (const LevelData& level : RowsOfEvent(WeekendEventLevelData, event)) list.push_back(&level);
    return list;
}

LevelDatabaseSO::LevelList LevelDatabaseSO::GetCurrentEventDataList() const {
    const ActiveEventInstance* event = currentEvent->GetCurrentEventInstance();
    return event ? GetLevelDataListByEventType(event->EventType) : LevelList();
}

const LevelData* LevelDatabaseSO::GetMainFunnelLastCar() const {
    const Levels levels = CurrentList();
    if (levels.empty()) {
        Log::Warning("[LevelDatabaseSO] Level list is empty.");
        return nullptr;
    }
    return &*std::ranges::max_element(levels, {}, &LevelData::LevelID);
}

// The garage of the current level.

LevelDatabaseSO::LevelList LevelDatabaseSO::GetGarageCars() const {
    const int size = GarageSize();
    const int garage = (GetRealLevelID() - 1) / size;
    LevelList cars;
    for (const LevelData& level : CurrentList()) {
        if ((level.LevelID - 1) / size == garage) cars.push_back(&level);
    }
    return cars;
}

LevelDatabaseSO::LevelList LevelDatabaseSO::GetGarageCarsWithoutCurrent() const {
    LevelList cars = GetGarageCars();
    if (CurrentList().empty()) Log::Warning("Garage: Level list is null or empty.");
    std::erase_if(cars, [&](const LevelData* car) { return car->LevelID == currentLevelID->Value(); });
    return cars;
}

LevelDatabaseSO::LevelList LevelDatabaseSO::GetLevelDataByTier(CarTier tier) const {
    LevelList cars = GetGarageCars();
    std::erase_if(cars, [&](const LevelData* car) {
        return car->CarTier != tier || !IsLevelUnlocked(GetLevelIDOfLevelData(*car));
    });
    return cars;
}

const LevelData* LevelDatabaseSO::NeighbourInGarage(int step) const {
    const Levels levels = CurrentList();
    if (levels.empty()) return nullptr;
    const int size = GarageSize();
    const int level = GetRealLevelID();
    const int place = (level - 1) % size;
    return FindRow(levels, level - place + (place + step + size) % size);
}

const LevelData* LevelDatabaseSO::GetNextLevelData() const { return NeighbourInGarage(1); }
const LevelData* LevelDatabaseSO::GetPreviousLevelData() const { return NeighbourInGarage(-1); }

int LevelDatabaseSO::GetPreviousLevelID() const {
    const LevelData* previous = GetPreviousLevelData();
    return previous ? GetLevelIDOfLevelData(*previous) : 0;
}

const LevelData* LevelDatabaseSO::GetNextGaragesFirstLevelData() const {
    return FindRow(CurrentList(), FirstLevelOf(GarageOf(GetRealLevelID()) + 1));
}

const LevelData* LevelDatabaseSO::GetPreviousGaragesFirstLevelData() const {
    return FindRow(CurrentList(), FirstLevelOf(GarageOf(GetRealLevelID()) - 1));
}

const LevelData* LevelDatabaseSO::GetGarageFirstLevelData(int garage) const {
    return garage < 1 ? nullptr : FindRow(CurrentList(), FirstLevelOf(garage - 1));
}

int LevelDatabaseSO::GetActiveGarageCount() {
    if (reachedMaxLevelID->Value() <= 0) return 0;
    garageCount->SetValue(GarageOf(reachedMaxLevelID->Value()) + 1);
    return garageCount->Value();
}

// What the player may unlock: a level once the one before it is tuned.

bool LevelDatabaseSO::IsTuned(const LevelData* level) const {
    return level && carModification->IsAllTuningCompleted(*level);
}

bool LevelDatabaseSO::IsCurrentCarTuned() const { return IsTuned(carModification->GetCurrentLevelData()); }

bool LevelDatabaseSO::IsLevelUnlocked(int levelID) const { return ReachedMax() >= levelID; }
bool LevelDatabaseSO::IsCurrentLevelLocked() const { return !IsLevelUnlocked(currentLevelID->Value()); }

bool LevelDatabaseSO::CanUnlockNextLevel() const {
    if (IsCustomerGarageShown()) return IsCurrentCarTuned();
    const LevelData* next = GetNextLevelData();
    return next && next->LevelID == ReachedMax() + 1 && IsCurrentCarTuned();
}

bool LevelDatabaseSO::CanUnlockCurrentLevel() const {
    if (!IsCurrentLevelLocked() || IsCustomerGarageShown()) return false;
    const LevelData* previous = GetPreviousLevelData();
    return previous && previous->LevelID == ReachedMax() && IsTuned(previous);
}

bool LevelDatabaseSO::CanUnlockNextGarage() const {
    if (EventManager::WeekendEventLoaded || LevelDataB.empty()) return false;
    const int garage = GarageOf(currentLevelID->Value());
    const bool isLastOfGarage = GetRealLevelID() % levelsPerGarage == 0;
    const bool isNextUnlocked = garage < GarageOf(reachedMaxLevelID->Value());
    const bool isLastGarage = garage + 1 == GetUniqueLevelCount() / levelsPerGarage;
    return isLastOfGarage && !isNextUnlocked && !isLastGarage && IsCurrentCarTuned();
}

bool LevelDatabaseSO::CanJoinCustomerGarage() const {
    return !EventManager::WeekendEventLoaded && !LevelDataB.empty() && IsTuned(&LevelDataB.back());
}

bool LevelDatabaseSO::CanUnlockCustomerGarage() const {
    return !IsCustomerGarageUnlocked() && CanJoinCustomerGarage();
}

// Selecting and unlocking levels.

void LevelDatabaseSO::UpdateLevelSettings() {
    levelSettingsProvider->SetLevelSettings(
        levelSettings->GetCurrentLevelSettings(currentLevelID->Value(), currentEvent->GetCurrentEventType()));
}

void LevelDatabaseSO::MoveTo(const LevelData& target, Parameter<int>& lastSelected) {
    SaveSystem::SaveLevelParameterAssets(currentLevelID->Value(), carModification->GetCurrentCarSaveKey());
    currentLevelID->SetValue(GetLevelIDOfLevelData(target));
    if (!IsCurrentLevelLocked()) lastSelected->SetValue(currentLevelID->Value());
}

void LevelDatabaseSO::Announce(const LevelData& target, const LevelData* previous) {
    EventManager::CurrentLevelData = &target;
    SaveSystem::SaveCommonParameterAssets();
    settedCurrentLevelData = &target != previous;
}

void LevelDatabaseSO::SetCurrentLevelForDefault(const LevelData& target, const LevelData* current) {
    MoveTo(target, lastSelectedActiveCarID);
    EventManager::ShowIdleWelcome = false;
    Announce(target, current);
}

void LevelDatabaseSO::SetCurrentLevelForEvent(const LevelData& target, const LevelData* current) {
    MoveTo(target, currentEventCarID);
    Announce(target, current);
}

void LevelDatabaseSO::SetCurrentLevelData(const LevelData& target, const LevelData* current) {
    if (EventManager::WeekendEventLoaded) {
        SetCurrentLevelForEvent(target, current);
    } else {
        SetCurrentLevelForDefault(target, current);
    }
    UpdateLevelSettings();
}

void LevelDatabaseSO::SetCurrentLevelDataForRivalry(const LevelData& target) {
    currentLevelID->SetValue(GetLevelIDOfLevelData(target));
    SaveSystem::SaveCommonParameterAssets();
    settedCurrentLevelData = true;
    UpdateLevelSettings();
}

void LevelDatabaseSO::SetCurrentLevelIDToLastActiveCar() {
    if (lastSelectedActiveCarID->Value() < 1) return;
    const LevelData* cached = EventManager::CachedLevelData;
    const bool toCached = EventManager::WeekendEventLoaded && cached;
    currentLevelID->SetValue(toCached ? cached->LevelID : lastSelectedActiveCarID->Value());
    SaveSystem::SaveCommonParameterAssets();
    EventManager::CurrentLevelData = GetCurrentLevelData();
}

void LevelDatabaseSO::UnlockTab(InventorySystem::ItemType tab, FeatureType feature) {
    if (currentLevelID->Value() < tutorialCondition->GetDriverTabConditionValue(tab)) return;
    InventorySystem::InventoryEventManager::UnlockTab(tab);
    featureData->FeatureUnlocked(feature);
}

void LevelDatabaseSO::UnlockCurrentLevel() {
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

// Customer garage.

void LevelDatabaseSO::ChangeMode(LevelMode mode) {
    settedCurrentLevelData = true;
    levelMode->SetValue(mode);
    UpdateLevelSettings();
    SaveSystem::SaveCommonParameterAssets();
    EventManager::CleanLoadedScreens();
    EventManager::LeavedCustomerGarage = mode == LevelMode::MainFunnel;
}

void LevelDatabaseSO::JoinCustomerGarage() { ChangeMode(LevelMode::CustomerGarage); }
void LevelDatabaseSO::LeaveCustomerGarage() { ChangeMode(LevelMode::MainFunnel); }

bool LevelDatabaseSO::IsCustomerGarageUnlocked() const { return customerGarage->CustomerGarageIsUnlocked(); }
void LevelDatabaseSO::UnlockCustomerGarage() { customerGarage->UnlockCustomerGarage(); }
void LevelDatabaseSO::LockCustomerGarage() { customerGarage->LockCustomerGarage(); }

void LevelDatabaseSO::ChangeToNextCustomerGarageLevel() {
    if (!IsCustomerGarageActive()) {
        Log::Error("Cannot change to next customer garage level when not in customer garage mode.");
        return;
    }
    settedCurrentLevelData = true;
    customerGarageLevelID->SetValue(customerGarageLevelID->Value() + 1);
    levelSettings->RollCustomerGarageLevelSettingsID();
    carUpgradeQuestHolder->RollCustomerGarageLevelSettingsID();
    SaveSystem::SaveCommonParameterAssets();
}

// Dungeon.

const LevelData* LevelDatabaseSO::GetCurrentDungeonLevelData() const {
    return RepeatedRow(DungeonLevelData, currentDungeonLevelID->Value());
}

bool LevelDatabaseSO::IsDungeonMaxLevel() const {
    return !FindRow(DungeonLevelData, currentDungeonLevelID->Value() + 1);
}

bool LevelDatabaseSO::CanCompleteDungeonLevel() const { return IsCurrentCarTuned(); }

void LevelDatabaseSO::CompleteDungeonLevel() {
    if (IsDungeonMaxLevel()) return;
    settedCurrentLevelData = true;
    currentDungeonLevelID->SetValue(currentDungeonLevelID->Value() + 1);
    if (reachedMaxDungeonLevelID->Value() < currentDungeonLevelID->Value()) {
        reachedMaxDungeonLevelID->SetValue(currentDungeonLevelID->Value());
    }
    SaveSystem::SaveCommonParameterAssets();
}

// Save keys.

std::string LevelDatabaseSO::GetSaveKeyToDeleteForWeekendEvents(const LevelData* level) const {
    return level ? fmt::format("{}_{}", NameOf(level->CarType), NameOf(level->CarVariantType))
                 : std::string();
}

std::string LevelDatabaseSO::GetUniqueSaveKey(const LevelData* level) const {
    std::string key = GetSaveKeyToDeleteForWeekendEvents(level);
    if (!level) return key;
    if (IsCustomerGarageShown()) {
        key += fmt::format("_{}_{}", NameOf(levelMode->Value()), customerGarageLevelID->Value());
    }
    if (EventManager::DungeonModeActive) key += "_Dungeon";
    return key;
}

}  // namespace Scriptables
