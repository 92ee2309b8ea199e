#pragma once
#include <span>

#include "core/data/tables/TableAsset.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/interfaces/ILevelDatabaseProvider.h"
#include "core/parameters/GenericParameter.h"

enum class FeatureType;
namespace Events::Interface {
class ICurrentEventProvider;
}
namespace Interfaces {
class ICarModificationProvider;
class ICarUpgradeQuestHolderProvider;
class ICustomerGarageDataProvider;
class IFeatureDataProvider;
class ILevelSettingsProvider;
class ITutorialConditionProvider;
}  // namespace Interfaces
namespace InventorySystem {
enum class ItemType;
}

namespace Scriptables {

class LevelSettingsSO;

/// The lists of levels, and the player's place in them, which is saved at every change.
class LevelDatabaseSO : public TableAsset, public Interfaces::ILevelDatabaseProvider {
public:
    std::vector<LevelData> LevelDataB;             // the main list
    std::vector<LevelData> WeekendEventLevelData;  // sorted by event
    std::vector<LevelData> DungeonLevelData;

    void LoadExcel() override;

    void SetCurrentLevelDataForRivalry(const LevelData& target) override;
    int GetUniqueLevelCount() const override;
    int GetCurrentLevelID() const override;
    LevelList GetLevelDataByTier(CarTier tier) const override;
    void SetCurrentLevelForDefault(const LevelData& target, const LevelData* current) override;
    void SetCurrentLevelForEvent(const LevelData& target, const LevelData* current) override;
    LevelList GetCurrentEventDataList() const override;
    const LevelData* GetCurrentLevelData() const override;
    std::string GetUniqueSaveKey(const LevelData* level) const override;
    std::string GetSaveKeyToDeleteForWeekendEvents(const LevelData* level) const override;
    LevelList GetGarageCars() const override;
    LevelList GetGarageCarsWithoutCurrent() const override;
    int GetRealLevelID() const override;
    int GetCurrentGarageID() const override;
    int GetReachedMaxLevelID() const override { return reachedMaxLevelID->Value(); }
    int GetReachedMaxEventLevelID() const override { return reachedMaxEventLevelID->Value(); }
    int GetLevelIDOfLevelData(const LevelData& level) const override;
    bool SettedCurrentLevelData() const override { return settedCurrentLevelData; }
    void SetSettedCurrentLevelData(bool setted) override { settedCurrentLevelData = setted; }
    const LevelData* LastPlayedLevelData() const override { return lastPlayedLevelData; }
    void SetLastPlayedLevelData(const LevelData* level) override { lastPlayedLevelData = level; }
    const LevelData* GetLevelDataByID(int levelID) const override;
    const LevelData* GetNextLevelData() const override;
    const LevelData* GetPreviousLevelData() const override;
    bool IsCurrentLevelLocked() const override;
    bool IsLevelUnlocked(int levelID) const override;
    bool CanUnlockNextLevel() const override;
    bool CanUnlockCurrentLevel() const override;
    bool CanUnlockNextGarage() const override;
    int GetPreviousLevelID() const override;
    void UnlockCurrentLevel() override;
    void SetCurrentLevelIDToLastActiveCar() override;
    LevelList GetLevelDataListByEventType(EventTypes event) const override;
    void SetCurrentLevelData(const LevelData& target, const LevelData* current) override;
    const LevelData* GetNextGaragesFirstLevelData() const override;
    const LevelData* GetPreviousGaragesFirstLevelData() const override;
    const LevelData* GetGarageFirstLevelData(int garage) const override;
    int GetActiveGarageCount() override;
    bool CanJoinCustomerGarage() const override;
    void JoinCustomerGarage() override;
    void LeaveCustomerGarage() override;
    bool IsCustomerGarageActive() const override;
    int GetCustomerGarageLevelID() const override { return customerGarageLevelID->Value(); }
    bool IsCustomerGarageUnlocked() const override;
    void LockCustomerGarage() override;
    void ChangeToNextCustomerGarageLevel() override;
    int GetCustomerGarageCurrentBaseCarRating() const override;
    LevelMode GetCurrentLevelMode() const override { return levelMode->Value(); }
    const std::vector<LevelData>& GetMainFunnelLevelDataList() const override { return LevelDataB; }
    const LevelData* GetCustomerGarageLevelData() const override;
    const LevelData* GetMainFunnelLastCar() const override;
    bool CanUnlockCustomerGarage() const override;
    void UnlockCustomerGarage() override;
    bool CanCompleteDungeonLevel() const override;
    void CompleteDungeonLevel() override;
    const LevelData* GetCurrentDungeonLevelData() const override;
    int GetCurrentDungeonLevelID() const override { return currentDungeonLevelID->Value(); }
    bool IsDungeonMaxLevel() const override;
    const LevelData* GetLevelDataByCarType(CarType car) const override;
    const LevelData* GetLevelDataByIDFromMainFunnel(int levelID) const override;
    const LevelData* GetLevelDataByID(CollectionBook::CollectionEntryPoint entry, int levelID) const override;

private:
    using Levels = std::span<const LevelData>;
    template <class T>
    using Parameter = Inject<GenericParameter<T>>;

    void Check(const TableCheck& check) const override;

    Levels CurrentList() const;
    Levels LevelsOfCurrentEvent() const;
    int ReachedMax() const;
    bool IsCustomerGarageShown() const;
    const LevelData* NeighbourInGarage(int step) const;
    const LevelData* DungeonCar(int number) const;
    bool IsTuned(const LevelData* level) const;
    bool IsCurrentCarTuned() const;
    void MoveTo(const LevelData& target, Parameter<int>& lastSelected);
    void Announce(const LevelData& target, const LevelData* previous);
    void UpdateLevelSettings();
    void UnlockTab(InventorySystem::ItemType tab, FeatureType feature);
    void ChangeMode(LevelMode mode);

    Parameter<int> currentLevelID{this, "CurrentLevelID"};
    Parameter<int> reachedMaxLevelID{this, "ReachedMaxLevelID"};
    Parameter<int> lastSelectedActiveCarID{this, "LastSelectedActiveCarID"};
    Parameter<int> currentEventCarID{this, "CurrentEventCarId"};
    Parameter<int> reachedMaxEventLevelID{this, "ReachedMaxEventLevelID"};
    Parameter<int> customerGarageLevelID{this, "CustomerGarageLevelID"};
    Parameter<int> currentDungeonLevelID{this, "CurrentDungeonLevelID"};
    Parameter<int> reachedMaxDungeonLevelID{this, "ReachedMaxDungeonLevelID"};
    Parameter<int> garageCount{this, "garageCount"};
    Parameter<LevelMode> levelMode{this, "LevelMode"};
    Parameter<bool> collectionBookRaceActive{this, "CollectionBookRaceActive"};

    Inject<Interfaces::ICarModificationProvider> carModification{this};
    Inject<Events::Interface::ICurrentEventProvider> currentEvent{this};
    Inject<Interfaces::IFeatureDataProvider> featureData{this};
    Inject<Interfaces::ITutorialConditionProvider> tutorialCondition{this};
    Inject<Interfaces::ICustomerGarageDataProvider> customerGarage{this};
    Inject<Interfaces::ICarUpgradeQuestHolderProvider> carUpgradeQuestHolder{this};
    Inject<Interfaces::ILevelSettingsProvider> levelSettingsProvider{this};
    Inject<LevelSettingsSO> levelSettings{this};

    bool settedCurrentLevelData = false;
    const LevelData* lastPlayedLevelData = nullptr;
};

}  // namespace Scriptables
