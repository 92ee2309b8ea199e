/*
 * Gives fixed answers to eight interfaces, so that code depending on them can run with nothing
 * behind them. Most questions get false, 0, null or an empty list, and the calls that save, load,
 * delete or unlock do nothing, so no call changes a later answer. Only two fields do: `event` in
 * `Events` and `completed` in `Tunings`. Callers have to expect null wherever a pointer is
 * returned.
 */
#pragma once
#include "core/data/ActiveEventInstance.h"
#include "core/interfaces/ICarCustomizationHolder.h"
#include "core/interfaces/ICarTuningHolderProvider.h"
#include "core/interfaces/ICarUpgradeQuestHolderProvider.h"
#include "core/interfaces/ICurrentEventProvider.h"
#include "core/interfaces/IFeatureDataProvider.h"
#include "core/interfaces/ITuningCostHolderProvider.h"
#include "core/interfaces/ITutorialConditionProvider.h"
#include "core/interfaces/IVaultData.h"

/// Answers for parts of the game that are still to come: no event runs, nothing is unlocked, no car has steps
/// of tuning. Each goes when its part binds the real one.
namespace StandIns {

// The base needs its leading `::`, since plain `Events` in this namespace is the struct itself.
struct Events : ::Events::Interface::ICurrentEventProvider {
    // Not owned: whoever sets it keeps the instance alive for as long as it can be asked for.
    const ActiveEventInstance* event = nullptr;  // a test can give one
    const ActiveEventInstance* GetCurrentEventInstance() const override { return event; }
    // Taken from the same pointer as the instance, so the two can't disagree: with no event the
    // type is None.
    EventTypes GetCurrentEventType() const override { return event ? event->EventType : EventTypes::None; }
};

// `FeatureUnlocked` keeps no record, so a feature reported as unlocked still counts as locked
// afterwards.
struct Features : Interfaces::IFeatureDataProvider {
    bool IsFeatureUnlocked(FeatureType) const override { return false; }
    void FeatureUnlocked(FeatureType) override {}
};

struct TutorialConditions : Interfaces::ITutorialConditionProvider {
    int GetDriverTabConditionValue(InventorySystem::ItemType) const override { return 0; }
};

struct Vault : Interfaces::IVaultData {
    bool IsVaultUnlocked(VaultType) const override { return false; }
    float GetVaultValue(VaultType) const override { return 1; }
};

// There are no quests to delete or to roll, so both calls leave everything as it was.
struct CarUpgradeQuests : Interfaces::ICarUpgradeQuestHolderProvider {
    void DeleteQuestData(const LevelData&, const std::string&) override {}
    void RollCustomerGarageLevelSettingsID() override {}
};

struct Tunings : Interfaces::ICarTuningHolderProvider {
    // Read by `IsAllTuningCompleted` alone; setting it to false changes none of the other answers.
    bool completed = true;
    TuningItems* GetCarTuningItems(CarType, CarVariantType) const override { return nullptr; }
    TuningItem* GetFirstAvailableTuningItem(CarType, CarVariantType) const override { return nullptr; }
    bool IsTuningCompleted(CarType, CarVariantType, int) const override { return false; }
    bool IsAnyTuningCompleted(CarType, CarVariantType) const override { return false; }
    std::vector<TuningItem*> GetCompletedTuningItems(CarType, CarVariantType) const override { return {}; }
    bool IsTuningCompleted(CarType, CarVariantType, CustomizationType) const override { return false; }
    CarTuningSO* GetCarTuning(CarType) const override { return nullptr; }
    // True by default although no single step counts as completed: with no steps at all, none is
    // left to do.
    bool IsAllTuningCompleted(CarType, CarVariantType) const override { return completed; }
    int GetCompletedTuningCount(CarType, CarVariantType) const override { return 0; }
    // Both counts are 0, so a share worked out from them would divide by zero.
    std::pair<int, int> GetTuningCounts(CarType, CarVariantType) const override { return {}; }
    double GetAvailableTuningItemsTotalCost(CarType, CarVariantType) const override { return 0; }
    void SaveCurrentLevelData(CarType, CarVariantType, const std::string&) override {}
    void LoadCurrentLevelData(CarType, CarVariantType, const std::string&) override {}
};

// Saving writes nothing and loading reads nothing, so a car has no customization after either
// call.
struct Customizations : Interfaces::ICarCustomizationHolder {
    CarCustomizationSO* GetCarCustomization(CarType) override { return nullptr; }
    void SaveCurrentLevelData(CarType, const SaveKeys&) override {}
    void LoadCurrentLevelData(CarType, CarVariantType, const SaveKeys&) override {}
};

struct TuningCosts : Interfaces::ITuningCostHolderProvider {
    double GetCost(int, int) const override { return 0; }
    bool IsAnyTuningAvailable(int) const override { return false; }
    bool IsFirstTuningAvailable(int) const override { return false; }
};

}  // namespace StandIns
