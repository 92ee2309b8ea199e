/*
 * Answers where the player stands among the levels, which car, world and garage that means and
 * what is unlocked, and moves the player to another level. The place is held in parameters
 * injected by string name, some of which other classes inject too, while the plain fields at the
 * end last only as long as the object. GetWorld is asked anew whenever the mode is needed, so the
 * mode follows the world without being stored. Levels are mostly handed out as pointers, and these
 * can be null.
 */
#pragma once
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Levels.h"
#include "platform/injection/Inject.h"

// Declared without its values, which is enough to pass it by value to UnlockTab. Such a
// declaration fixes the underlying type as int, so the full definition must not choose another
// one.
enum class FeatureType;
namespace Events::Interface {
class ICurrentEventProvider;
}
namespace Interfaces {
class ICarModificationProvider;
class ICustomerGarageDataProvider;
class IDungeonDataProvider;
class IFeatureDataProvider;
class ILevelSettingsProvider;
class ITutorialConditionProvider;
}  // namespace Interfaces
namespace InventorySystem {
enum class ItemType;
}
namespace Scriptables {
class LevelSettingsSO;
}

/// The player's place in the lists of levels, which is saved at every change.
class CurrentLevel : public Interfaces::ICurrentLevelProvider, public Injectable {
public:
    GameWorld GetWorld() const override;
    const LevelData* GetCurrentLevelData() const override;
    int GetCurrentLevelID() const override;
    int GetMainCarID() const override;
    int GetCurrentBaseCarRating() const override;
    int GetLevelIDOfLevelData(const LevelData& level) const override;
    std::string GetCarKey(const LevelData& car, GameWorld world) const override;
    std::string GetUniqueSaveKey(const LevelData* level) const override;
    // Builds the key as if the car stood in the Weekend world, whatever GetWorld says at the
    // moment. A null level gives an empty string instead of a key, so callers have to expect one.
    std::string GetSaveKeyToDeleteForWeekendEvents(const LevelData* level) const override {
        return level ? KeyOf(*level, GameWorld::Weekend) : std::string();
    }
    // Only the customers' garage has a mode of its own; any other world, Weekend included, counts
    // as MainFunnel.
    LevelMode GetCurrentLevelMode() const override {
        return IsInCustomersGarage() ? LevelMode::CustomerGarage : LevelMode::MainFunnel;
    }
    int GetRealLevelID() const override;
    int GetCurrentGarageID() const override;
    const LevelData* GetLevelDataByID(int levelID) const override;
    const LevelData* GetLevelDataByCarType(CarType car) const override;
    LevelList GetGarageCars() const override;
    LevelList GetGarageCarsWithoutCurrent() const override;
    LevelList GetLevelDataByTier(CarTier tier) const override;
    const LevelData* GetNextLevelData() const override;
    const LevelData* GetPreviousLevelData() const override;
    int GetPreviousLevelID() const override;
    const LevelData* GetNextGaragesFirstLevelData() const override;
    const LevelData* GetPreviousGaragesFirstLevelData() const override;
    // Reads the main number whatever the world is. The number for events is a separate parameter
    // with its own getter.
    int GetReachedMaxLevelID() const override { return reachedMaxLevelID->Value(); }
    int GetReachedMaxEventLevelID() const override { return reachedMaxEventLevelID->Value(); }
    int GetUnlockedCarCount() const override;
    int GetActiveGarageCount() const override;
    bool IsLevelUnlocked(int levelID) const override;
    bool IsCurrentLevelLocked() const override;
    bool CanUnlockNextLevel() const override;
    bool CanUnlockCurrentLevel() const override;
    bool CanUnlockNextGarage() const override;
    void UnlockCurrentLevel() override;
    void SetCurrentLevelData(const LevelData& target, const LevelData* current) override;
    void SetCurrentLevelForDefault(const LevelData& target, const LevelData* current) override;
    void SetCurrentLevelForEvent(const LevelData& target, const LevelData* current) override;
    void SetCurrentLevelDataForRivalry(const LevelData& target) override;
    void SetCurrentLevelIDToLastActiveCar() override;
    void UpdateLevelSettings() override;
    bool SettedCurrentLevelData() const override { return settedCurrentLevelData; }
    void SetSettedCurrentLevelData(bool setted) override { settedCurrentLevelData = setted; }
    // Null until a level has been set. Only the pointer is kept, so the level data must outlive
    // its use here.
    const LevelData* LastPlayedLevelData() const override { return lastPlayedLevelData; }
    void SetLastPlayedLevelData(const LevelData* level) override { lastPlayedLevelData = level; }
    void NoteCar() override;
    void TakeNotedCar() override;

private:
    template <class T>
    using Parameter = Inject<GenericParameter<T>>;

    int ReachedMax() const;
    bool IsInCustomersGarage() const { return GetWorld() == GameWorld::CustomersGarage; }
    GameWorld WorldOf(const LevelData& car) const;
    int NumberOf(const LevelData& car, GameWorld world) const;
    std::string KeyOf(const LevelData& car, GameWorld world) const;
    const LevelData* CurrentEventCar() const;
    const LevelData* OwnCar() const;
    int PlaceOnList(const LevelData& target) const;
    const LevelData* NeighbourInGarage(int step) const;
    bool IsTuned(const LevelData* level) const;
    bool IsCurrentCarTuned() const;
    // The caller picks the parameter that goes with the move, and it comes by reference because an
    // Inject member is meant, not a copy.
    void MoveTo(const LevelData& target, Parameter<int>& lastSelected);
    void Announce(const LevelData& target, const LevelData* previous);
    void UnlockTab(InventorySystem::ItemType tab, FeatureType feature);

    // The rewards screen and the analytics initializer inject this same name, so a rename has to
    // be made in all of them.
    Parameter<int> currentLevelID{this, "CurrentLevelID"};
    Parameter<int> reachedMaxLevelID{this, "ReachedMaxLevelID"};
    Parameter<int> lastSelectedActiveCarID{this, "LastSelectedActiveCarID"};
    // Ends in "Id" where its neighbours end in "ID". The string is the key, so the spelling must
    // stay.
    Parameter<int> currentEventCarID{this, "CurrentEventCarId"};
    Parameter<int> reachedMaxEventLevelID{this, "ReachedMaxEventLevelID"};
    Parameter<int> garageCount{this, "garageCount"};  // for analytics, and the next one, too
    // AnalyticsEventInitializer also writes this name: it sets 1 on the first start, when the
    // current level is 1.
    Parameter<int> garageID{this, "garageID"};
    Parameter<bool> collectionBookRaceActive{this, "CollectionBookRaceActive"};

    Inject<Interfaces::ILevelDatabaseProvider> levelDatabase{this};
    Inject<Interfaces::ICustomerGarageDataProvider> customerGarageData{this};
    Inject<Interfaces::IDungeonDataProvider> dungeonData{this};
    Inject<Interfaces::ICarModificationProvider> carModification{this};
    Inject<Events::Interface::ICurrentEventProvider> currentEvent{this};
    Inject<Interfaces::IFeatureDataProvider> featureData{this};
    Inject<Interfaces::ITutorialConditionProvider> tutorialCondition{this};
    Inject<Interfaces::ILevelSettingsProvider> levelSettings{this};
    Inject<Scriptables::LevelSettingsSO> levelSettingsSo{this};

    // A plain field and not a parameter, so it is false again in each new object.
    bool settedCurrentLevelData = false;
    const LevelData* lastPlayedLevelData = nullptr;
    const LevelData* notedCar = nullptr;  // his own, also while he works for customers
    bool wasForCustomers = false;
};
