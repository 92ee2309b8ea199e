#pragma once
#include <string>
#include <utility>
#include <vector>

class CarCustomizationSO;
struct LevelData;
struct TuningItem;
struct TuningItems;
inline namespace Enums {
enum class CarType;
enum class CustomizationType;
}  // namespace Enums

namespace Interfaces {

/// Customization and tuning of cars: under which keys they are saved, and how far the current car is.
class ICarModificationProvider {
public:
    virtual ~ICarModificationProvider() = default;

    virtual const LevelData* GetCurrentLevelData() const = 0;
    /// The part of save keys that tells one car from another.
    virtual std::string GetSaveKey(const LevelData* level) const = 0;
    virtual std::string GetCurrentCarSaveKey() const = 0;
    virtual void DeleteWeekendEventLevelDataSave(const LevelData& level) = 0;  // spare
    virtual CarCustomizationSO* GetSelectedCarCustomization(CarType car) const = 0;
    virtual TuningItems* GetSelectedCarTuningItems(const LevelData& level) const = 0;
    virtual double GetTuningCost(const LevelData& level, int tuningID) const = 0;
    virtual TuningItem* GetFirstAvailableTuningItem(const LevelData& level) const = 0;
    virtual bool IsAnyTuningAvailable() const = 0;
    virtual bool IsFirstTuningAvailable() const = 0;
    virtual bool IsTuningCompleted(int tuningID) const = 0;
    virtual bool IsTuningCompleted(CustomizationType type) const = 0;
    virtual bool IsAnyTuningCompleted() const = 0;
    virtual std::vector<TuningItem*> GetSelectedCarCompletedTuningItems(const LevelData& level) const = 0;
    virtual bool IsAllTuningCompleted(const LevelData& level) const = 0;
    /// How many steps there are, and how many of them are completed.
    virtual std::pair<int, int> GetTuningCounts() const = 0;
    virtual std::pair<int, int> GetTuningCounts(const LevelData& level) const = 0;
    virtual std::pair<int, int> GetTuningCountsWithLevelID(int levelID) const = 0;  // spare
    virtual int CompletedTuningsCount() const = 0;                                  // spare
    virtual void SaveCustomizationData(const LevelData& level) = 0;
    virtual void LoadCustomizationData(const LevelData& level) = 0;
    virtual void SaveTuningData(const LevelData& level) = 0;
    virtual void LoadTuningData(const LevelData& level) = 0;
    virtual bool TestCustomization() const = 0;
    virtual void DeleteDungeonLevelDataSave(const LevelData& level) = 0;
    virtual double GetAvailableTuningItemsTotalCost() const = 0;
};

}  // namespace Interfaces
