#pragma once

/// How far the player has brought the autopilot.
class IAutopilotUpgradeManager {
public:
    virtual ~IAutopilotUpgradeManager() = default;

    virtual float GetCurrentIncomeBonus() const = 0;  // percent
    /// In driver tokens; 0 when there is nothing left to learn.
    virtual double GetCurrentUpgradeCost() const = 0;
};
