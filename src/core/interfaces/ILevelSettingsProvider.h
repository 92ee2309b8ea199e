#pragma once
#include <utility>

struct LevelSettings;
inline namespace Enums {
enum class CarUpgradeCondition_A;
}

namespace Interfaces {

/// What the current car can do: its row of settings, with upgrades, offers, cards and boosts counted in.
/// Speeds are in km/h, times in seconds. Nothing is kept, so an upgrade shows at the next question.
class ILevelSettingsProvider {
public:
    virtual ~ILevelSettingsProvider() = default;

    /// The row of the current level.
    virtual const ::LevelSettings* LevelSettings() const = 0;
    virtual void SetLevelSettings(const ::LevelSettings* row) = 0;

    /// What the first level of an upgrade costs, and the factor from one level to the next.
    virtual std::pair<double, float> GetCurrencyValues(CarUpgradeCondition_A condition) const = 0;
    virtual float GetStamina() const = 0;
    virtual float GetTopSpeed() const = 0;
    virtual float GetAcceleration() const = 0;
    /// The wanted number of cars on the road.
    virtual int GetTrafficDensity() const = 0;
    /// `GetAcceleration` with the driver's upgrades: what the engine adds to the speed each second.
    virtual float GetVelocityAdditionPerSecond() const = 0;
    /// `GetTopSpeed` with the driver's upgrades.
    virtual float GetTopSpeedLimit() const = 0;
    virtual float GetIdleSpeed() const = 0;
    virtual float GetStaminaReloadDeceleration() const = 0;
    virtual float GetStartingStamina() const = 0;
    virtual float GetFuel() const = 0;
    virtual float GetFuelConsumption() const = 0;
    virtual float GetFuelRegenerationTime() const = 0;
    virtual float GetBrakeTime() const = 0;
    virtual int GetCarGearCount() const = 0;
    virtual float GetCarTopSpeed() const = 0;
    virtual float GetGearGrowthRatio() const = 0;
    virtual float GetGearMinSpeedCoefficient() const = 0;
    virtual int GetCarRating() const = 0;
};

}  // namespace Interfaces
