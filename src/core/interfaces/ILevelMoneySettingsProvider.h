#pragma once

namespace Interfaces {

/// Rewards of money, measured by what the car's three upgrade buttons cost now.
class ILevelMoneySettingsProvider {
public:
    virtual ~ILevelMoneySettingsProvider() = default;

    virtual void Initialize(float shopMultiplier, float investorMultiplier) = 0;
    /// Each button tells its price whenever that changes.
    virtual void UpdateButtonCost(int buttonId, double value, bool isMaximized) = 0;
    virtual float GetShopLevelMoney() const = 0;
    virtual float GetDividedShopLevelMoney() const = 0;
    virtual float GetInvestorLevelMoney() const = 0;
    virtual float GetMoneyRaceMoney() const = 0;
    virtual double GetPremiumPlusDailyMoneyReward() const = 0;
};

}  // namespace Interfaces
