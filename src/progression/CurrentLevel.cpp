/*
 * Keeps track of which car is current, which world it belongs to and which cars may be selected or
 * unlocked. GetWorld turns the hub's flags into one world, and most questions about the current
 * car go through it. The weekend event has its own list, progress and garage size, so the same
 * number can mean another car there. Changes go from the parameter CurrentLevelID to
 * Hub::CurrentLevelData and the save, and only then to the level settings, which are chosen by
 * that number.
 */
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

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;

INSTALLER(CurrentLevelInstaller) { container.Bind<Interfaces::ICurrentLevelProvider>().New<CurrentLevel>(); }

namespace {

int GarageSize() { return Hub::WeekendEventLoaded ? levelsPerEventGarage : levelsPerGarage; }

}  // namespace

int CurrentLevel::ReachedMax() const {
    return Hub::WeekendEventLoaded ? reachedMaxEventLevelID->Value() : reachedMaxLevelID->Value();
}

// Which car, and in which world.

GameWorld CurrentLevel::GetWorld() const {
    // The order decides when several flags are set: a race from the collection book counts as such
    // even while a weekend event is loaded.
    if (collectionBookRaceActive->Value()) return GameWorld::CollectionBook;
    if (Hub::DungeonModeActive) return GameWorld::Dungeon;
    if (Hub::WeekendEventLoaded) return GameWorld::Weekend;
    return customerGarageData->IsCustomerGarageActive() ? GameWorld::CustomersGarage : GameWorld::MainGarages;
}

const LevelData* CurrentLevel::GetCurrentLevelData() const {
    switch (GetWorld()) {
        case GameWorld::CollectionBook:
            return levelDatabase->GetLevelDataByID(Hub::CollectionBookCurrentEntryPoint,
                                                   currentLevelID->Value());
        case GameWorld::Dungeon:
            return dungeonData->GetCurrentDungeonLevelData();
        case GameWorld::Weekend:
            return CurrentEventCar();
        case GameWorld::CustomersGarage:
            return customerGarageData->GetCurrentLevelData();
        case GameWorld::MainGarages:
            break;
    }
    return RepeatedRow(levelDatabase->GetMainFunnelLevelDataList(), currentLevelID->Value());
}

const LevelData* CurrentLevel::CurrentEventCar() const {
    const std::span levels = levelDatabase->GetCurrentList();
    const int last = static_cast<int>(levels.size()) - 1;
    // IDs begin at 1 and places at 0. With 5 cars, ID 1 gives place 0, and ID 9 stays at the last,
    // place 4. An empty list answers null, with an error in the log only if an event is running.
    if (last >= 0) return &levels[std::clamp(currentLevelID->Value() - 1, 0, last)];
    if (const ActiveEventInstance* event = currentEvent->GetCurrentEventInstance()) {
        Log::Error(" [LevelDatabaseSO] No level data found for the current event type: {}",
                   NameOf(event->EventType));
    }
    return nullptr;
}

int CurrentLevel::GetCurrentLevelID() const {
    switch (GetWorld()) {
        case GameWorld::Dungeon:
            return dungeonData->GetCurrentDungeonLevelID();
        case GameWorld::CustomersGarage:
            return customerGarageData->GetCustomerGarageLevelID();
        default:
            return currentLevelID->Value();
    }
}

int CurrentLevel::GetMainCarID() const {
    // For a race on the ladder or from the book he leaves their garage.
    const bool isForCustomers =
        customerGarageData->IsCustomerGarageActive() || Hub::LoadCustomerGarageAfterRivalRace;
    // While he serves customers, the main car is the furthest one reached, not the one selected
    // last.
    return (isForCustomers ? reachedMaxLevelID : lastSelectedActiveCarID)->Value();
}

int CurrentLevel::GetCurrentBaseCarRating() const {
    if (IsInCustomersGarage()) return customerGarageData->GetCurrentBaseCarRating();
    const LevelData* car = GetCurrentLevelData();
    return car ? car->BaseCarRating : 0;
}

/// No two lists have a car in common, but the customers bring the models of the main one.
GameWorld CurrentLevel::WorldOf(const LevelData& car) const {
    // Goes by the type of the car and not by the hub's flags, so it also answers for cars that
    // aren't current. Dungeon cars are sought first, and what is in neither list counts as a
    // weekend car.
    if (FindCar(levelDatabase->GetDungeonLevelDataList(), car.CarType)) return GameWorld::Dungeon;
    if (!FindCar(levelDatabase->GetMainFunnelLevelDataList(), car.CarType)) return GameWorld::Weekend;
    if (!customerGarageData->IsCustomerGarageActive()) return GameWorld::MainGarages;
    // The same model can stand in both garages. It counts as the customers' only while their
    // garage is active and their current car is of this type.
    const LevelData* customersCar = customerGarageData->GetCurrentLevelData();
    return customersCar && customersCar->CarType == car.CarType ? GameWorld::CustomersGarage
                                                                : GameWorld::MainGarages;
}

int CurrentLevel::NumberOf(const LevelData& car, GameWorld world) const {
    // A customer's car goes by its number in the customers' garage, because its row may share the
    // model of a main car.
    return world == GameWorld::CustomersGarage ? customerGarageData->GetCustomerGarageLevelID() : car.LevelID;
}

int CurrentLevel::GetLevelIDOfLevelData(const LevelData& level) const {
    return NumberOf(level, WorldOf(level));
}

std::string CurrentLevel::GetCarKey(const LevelData& car, GameWorld world) const {
    // The number stands right before the key with nothing between. For a customer's car it comes
    // at both ends.
    return std::to_string(NumberOf(car, world)) + KeyOf(car, world);
}

std::string CurrentLevel::GetUniqueSaveKey(const LevelData* level) const {
    return level ? KeyOf(*level, WorldOf(*level)) : std::string();
}

// Main and weekend cars have the bare model as their key, which is enough as their lists share no
// car. Customers bring main models, so their keys also carry the mode and the number: two visits
// with the same model, as numbers 4 and 9, stay apart.
std::string CurrentLevel::KeyOf(const LevelData& car, GameWorld world) const {
    const std::string model = fmt::format("{}_{}", NameOf(car.CarType), NameOf(car.CarVariantType));
    switch (world) {
        case GameWorld::CustomersGarage:
            return fmt::format("{}_{}_{}", model, NameOf(LevelMode::CustomerGarage), NumberOf(car, world));
        case GameWorld::Dungeon:
            return model + "_Dungeon";
        default:
            return model;
    }
}

// The lists.

int CurrentLevel::GetRealLevelID() const {
    const LevelData* car = OwnCar();
    // The place in the list, counted from 1, taken from the distance between two pointers. That
    // holds only because OwnCar picks its row from this very list. Without a car the answer is -1.
    return car ? static_cast<int>(car - levelDatabase->GetCurrentList().data()) + 1 : -1;
}

int CurrentLevel::GetCurrentGarageID() const {
    const int level = GetRealLevelID();
    // GarageOf counts from 0, this ID from 1.
    return level < 0 ? -1 : GarageOf(level) + 1;
}

const LevelData* CurrentLevel::GetLevelDataByID(int levelID) const {
    // In the customers' garage the ID isn't looked at: the only car there is the current one.
    return IsInCustomersGarage() ? customerGarageData->GetCurrentLevelData()
                                 : FindRow(levelDatabase->GetCurrentList(), levelID);
}

const LevelData* CurrentLevel::GetLevelDataByCarType(CarType car) const {
    return IsInCustomersGarage() ? customerGarageData->GetCurrentLevelData()
                                 : FindCar(levelDatabase->GetCurrentList(), car);
}

// The garage of the current level.

LevelList CurrentLevel::GetGarageCars() const {
    const int size = GarageSize();
    // With garages of five, levels 6 to 10 give (level - 1) / 5 = 1. The place of the current car
    // is compared with the LevelID of the rows, so row n has to carry LevelID n.
    const int garage = (GetRealLevelID() - 1) / size;
    LevelList cars;
    for (const LevelData& level : levelDatabase->GetCurrentList()) {
        if ((level.LevelID - 1) / size == garage) cars.push_back(&level);
    }
    // The pointers lead into the list itself, so they last no longer than its rows.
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
    // The neighbours go round within the garage and never leave it. With garages of five, a step
    // of -1 from level 6 has place 0 and gives 6 - 0 + (0 - 1 + 5) % 5 = 10, and a step of 1 from
    // 10 gives 6. Adding size keeps the remainder from going below zero.
    const int place = (level - 1) % size;
    return FindRow(levels, level - place + (place + step + size) % size);
}

const LevelData* CurrentLevel::GetNextLevelData() const { return NeighbourInGarage(1); }

const LevelData* CurrentLevel::GetPreviousLevelData() const { return NeighbourInGarage(-1); }

int CurrentLevel::GetPreviousLevelID() const {
    const LevelData* previous = GetPreviousLevelData();
    // Levels begin at 1, so 0 means that there is none before it.
    return previous ? GetLevelIDOfLevelData(*previous) : 0;
}

const LevelData* CurrentLevel::GetNextGaragesFirstLevelData() const {
    return FindRow(levelDatabase->GetCurrentList(), FirstLevelOf(GarageOf(GetRealLevelID()) + 1));
}

const LevelData* CurrentLevel::GetPreviousGaragesFirstLevelData() const {
    return FindRow(levelDatabase->GetCurrentList(), FirstLevelOf(GarageOf(GetRealLevelID()) - 1));
}

int CurrentLevel::GetUnlockedCarCount() const {
    const int customersCars = customerGarageData->GetCustomerGarageLevelID() - 1;
    // The level reached counts one car too many on either side, hence the two -1. The customers'
    // garage adds one when it is unlocked: main level 5 and customers' level 3 make 4 + 2 + 1 = 7.
    return reachedMaxLevelID->Value() - 1 + customersCars + customerGarageData->CustomerGarageIsUnlocked();
}

int CurrentLevel::GetActiveGarageCount() const {
    const int level = reachedMaxLevelID->Value();
    return level <= 0 ? 0 : GarageOf(level) + 1;
}

// What the player may unlock: a level once the one before it is tuned.

bool CurrentLevel::IsTuned(const LevelData* level) const {
    // No car counts as not tuned, so callers may pass on a search that found nothing.
    return level && carModification->IsAllTuningCompleted(*level);
}

bool CurrentLevel::IsCurrentCarTuned() const { return IsTuned(carModification->GetCurrentLevelData()); }

// ReachedMax follows the event, so during a weekend event the ID is measured against the event's
// progress.
bool CurrentLevel::IsLevelUnlocked(int levelID) const { return ReachedMax() >= levelID; }

bool CurrentLevel::IsCurrentLevelLocked() const { return !IsLevelUnlocked(currentLevelID->Value()); }

bool CurrentLevel::CanUnlockNextLevel() const {
    if (IsInCustomersGarage()) return IsCurrentCarTuned();
    const LevelData* next = GetNextLevelData();
    // After the last car of a garage the next is its first again, which isn't one above the
    // highest reached. That step belongs to CanUnlockNextGarage.
    return next && next->LevelID == ReachedMax() + 1 && IsCurrentCarTuned();
}

bool CurrentLevel::CanUnlockCurrentLevel() const {
    if (!IsCurrentLevelLocked() || IsInCustomersGarage()) return false;
    const LevelData* previous = GetPreviousLevelData();
    // He looks at a locked car whose neighbour is the highest one reached: with 3 reached and 4 on
    // show, car 3 must be tuned. The first car of a garage has the last of the same garage before
    // it, so it can't be unlocked this way.
    return previous && previous->LevelID == ReachedMax() && IsTuned(previous);
}

bool CurrentLevel::CanUnlockNextGarage() const {
    if (Hub::WeekendEventLoaded || levelDatabase->GetMainFunnelLevelDataList().empty()) return false;
    const int garage = GarageOf(currentLevelID->Value());
    const bool isLastOfGarage = GetRealLevelID() % levelsPerGarage == 0;
    const bool isNextUnlocked = garage < GarageOf(reachedMaxLevelID->Value());
    // GarageOf counts from 0, hence the + 1. With garages of five and 20 levels, level 20 lies in
    // garage 3, and 3 + 1 = 20 / 5 makes it the last. At level 10, with 10 the highest reached,
    // the next garage is open to him once the car is tuned.
    const bool isLastGarage = garage + 1 == levelDatabase->GetUniqueLevelCount() / levelsPerGarage;
    return isLastOfGarage && !isNextUnlocked && !isLastGarage && IsCurrentCarTuned();
}

// Selecting and unlocking levels.

void CurrentLevel::UpdateLevelSettings() {
    levelSettings->SetLevelSettings(levelSettingsSo->GetCurrentLevelSettings(
        currentLevelID->Value(), currentEvent->GetCurrentEventType()));
}

/// What "CurrentLevelID" says of a car. In the customers' garage it stays that of the last main car.
int CurrentLevel::PlaceOnList(const LevelData& target) const {
    return IsInCustomersGarage() ? lastSelectedActiveCarID->Value() : target.LevelID;
}

void CurrentLevel::MoveTo(const LevelData& target, Parameter<int>& lastSelected) {
    // Saved first, while CurrentLevelID still names the car that is being left.
    SaveSystem::SaveLevelParameterAssets();
    currentLevelID->SetValue(PlaceOnList(target));
    // A locked car may be looked at, but it doesn't become the one to come back to.
    if (!IsCurrentLevelLocked()) lastSelected->SetValue(currentLevelID->Value());
}

void CurrentLevel::Announce(const LevelData& target, const LevelData* previous) {
    Hub::CurrentLevelData = &target;
    SaveSystem::SaveCommonParameterAssets();
    // Compares addresses: the same row again is no change, and any row is one when there was none
    // before.
    settedCurrentLevelData = &target != previous;
}

void CurrentLevel::SetCurrentLevelForDefault(const LevelData& target, const LevelData* current) {
    MoveTo(target, lastSelectedActiveCarID);
    Hub::ShowIdleWelcome = false;
    Announce(target, current);
}

void CurrentLevel::SetCurrentLevelForEvent(const LevelData& target, const LevelData* current) {
    MoveTo(target, currentEventCarID);
    Announce(target, current);
}

void CurrentLevel::SetCurrentLevelData(const LevelData& target, const LevelData* current) {
    if (Hub::WeekendEventLoaded) {
        SetCurrentLevelForEvent(target, current);
    } else {
        SetCurrentLevelForDefault(target, current);
    }
    // Last, because the settings are chosen by the level ID that was just set.
    UpdateLevelSettings();
}

void CurrentLevel::SetCurrentLevelDataForRivalry(const LevelData& target) {
    // Leaves lastSelectedActiveCarID and Hub::CurrentLevelData as they are, so
    // SetCurrentLevelIDToLastActiveCar can still find the way back.
    currentLevelID->SetValue(PlaceOnList(target));
    SaveSystem::SaveCommonParameterAssets();
    settedCurrentLevelData = true;
    UpdateLevelSettings();
}

void CurrentLevel::SetCurrentLevelIDToLastActiveCar() {
    // Below 1 no car has been selected yet, and the current one stays.
    if (lastSelectedActiveCarID->Value() < 1) return;
    const LevelData* cached = Hub::CachedLevelData;
    const bool toCached = Hub::WeekendEventLoaded && cached;
    currentLevelID->SetValue(toCached ? cached->LevelID : lastSelectedActiveCarID->Value());
    SaveSystem::SaveCommonParameterAssets();
    // Looked up only now, since GetCurrentLevelData reads the ID set above.
    Hub::CurrentLevelData = GetCurrentLevelData();
}

const LevelData* CurrentLevel::OwnCar() const {
    // The car on the current list even while a customer's, a dungeon's or the book's is being
    // driven. GetCurrentLevelData would answer with that one.
    return RepeatedRow(levelDatabase->GetCurrentList(), currentLevelID->Value());
}

void CurrentLevel::NoteCar() {
    lastPlayedLevelData = GetCurrentLevelData();
    // Both the car and the garage are noted, because in the customers' garage CurrentLevelID still
    // tells of a main car and wouldn't show where he was.
    notedCar = OwnCar();
    wasForCustomers = IsInCustomersGarage();
}

void CurrentLevel::TakeNotedCar() {
    const bool isForCustomers = IsInCustomersGarage();
    // Who has it already must not seem to change cars: offers would go, and others come.
    if (!notedCar || (OwnCar() == notedCar && isForCustomers == wasForCustomers)) return;
    if (isForCustomers) {
        // Has to come before the change of car. In the customers' garage PlaceOnList would answer
        // with the last main car instead of the noted one.
        customerGarageData->LeaveCustomerGarage();
        Hub::LoadParameterAssets();
    }
    const LevelData* shown = GetCurrentLevelData();
    if (notedCar != shown) SetCurrentLevelData(*notedCar, shown);
    // Joins again only after the main car is set, so that CurrentLevelID holds the noted car
    // behind the customers' one.
    if (wasForCustomers) customerGarageData->JoinCustomerGarage();
    Hub::LoadParameterAssets();
}

void CurrentLevel::UnlockTab(InventorySystem::ItemType tab, FeatureType feature) {
    // The tab opens from this level on. Nothing here remembers that it was opened, so it is asked
    // for again with each later level.
    if (currentLevelID->Value() < tutorialCondition->GetDriverTabConditionValue(tab)) return;
    InventorySystem::InventoryEventManager::UnlockTab(tab);
    featureData->FeatureUnlocked(feature);
}

void CurrentLevel::UnlockCurrentLevel() {
    const int level = currentLevelID->Value();
    if (Hub::WeekendEventLoaded) {
        // An event car that was reached before changes nothing. On the main list such a car skips
        // only the part about new cars and is still selected and announced.
        if (reachedMaxEventLevelID->Value() >= level) return;
        reachedMaxEventLevelID->SetValue(level);
        currentEventCarID->SetValue(level);
        Hub::NewCarUnlocked();
        SaveSystem::SaveCommonParameterAssets();
        return;
    }
    if (reachedMaxLevelID->Value() < level) {
        reachedMaxLevelID->SetValue(level);
        // Needs the new reachedMaxLevelID, from which GetActiveGarageCount works. The newest
        // garage has the number of garages as its ID.
        garageCount->SetValue(GetActiveGarageCount());
        garageID->SetValue(GetActiveGarageCount());
        Hub::NewCarUnlocked();
    }
    lastSelectedActiveCarID->SetValue(level);
    UnlockTab(InventorySystem::ItemType::HatTab, FeatureType::HatTab);
    UnlockTab(InventorySystem::ItemType::AccessoriesTab, FeatureType::AccessoriesTab);
    Hub::ShowIdleWelcome = true;
    Hub::CurrentLevelData = GetCurrentLevelData();
    SaveSystem::SaveCommonParameterAssets();
    // Comes last, so that whoever hears it finds the new car in the hub and the progress already
    // handed to the save.
    Hub::LevelIncreased();
}
