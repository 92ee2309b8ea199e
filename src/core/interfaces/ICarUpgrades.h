#pragma once

inline namespace Enums {
enum class CarUpgradeCondition_A;
}
enum class RewardType;

namespace Interfaces {

/// The three upgrades of the car that is driven: what the next level costs, and what buying it does. It can
/// be asked at any time, whatever the screen shows.
class ICarUpgrades {
public:
    virtual ~ICarUpgrades() = default;

    virtual int GetLevel(CarUpgradeCondition_A upgrade) const = 0;
    virtual bool IsMaximized(CarUpgradeCondition_A upgrade) const = 0;
    virtual double GetCost(CarUpgradeCondition_A upgrade) const = 0;
    /// Of the three.
    virtual double GetHighestCost() const = 0;
    virtual double GetAverageCost() const = 0;

    /// Doubles every few levels.
    virtual float GetIncomeMultiplier(CarUpgradeCondition_A upgrade) const = 0;
    /// What all three together multiply the income by.
    virtual float GetIncomeMultiplier() const = 0;

    /// Buys a level, or gives it. Answers whether it could. Every few levels pay a wrench, and more during
    /// events.
    virtual bool Upgrade(CarUpgradeCondition_A upgrade, bool free) = 0;
    /// Whether those levels pay this, too, where the player is now.
    virtual bool IsPaid(RewardType reward) const = 0;
};

}  // namespace Interfaces
