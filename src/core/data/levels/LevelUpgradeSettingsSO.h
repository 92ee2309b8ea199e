/*
 * Declares the asset that holds the upgrade limits of cars and answers for the level being played.
 * The lists are filled by LoadExcel and read by the getters, so loading comes first.
 */
#pragma once
#include "core/data/levels/LevelUpgradeData.h"
#include "core/data/tables/TableAsset.h"
#include "core/interfaces/ILevelUpgradeSettingsProvider.h"
#include "core/parameters/GenericParameter.h"

namespace Interfaces {
class ICurrentLevelProvider;
class IDungeonDataProvider;
}  // namespace Interfaces

namespace Scriptables {

/// How far the car of each level can be upgraded.
class LevelUpgradeSettingsSO : public TableAsset, public Interfaces::ILevelUpgradeSettingsProvider {
public:
    // The main list also serves the customer garage, and all weekend events share the second.
    // LoadExcel replaces all three, so pointers into them must not be kept across a load.
    std::vector<LevelUpgradeData> LevelUpgradeSettings, EventLevelUpgradeSettings,
        DungeonLevelUpgradeSettings;

    void LoadExcel() override;

    const LevelUpgradeData* GetLevelUpgradeSettings(int currentLevelID) const override;
    double GetRemainingWrenchAmountFromUpgrades() const override;
    /// The wrenches that one upgrade will still pay.
    static int GetRemainingWrenches(int upgradeLevel, const LevelUpgradeData* limits);

private:
    void Check(const TableCheck& check) const override;

    using Parameter = Inject<GenericParameter<int>>;
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Interfaces::IDungeonDataProvider> dungeonData{this};
    // The levels live in named parameters outside this class, which only reads them to count the
    // wrenches left.
    Parameter staminaUpgradeLevel{this, "StaminaUpgradeLevel"};
    Parameter topSpeedUpgradeLevel{this, "TopSpeedUpgradeLevel"};
    Parameter accelerationUpgradeLevel{this, "AccelerationUpgradeLevel"};
};

}  // namespace Scriptables
