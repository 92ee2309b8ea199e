#pragma once

namespace CollectionBook {

class CollectionBookData;
enum class CollectionEntryPoint;

/// The collection book: rival races by section and car, and which of them the player has won.
class ICollectionBookFunnel {
public:
    virtual ~ICollectionBookFunnel() = default;

    virtual const CollectionBookData& GetDataForEntryPoint(CollectionEntryPoint entryPoint) const = 0;
    /// Whether the player may drive this car's races.
    virtual bool IsLevelUnlocked(CollectionEntryPoint entryPoint, int levelID) = 0;
    virtual bool IsRaceCompleted(CollectionEntryPoint entryPoint, int levelID, int raceFunnelID) = 0;
    /// Won: the race with this id of a car.
    virtual void MarkRaceCompleted(CollectionEntryPoint entryPoint, int levelID, int raceFunnelID) = 0;

    // For developers: every car counts as unlocked, every race as won. Kept over a restart.

    virtual bool TestUnlockAllCars() const = 0;
    virtual void SetTestUnlockAllCars(bool isOn) = 0;
    virtual bool TestAllRacesCompleted() const = 0;
    virtual void SetTestAllRacesCompleted(bool isOn) = 0;
};

}  // namespace CollectionBook
