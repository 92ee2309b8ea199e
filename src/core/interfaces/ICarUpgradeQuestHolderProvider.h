#pragma once
#include <string>

struct LevelData;

namespace Interfaces {

/// The generators of income that belong to a car.
class ICarUpgradeQuestHolderProvider {
public:
    virtual ~ICarUpgradeQuestHolderProvider() = default;

    /// Those of the current level and car, as they are saved.
    virtual void LoadCurrentLevelQuestData() = 0;
    virtual void DeleteQuestData(const LevelData& level, const std::string& saveKey) = 0;
    /// Draws the generators of the next level in the customer garage.
    virtual void RollCustomerGarageLevelSettingsID() = 0;
};

}  // namespace Interfaces
