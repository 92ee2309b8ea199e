#pragma once
#include <string>

#include "core/interfaces/ILevelDatabaseProvider.h"

inline namespace Enums {
enum class CarTier;
enum class GameWorld;
enum class LevelMode;
}  // namespace Enums

namespace Interfaces {

/// Where the player stands: his car, its garage, and what he may unlock next. It is kept.
class ICurrentLevelProvider {
public:
    virtual ~ICurrentLevelProvider() = default;

    // Which car, and in which world. Who needs to know asks here, and never works it out from the mode, the
    // event and the dungeon. The parameter "CurrentLevelID" tells something else: how far the player is on
    // the main list, or among the cars of the weekend; it never holds a customer's number.

    /// Where he drives now. A weekend is a journey from either garage, and the dungeon one from anywhere.
    virtual GameWorld GetWorld() const = 0;
    /// His car there: a row of that world's list. A customer's car is the row of its model in the main list.
    virtual const LevelData* GetCurrentLevelData() const = 0;
    /// The car's number, as the player is told: "CAR 40".
    virtual int GetCurrentLevelID() const = 0;
    /// The number of his main car, as services are told it. For who works for customers, also in a race, in
    /// the dungeon or abroad, that is the last one that he has, whichever he looked at.
    virtual int GetMainCarID() const = 0;
    /// How strong it is without upgrades.
    virtual int GetCurrentBaseCarRating() const = 0;
    /// The number of another car.
    virtual int GetLevelIDOfLevelData(const LevelData& level) const = 0;
    /// Under which key all about a car is kept, wherever the player is now: "5L005_Variant1". The world tells
    /// the main car of a model from the customer's.
    virtual std::string GetCarKey(const LevelData& car, GameWorld world) const = 0;
    /// The key without the number: "L005_Variant1". Empty for no level. While he works in the customers'
    /// garage, the model of his customer's car stands for that car.
    virtual std::string GetUniqueSaveKey(const LevelData* level) const = 0;
    /// For the cars of a weekend event, also those of an old one.
    virtual std::string GetSaveKeyToDeleteForWeekendEvents(const LevelData* level) const = 0;

    /// Whether the rules of the customers' garage hold there. In a weekend they don't, wherever he came from.
    virtual LevelMode GetCurrentLevelMode() const = 0;
    /// The place of the current level in its list, which repeats. -1 when the list is empty.
    virtual int GetRealLevelID() const = 0;
    virtual int GetCurrentGarageID() const = 0;
    virtual const LevelData* GetLevelDataByID(int levelID) const = 0;
    virtual const LevelData* GetLevelDataByCarType(CarType car) const = 0;  // spare

    // His garage.

    virtual LevelList GetGarageCars() const = 0;
    virtual LevelList GetGarageCarsWithoutCurrent() const = 0;  // spare
    /// Those that are unlocked.
    virtual LevelList GetLevelDataByTier(CarTier tier) const = 0;  // spare
    /// Within the garage, from its last level to its first.
    virtual const LevelData* GetNextLevelData() const = 0;
    virtual const LevelData* GetPreviousLevelData() const = 0;
    virtual int GetPreviousLevelID() const = 0;
    virtual const LevelData* GetNextGaragesFirstLevelData() const = 0;
    virtual const LevelData* GetPreviousGaragesFirstLevelData() const = 0;  // spare

    // What is unlocked.

    virtual int GetReachedMaxLevelID() const = 0;
    virtual int GetReachedMaxEventLevelID() const = 0;
    /// His own cars and customers', without his first, which he was given.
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
    /// Notes with which car the player comes into a garage: his own, or a customer's.
    virtual void NoteCar() = 0;
    /// Who has only looked at others goes on with that one.
    virtual void TakeNotedCar() = 0;
};

}  // namespace Interfaces
