#pragma once
#include <vector>

#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

enum class ChestDropType;
enum class ChestType;

namespace ChestSystem {

/// The queue of chests with car parts that the player has earned and not yet opened. That of the driver's
/// chests is behind `InventorySystem::InventoryEventManager`.
class IChestManager {
public:
    virtual ~IChestManager() = default;

    /// `manipulated`: the first card follows the script of the chest.
    virtual void AddChest(ChestType type, ChestDropType from, bool manipulated) = 0;
    virtual void AddChests(const std::vector<ChestType>& types, ChestDropType from,
                           const std::vector<bool>& manipulated) = 0;
    virtual void RemoveChest(size_t place = 0) = 0;  // from the oldest, 0
    virtual void RemoveHighestTierChest() = 0;       // spare
    virtual void ClearChests() = 0;

    virtual int GetChestCount() const = 0;
    /// How many came last.
    virtual int GetOpenedChestCount() const = 0;  // spare
    /// How many there have ever been, as quests count them.
    virtual int TotalChestCount() const = 0;
    virtual std::vector<ChestType> GetNextChests() const = 0;                   // the oldest first
    virtual std::vector<ChestType> GetNextChestsHigherToLowerTier() const = 0;  // spare
    /// Of the chest that opens next: the oldest, or where they stack the best. For an empty queue 0.
    virtual size_t GetNextPlace() const = 0;
    virtual std::vector<bool> GetNextManipulations() const = 0;
    /// `COMMON` for an empty queue, both.
    virtual ChestType GetLastAddedChest() const = 0;  // spare
    virtual ChestType GetHighestTierInQueue() const = 0;
    static bool IsChestTierHigher(ChestType chestA, ChestType chestB) { return chestA > chestB; }

    PER_GAME inline static Event<int> OnChestCountChanged;
};

}  // namespace ChestSystem
