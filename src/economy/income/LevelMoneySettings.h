#pragma once
#include <array>
#include <map>

#include "core/interfaces/ILevelMoneySettingsProvider.h"

namespace LevelMoneySettings {

class LevelMoneySettings final : public Interfaces::ILevelMoneySettingsProvider {
public:
    void Initialize(float shopMultiplier, float investorMultiplier) override;
    void UpdateButtonCost(int buttonId, double value, bool isMaximized) override;
    float GetShopLevelMoney() const override;
    float GetDividedShopLevelMoney() const override;
    float GetInvestorLevelMoney() const override;
    float GetMoneyRaceMoney() const override;
    double GetPremiumPlusDailyMoneyReward() const override;

private:
    /// The highest price among the buttons up to this id, or 0.
    double HighestCost(int lastId) const;
    float Money(double value) const;

    float _shopMultiplier = 0;
    float _investorMultiplier = 0;
    std::map<int, double> _upgradeButtonCosts;  // by the id of the button
    bool _initialized = false;
};

}  // namespace LevelMoneySettings
