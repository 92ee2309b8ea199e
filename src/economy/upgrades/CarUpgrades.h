/*
 * Declares the service behind ICarUpgrades that the buttons and generator sections ask for levels,
 * prices and income factors. Upgrade changes the state; the other public methods just read it.
 */
#pragma once
#include "core/interfaces/ICarUpgrades.h"
#include "core/parameters/GenericParameter.h"
#include "platform/injection/Inject.h"

struct LevelUpgradeData;
namespace Events::Interface {
class ICurrentEventProvider;
}
namespace IAP {
class IRewardProvider;
}
namespace Interfaces {
class ICurrentLevelProvider;
class IFeatureDataProvider;
class ILevelSettingsProvider;
class ILevelUpgradeSettingsProvider;
}  // namespace Interfaces

// Keeps no levels or prices of its own: its members are injected references, and what they refer
// to is shared with whoever else injects it.
class CarUpgrades final : public Interfaces::ICarUpgrades, public Injectable {
public:
    int GetLevel(CarUpgradeCondition_A upgrade) const override { return Level(upgrade).Value(); }
    bool IsMaximized(CarUpgradeCondition_A upgrade) const override;
    double GetCost(CarUpgradeCondition_A upgrade) const override;
    double GetHighestCost() const override;
    double GetAverageCost() const override;
    float GetIncomeMultiplier(CarUpgradeCondition_A upgrade) const override;
    float GetIncomeMultiplier() const override;
    bool Upgrade(CarUpgradeCondition_A upgrade, bool free) override;
    bool IsPaid(RewardType reward) const override;

private:
    // Gives a changeable reference from a const method, because the parameter isn't part of this
    // object.
    GenericParameter<int>& Level(CarUpgradeCondition_A upgrade) const;
    /// None for a level without upgrades.
    const LevelUpgradeData* Limits() const;
    // Call it once the level is raised, and only where Limits() gives something.
    void PayMilestone(CarUpgradeCondition_A upgrade) const;

    Inject<Interfaces::ILevelUpgradeSettingsProvider> levelUpgradeSettings{this};
    Inject<Interfaces::ILevelSettingsProvider> levelSettings{this};
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Interfaces::IFeatureDataProvider> featureData{this};
    Inject<Events::Interface::ICurrentEventProvider> currentEvent{this};
    Inject<IAP::IRewardProvider> rewards{this};
    // These three share one type, so the name string is what tells them apart.
    Inject<GenericParameter<int>> staminaUpgradeLevel{this, "StaminaUpgradeLevel"};
    Inject<GenericParameter<int>> topSpeedUpgradeLevel{this, "TopSpeedUpgradeLevel"};
    Inject<GenericParameter<int>> accelerationUpgradeLevel{this, "AccelerationUpgradeLevel"};
};
