#pragma once
#include <string>
#include <vector>

struct LevelData;
enum class EventTypes;
inline namespace Enums {
enum class CarTier;
enum class CarType;
enum class LevelMode;
}  // namespace Enums
namespace CollectionBook {
enum class CollectionEntryPoint;
}

namespace Interfaces {

/// All levels, and where the player stands in them. A level is one car. Ids count from 1; eight levels make a
/// garage, three in a weekend event. What isn't there is none. Every row is handed out as itself, never as a
/// copy, so that two levels can be compared by address.
class ILevelDatabaseProvider {
public:
    using LevelList = std::vector<const LevelData*>;
    virtual ~ILevelDatabaseProvider() = default;

    virtual void SetCurrentLevelDataForRivalry(const LevelData& target) = 0;
    /// The number of levels in the current list: that of the weekend event, else the main one.
    virtual int GetUniqueLevelCount() const = 0;
    /// In the mode that is being played.
    virtual int GetCurrentLevelID() const = 0;
    /// The unlocked cars of the current garage.
    virtual LevelList GetLevelDataByTier(CarTier tier) const = 0;
    virtual void SetCurrentLevelForDefault(const LevelData& target, const LevelData* current) = 0;
    virtual void SetCurrentLevelForEvent(const LevelData& target, const LevelData* current) = 0;
    virtual LevelList GetCurrentEventDataList() const = 0;
    virtual const LevelData* GetCurrentLevelData() const = 0;
    /// The part of save keys that tells one car from another: "H003_Variant2". Empty for no level.
    virtual std::string GetUniqueSaveKey(const LevelData* level) const = 0;
    /// The same whatever the mode.
    virtual std::string GetSaveKeyToDeleteForWeekendEvents(const LevelData* level) const = 0;
    virtual LevelList GetGarageCars() const = 0;
    virtual LevelList GetGarageCarsWithoutCurrent() const = 0;
    /// The place of the current level in its list, which repeats. -1 when the list is empty.
    virtual int GetRealLevelID() const = 0;
    virtual int GetCurrentGarageID() const = 0;
    virtual int GetReachedMaxLevelID() const = 0;
    virtual int GetReachedMaxEventLevelID() const = 0;
    /// In the customer garage all cars have the number of its level.
    virtual int GetLevelIDOfLevelData(const LevelData& level) const = 0;

    /// Whether another level was chosen than the world was built for. The drive button clears it.
    virtual bool SettedCurrentLevelData() const = 0;
    virtual void SetSettedCurrentLevelData(bool setted) = 0;
    virtual const LevelData* LastPlayedLevelData() const = 0;
    virtual void SetLastPlayedLevelData(const LevelData* level) = 0;

    virtual const LevelData* GetLevelDataByID(int levelID) const = 0;
    /// Within the garage, from its last level to its first.
    virtual const LevelData* GetNextLevelData() const = 0;
    virtual const LevelData* GetPreviousLevelData() const = 0;
    virtual bool IsCurrentLevelLocked() const = 0;
    virtual bool IsLevelUnlocked(int levelID) const = 0;
    virtual bool CanUnlockNextLevel() const = 0;
    virtual bool CanUnlockCurrentLevel() const = 0;
    virtual bool CanUnlockNextGarage() const = 0;
    virtual int GetPreviousLevelID() const = 0;
    virtual void UnlockCurrentLevel() = 0;
    virtual void SetCurrentLevelIDToLastActiveCar() = 0;
    virtual LevelList GetLevelDataListByEventType(EventTypes event) const = 0;
    /// Selects a level. `current` is the one that was.
    virtual void SetCurrentLevelData(const LevelData& target, const LevelData* current) = 0;
    virtual const LevelData* GetNextGaragesFirstLevelData() const = 0;
    virtual const LevelData* GetPreviousGaragesFirstLevelData() const = 0;
    /// Garages count from 1.
    virtual const LevelData* GetGarageFirstLevelData(int garage) const = 0;
    /// How many garages the player has reached, which it also notes for analytics.
    virtual int GetActiveGarageCount() = 0;

    // The customer garage goes on without end, with the cars of the main list.

    virtual bool CanJoinCustomerGarage() const = 0;
    virtual void JoinCustomerGarage() = 0;
    virtual void LeaveCustomerGarage() = 0;
    virtual bool IsCustomerGarageActive() const = 0;
    virtual int GetCustomerGarageLevelID() const = 0;
    virtual bool IsCustomerGarageUnlocked() const = 0;
    virtual void LockCustomerGarage() = 0;
    virtual void ChangeToNextCustomerGarageLevel() = 0;
    virtual int GetCustomerGarageCurrentBaseCarRating() const = 0;
    virtual LevelMode GetCurrentLevelMode() const = 0;
    virtual const std::vector<LevelData>& GetMainFunnelLevelDataList() const = 0;
    virtual const LevelData* GetCustomerGarageLevelData() const = 0;
    virtual const LevelData* GetMainFunnelLastCar() const = 0;
    virtual bool CanUnlockCustomerGarage() const = 0;
    virtual void UnlockCustomerGarage() = 0;

    virtual bool CanCompleteDungeonLevel() const = 0;
    virtual void CompleteDungeonLevel() = 0;
    virtual const LevelData* GetCurrentDungeonLevelData() const = 0;
    virtual int GetCurrentDungeonLevelID() const = 0;
    virtual bool IsDungeonMaxLevel() const = 0;

    virtual const LevelData* GetLevelDataByCarType(CarType car) const = 0;
    virtual const LevelData* GetLevelDataByIDFromMainFunnel(int levelID) const = 0;
    /// The car of a race in the collection book.
    virtual const LevelData* GetLevelDataByID(CollectionBook::CollectionEntryPoint entry,
                                              int levelID) const = 0;
};

}  // namespace Interfaces
