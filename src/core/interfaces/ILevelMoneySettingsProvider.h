#pragma once

namespace Interfaces {

/// Rewards of money, measured by what the car's three upgrades cost now.
class ILevelMoneySettingsProvider {
public:
    virtual ~ILevelMoneySettingsProvider() = default;

    virtual float GetShopLevelMoney() const = 0;
    virtual float GetDividedShopLevelMoney() const = 0;
    virtual float GetInvestorLevelMoney() const = 0;
    virtual float GetMoneyRaceMoney() const = 0;
    virtual double GetPremiumPlusDailyMoneyReward() const = 0;
};

}  // namespace Interfaces
