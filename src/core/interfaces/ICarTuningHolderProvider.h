#pragma once
#include <string>
#include <utility>
#include <vector>

class CarTuningSO;
struct TuningItem;
struct TuningItems;
inline namespace Enums {
enum class CarType;
enum class CarVariantType;
enum class CustomizationType;
}  // namespace Enums

namespace Interfaces {

/// The steps of tuning of every car, and which of them are completed.
class ICarTuningHolderProvider {
public:
    virtual ~ICarTuningHolderProvider() = default;

    virtual TuningItems* GetCarTuningItems(CarType car, CarVariantType variant) const = 0;
    virtual TuningItem* GetFirstAvailableTuningItem(CarType car, CarVariantType variant) const = 0;
    virtual bool IsTuningCompleted(CarType car, CarVariantType variant, int tuningID) const = 0;
    virtual bool IsAnyTuningCompleted(CarType car, CarVariantType variant) const = 0;
    virtual std::vector<TuningItem*> GetCompletedTuningItems(CarType car, CarVariantType variant) const = 0;
    virtual bool IsTuningCompleted(CarType car, CarVariantType variant, CustomizationType type) const = 0;
    virtual CarTuningSO* GetCarTuning(CarType car) const = 0;
    virtual bool IsAllTuningCompleted(CarType car, CarVariantType variant) const = 0;
    virtual int GetCompletedTuningCount(CarType car, CarVariantType variant) const = 0;
    /// How many steps there are, and how many of them are completed.
    virtual std::pair<int, int> GetTuningCounts(CarType car, CarVariantType variant) const = 0;
    virtual double GetAvailableTuningItemsTotalCost(CarType car, CarVariantType variant) const = 0;

    // The completed steps of a car, under the key of its level.

    virtual void SaveCurrentLevelData(CarType car, CarVariantType variant, const std::string& saveKey) = 0;
    virtual void LoadCurrentLevelData(CarType car, CarVariantType variant, const std::string& saveKey) = 0;
};

}  // namespace Interfaces
