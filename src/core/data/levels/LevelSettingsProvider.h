/*
 * Answers questions about the current car's driving numbers, such as stamina, top speed, gears and
 * fuel, through one interface. Its basis is a settings row that another object hands over with
 * SetLevelSettings. Injected services and named parameters sit beside it for the upgrade levels
 * and for whether a race is on.
 */
#pragma once
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "platform/injection/Inject.h"

namespace F1 {
class F1BoostSettings;
}
namespace Interfaces {
class ICurrentLevelProvider;
class ICustomerGarageDataProvider;
class IPlayerUpgradeData;
class IVaultData;
}  // namespace Interfaces

namespace Data {

class LevelSettingsProvider : public Injectable, public Interfaces::ILevelSettingsProvider {
public:
    LevelSettingsProvider();
    const ::LevelSettings* LevelSettings() const override { return levelSettings; }
    // Keeps the address and not a copy, so the row must stay in place for as long as it is set
    // here.
    void SetLevelSettings(const ::LevelSettings* row) override { levelSettings = row; }

    std::pair<double, float> GetCurrencyValues(CarUpgradeCondition_A condition) const override;
    float GetStamina() const override;
    float GetTopSpeed() const override;
    float GetAcceleration() const override;
    int GetTrafficDensity() const override;
    float GetVelocityAdditionPerSecond() const override;
    float GetTopSpeedLimit() const override;
    float GetIdleSpeed() const override;
    float GetStaminaReloadDeceleration() const override;
    // Goes through GetStamina, so a change to that getter changes the starting value too.
    float GetStartingStamina() const override { return GetStamina(); }
    float GetFuel() const override;
    float GetFuelConsumption() const override;
    float GetFuelRegenerationTime() const override;
    float GetBrakeTime() const override;
    int GetCarGearCount() const override;
    float GetCarTopSpeed() const override;
    float GetGearGrowthRatio() const override;
    float GetGearMinSpeedCoefficient() const override;
    int GetCarRating() const override;

private:
    // The string given to each parameter below names it; LevelUpgradeSettingsSO uses the same
    // names for the three upgrade levels.
    template <class T>
    using Parameter = Inject<GenericParameter<T>>;

    const ::LevelSettings& Row() const;
    /// Whether the formula car drives. Races know only the player's own.
    bool IsFormulaMode() const;

    // Not owned, and null until SetLevelSettings is first called with a row.
    const ::LevelSettings* levelSettings = nullptr;

    Inject<Interfaces::IVaultData> vaultData{this};
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Interfaces::IPlayerUpgradeData> playerUpgradeData{this};
    Inject<F1::F1BoostSettings> formula{this};
    Parameter<int> staminaUpgradeLevel{this, "StaminaUpgradeLevel"};
    Parameter<int> topSpeedUpgradeLevel{this, "TopSpeedUpgradeLevel"};
    Parameter<int> accelerationUpgradeLevel{this, "AccelerationUpgradeLevel"};
    Parameter<bool> raceActive{this, "RaceActive"};
};

}  // namespace Data
