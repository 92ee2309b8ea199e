#pragma once

struct LevelUpgradeData;

namespace Interfaces {

/// How far the cars can be upgraded, and the wrenches that upgrades pay.
class ILevelUpgradeSettingsProvider {
public:
    virtual ~ILevelUpgradeSettingsProvider() = default;

    virtual const LevelUpgradeData* GetLevelUpgradeSettings(int currentLevelID) const = 0;
    /// What the upgrades of the current car will still pay.
    virtual double GetRemainingWrenchAmountFromUpgrades() const = 0;
};

}  // namespace Interfaces
