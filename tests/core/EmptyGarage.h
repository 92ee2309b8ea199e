/*
 * Implements the two garage interfaces for a car without any items: pointers are null, lists are
 * empty, counts and costs are 0, and saving and loading do nothing. A test can derive from these
 * types and override just the calls it wants to watch, as the Garage in the tests of car data
 * does.
 */
#pragma once
#include "core/interfaces/ICarCustomizationHolder.h"
#include "core/interfaces/ICarTuningHolderProvider.h"

/// No car has anything to tune or to wear.
namespace EmptyGarage {

struct Tunings : Interfaces::ICarTuningHolderProvider {
    TuningItems* GetCarTuningItems(CarType, CarVariantType) const override { return nullptr; }
    TuningItem* GetFirstAvailableTuningItem(CarType, CarVariantType) const override { return nullptr; }
    bool IsTuningCompleted(CarType, CarVariantType, int) const override { return false; }
    bool IsAnyTuningCompleted(CarType, CarVariantType) const override { return false; }
    std::vector<TuningItem*> GetCompletedTuningItems(CarType, CarVariantType) const override { return {}; }
    bool IsTuningCompleted(CarType, CarVariantType, CustomizationType) const override { return false; }
    CarTuningSO* GetCarTuning(CarType) const override { return nullptr; }
    // True while IsAnyTuningCompleted is false: without items there is none left to complete.
    bool IsAllTuningCompleted(CarType, CarVariantType) const override { return true; }
    int GetCompletedTuningCount(CarType, CarVariantType) const override { return 0; }
    // The empty braces make a pair of two zeros.
    std::pair<int, int> GetTuningCounts(CarType, CarVariantType) const override { return {}; }
    double GetAvailableTuningItemsTotalCost(CarType, CarVariantType) const override { return 0; }
    void SaveCurrentLevelData(CarType, CarVariantType, const std::string&) override {}
    void LoadCurrentLevelData(CarType, CarVariantType, const std::string&) override {}
};

struct Customizations : Interfaces::ICarCustomizationHolder {
    CarCustomizationSO* GetCarCustomization(CarType) override { return nullptr; }
    void SaveCurrentLevelData(CarType, const SaveKeys&) override {}
    void LoadCurrentLevelData(CarType, CarVariantType, const SaveKeys&) override {}
};

}  // namespace EmptyGarage
