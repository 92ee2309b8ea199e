#pragma once
#include "core/data/tables/TableAsset.h"
#include "core/data/tables/rows/LevelSettings.h"
#include "core/parameters/GenericParameter.h"

class Random;
namespace Interfaces {
class ICurrentLevelProvider;
class IDungeonDataProvider;
}  // namespace Interfaces

namespace Scriptables {

/// The numbers of every car, in each mode of the game.
class LevelSettingsSO : public TableAsset {
public:
    std::vector<LevelSettings> LevelSettings_ECO_B;          // the main list, which repeats
    std::vector<LevelSettings> LevelSettings_ID_D;           // not used
    std::vector<LevelSettings> WeekendEventLevelSettings;    // sorted by event
    std::vector<LevelSettings> CustomerGarageLevelSettings;  // each level draws one
    std::vector<LevelSettings> DungeonLevelSettings;

    void LoadExcel() override;

    /// The row for the current mode, or none.
    const LevelSettings* GetCurrentLevelSettings(int currentLevelID, EventTypes event) const;
    /// Draws the row of a new level in the customer garage, which keeps it.
    void RollCustomerGarageLevelSettingsID();

private:
    void Check(const TableCheck& check) const override;

    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Interfaces::IDungeonDataProvider> dungeonData{this};
    Inject<GenericParameter<int>> customerGarageLevelSettingsID{this, "CustomerGarageLevelSettingsID"};
    Inject<Random> random{this};
};

}  // namespace Scriptables
