#include "economy/income/LevelMoneySettings.h"

#include <algorithm>
#include <limits>

#include "core/vocabulary/Upgrades.h"
#include "platform/log/Log.h"

namespace LevelMoneySettings {

namespace {
constexpr int lastUpgrade = static_cast<int>(CarUpgradeCondition_A::ACCELERATION);
constexpr int allButtons = std::numeric_limits<int>::max();
constexpr float beforeTheFirstScreen = 1000;
}  // namespace

void LevelMoneySettings::Initialize(float shopMultiplier, float investorMultiplier) {
    _shopMultiplier = shopMultiplier;
    _investorMultiplier = investorMultiplier;
    _initialized = true;
}

void LevelMoneySettings::UpdateButtonCost(int buttonId, double value, bool /*isMaximized*/) {
    _upgradeButtonCosts[buttonId] = value;
}

double LevelMoneySettings::HighestCost(int lastId) const {
    double highest = 0;
    for (const auto& [id, cost] : _upgradeButtonCosts)
        if (id <= lastId) highest = std::max(highest, cost);
    return highest;
}

float LevelMoneySettings::Money(double value) const {
    if (_initialized) return static_cast<float>(value);
    Log::Error("Something is not initialized");
    return beforeTheFirstScreen;
}

float LevelMoneySettings::GetShopLevelMoney() const {
    return Money(_shopMultiplier * HighestCost(lastUpgrade));
}
float LevelMoneySettings::GetInvestorLevelMoney() const {
    return Money(_investorMultiplier * HighestCost(lastUpgrade));
}
float LevelMoneySettings::GetMoneyRaceMoney() const { return Money(2 * HighestCost(allButtons)); }

float LevelMoneySettings::GetDividedShopLevelMoney() const {
    double sum = 0;
    for (const auto& [id, cost] : _upgradeButtonCosts)
        if (id <= lastUpgrade) sum += std::max(0.0, cost);
    return Money(sum / (lastUpgrade + 1));  // also while not all buttons have told their price
}

double LevelMoneySettings::GetPremiumPlusDailyMoneyReward() const {
    return _initialized ? 15 * HighestCost(allButtons) : beforeTheFirstScreen;
}

}  // namespace LevelMoneySettings
