#pragma once
#include <string>
#include <vector>

#include "core/vocabulary/Upgrades.h"

struct Sprite;

/// One of the driver's upgrades in the hall.
struct PlayerUpgrade {
    int UpgradeID = 0;  // its place in the list, from 1
    PlayerUpgradeType UpgradeType{};
    bool IsUpgradable = false;  // the player may buy levels
    int Level = 1;
    int MaxLevel = 0;
    double BaseCost = 0;
    float CostMultiplier = 0, BaseValue = 0, ValueChangeRate = 0;
    bool ReadyToUpgrade = false;  // since it became so, nobody has shown it
    std::string Header, Description;

    double UpgradeCost() const;
    float CurrentValue() const { return ValueAt(Level); }
    float NextValue() const { return ValueAt(Level + 1); }
    bool IsMaximized() const { return Level >= MaxLevel; }
    bool CanLevelUp() const { return IsUpgradable && !IsMaximized(); }

private:
    float ValueAt(int level) const;
};

/// What they are worth now; 0 for a kind that isn't there.
struct PlayerUpgradeValues {
    float ShiftSpeed = 0;
    float StaminaReload = 0;
    float BrakeDeceleration = 0;
};

namespace Interfaces {

/// The driver's upgrades. Whoever changes one saves them.
class IPlayerUpgradeData {
public:
    virtual ~IPlayerUpgradeData() = default;

    virtual std::vector<PlayerUpgrade>& GetUpgrades() = 0;
    /// None, with an error, when there is none of the type.
    virtual PlayerUpgrade* GetUpgrade(PlayerUpgradeType type) = 0;
    virtual const Sprite* GetIcon(PlayerUpgradeType type) const = 0;
    virtual PlayerUpgradeValues GetUpgradeValues() const = 0;
    virtual void SaveUpgradeData() = 0;
    virtual void LoadUpgradeData() = 0;
    virtual void SetAsUpgradable(PlayerUpgradeType type) = 0;
    /// Of those that can go up a level; 0 when there is none.
    virtual double GetLowestUpgradeCost() const = 0;
    virtual bool IsAnyUpgradeAvailable() const = 0;
};

}  // namespace Interfaces
