/*
 * Declares the store of car chests that wait to be opened. Adding one chest is adding a list of
 * one, and the waiting count is the length of what GetNextChests returns, so neither has
 * bookkeeping of its own.
 */
#pragma once
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/IChestManager.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "platform/injection/Inject.h"

namespace ChestSystem {

/// Keeps the queue in the preferences, as two lists of numbers that belong together: the chests, and whether
/// each follows its script.
class ChestManager : public IChestManager, public Injectable {
public:
    // Both lists get exactly one entry, so the chest and its flag end up at the same place in
    // their lists.
    void AddChest(ChestType type, ChestDropType from, bool manipulated) override {
        AddChests({type}, from, {manipulated});
    }
    void AddChests(const std::vector<ChestType>& types, ChestDropType from,
                   const std::vector<bool>& manipulated) override;
    void RemoveChest(size_t place) override;
    void RemoveHighestTierChest() override;
    void ClearChests() override;

    // Counts the list at each call, so there is no second number that could drift from the queue.
    int GetChestCount() const override { return static_cast<int>(GetNextChests().size()); }
    int GetOpenedChestCount() const override { return openedChestCount; }
    int TotalChestCount() const override;
    std::vector<ChestType> GetNextChests() const override;
    std::vector<ChestType> GetNextChestsHigherToLowerTier() const override;
    size_t GetNextPlace() const override;
    std::vector<bool> GetNextManipulations() const override;
    ChestType GetLastAddedChest() const override;
    ChestType GetHighestTierInQueue() const override;

private:
    // Takes both lists at once, since entry i of one describes entry i of the other. Changing one
    // alone would shift the flags to other chests.
    void Store(const std::vector<ChestType>& chests, const std::vector<bool>& manipulations) const;
    /// Each car has a queue of its own while its chests stack.
    std::string Key(const char* start) const;

    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Interfaces::ICarModificationProvider> carModification{this};
    // For analytics.
    Inject<GenericParameter<std::string>> chestTier{this, "chestTier"};
    Inject<GenericParameter<std::string>> chestType{this, "chestType"};
    Inject<GenericParameter<std::string>> chestDropPlace{this, "chestDropPlace"};
    Inject<GenericParameter<int>> carChestCount{this, "carChestCount"};
    // Unlike the waiting count, this can't be worked out from the length of the queue.
    int openedChestCount = 0;
};

}  // namespace ChestSystem
