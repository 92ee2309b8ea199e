#pragma once
#include <string>

#include "core/interfaces/ILevelDatabaseProvider.h"

inline namespace Enums {
enum class CarTier;
enum class LevelMode;
}  // namespace Enums

namespace Interfaces {

/// Where the player stands: his car, its garage, and what he may unlock next. It is kept.
class ICurrentLevelProvider {
public:
    virtual ~ICurrentLevelProvider() = default;

    virtual const LevelData* GetCurrentLevelData() const = 0;
    /// In the mode that is being played.
    virtual int GetCurrentLevelID() const = 0;
    virtual LevelMode GetCurrentLevelMode() const = 0;
    /// The place of the current level in its list, which repeats. -1 when the list is empty.
    virtual int GetRealLevelID() const = 0;
    virtual int GetCurrentGarageID() const = 0;
    /// In the customer garage all cars have the number of its level.
    virtual int GetLevelIDOfLevelData(const LevelData& level) const = 0;
    virtual const LevelData* GetLevelDataByID(int levelID) const = 0;
    virtual const LevelData* GetLevelDataByCarType(CarType car) const = 0;
    /// The part of save keys that tells one car from another: "H003_Variant2". Empty for no level.
    virtual std::string GetUniqueSaveKey(const LevelData* level) const = 0;
    /// The same whatever the mode.
    virtual std::string GetSaveKeyToDeleteForWeekendEvents(const LevelData* level) const = 0;

    // His garage.

    virtual LevelList GetGarageCars() const = 0;
    virtual LevelList GetGarageCarsWithoutCurrent() const = 0;
    /// Those that are unlocked.
    virtual LevelList GetLevelDataByTier(CarTier tier) const = 0;
    /// Within the garage, from its last level to its first.
    virtual const LevelData* GetNextLevelData() const = 0;
    virtual const LevelData* GetPreviousLevelData() const = 0;
    virtual int GetPreviousLevelID() const = 0;
    virtual const LevelData* GetNextGaragesFirstLevelData() const = 0;
    virtual const LevelData* GetPreviousGaragesFirstLevelData() const = 0;

    // What is unlocked.

    virtual int GetReachedMaxLevelID() const = 0;
    virtual int GetReachedMaxEventLevelID() const = 0;
    /// His own cars and customers', without the first of each, which he was given.
    virtual int GetUnlockedCarCount() const = 0;
    /// How many garages the player has reached.
    virtual int GetActiveGarageCount() const = 0;
    virtual bool IsLevelUnlocked(int levelID) const = 0;
    virtual bool IsCurrentLevelLocked() const = 0;
    virtual bool CanUnlockNextLevel() const = 0;
    virtual bool CanUnlockCurrentLevel() const = 0;
    virtual bool CanUnlockNextGarage() const = 0;
    virtual void UnlockCurrentLevel() = 0;

    // Selecting a level. `current` is the one that was.

    virtual void SetCurrentLevelData(const LevelData& target, const LevelData* current) = 0;
    virtual void SetCurrentLevelForDefault(const LevelData& target, const LevelData* current) = 0;
    virtual void SetCurrentLevelForEvent(const LevelData& target, const LevelData* current) = 0;
    virtual void SetCurrentLevelDataForRivalry(const LevelData& target) = 0;
    virtual void SetCurrentLevelIDToLastActiveCar() = 0;
    /// Takes the settings of the current level, after its number or the mode have changed.
    virtual void UpdateLevelSettings() = 0;
    /// Whether another level was chosen than the world was built for. The drive button clears it.
    virtual bool SettedCurrentLevelData() const = 0;
    virtual void SetSettedCurrentLevelData(bool setted) = 0;
    virtual const LevelData* LastPlayedLevelData() const = 0;
    virtual void SetLastPlayedLevelData(const LevelData* level) = 0;
};

}  // namespace Interfaces
