#pragma once
#include "core/data/LevelUpgradeData.h"
#include "core/interfaces/ILevelUpgradeSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "platform/assets/Asset.h"

class GameData;
namespace Interfaces {
class ILevelDatabaseProvider;
}

namespace Scriptables {

/// How far the car of each level can be upgraded.
class LevelUpgradeSettingsSO : public Asset, public Interfaces::ILevelUpgradeSettingsProvider {
public:
    AssetRef<GameData> excelData;
    FIELDS(excelData)

    std::vector<LevelUpgradeData> LevelUpgradeSettings, EventLevelUpgradeSettings,
        DungeonLevelUpgradeSettings;

    /// Takes the lists from the tables.
    void LoadExcel();

    const LevelUpgradeData* GetLevelUpgradeSettings(int currentLevelID) const override;
    double GetRemainingWrenchAmountFromUpgrades() const override;
    /// The wrenches that one upgrade will still pay.
    static int GetRemainingWrenches(int upgradeLevel, const LevelUpgradeData* limits);

private:
    void Read(const Json& content, DataReader& reader) override;

    using Parameter = Inject<GenericParameter<int>>;
    Inject<Interfaces::ILevelDatabaseProvider> levelDatabase{this};
    Parameter staminaUpgradeLevel{this, "StaminaUpgradeLevel"};
    Parameter topSpeedUpgradeLevel{this, "TopSpeedUpgradeLevel"};
    Parameter accelerationUpgradeLevel{this, "AccelerationUpgradeLevel"};
};

}  // namespace Scriptables
