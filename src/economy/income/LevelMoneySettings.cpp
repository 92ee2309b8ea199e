/*
 * Derives money rewards from the highest or average cost of car upgrades, with factors from the
 * game settings or fixed here.
 */
#include "economy/income/LevelMoneySettings.h"

#include "core/interfaces/ICarUpgrades.h"
#include "core/interfaces/IGameSettingsProvider.h"

namespace LevelMoneySettings {

float LevelMoneySettings::GetShopLevelMoney() const {
    return static_cast<float>(gameSettings->GetShopMoneyMultiplier() * carUpgrades->GetHighestCost());
}
float LevelMoneySettings::GetInvestorLevelMoney() const {
    return static_cast<float>(gameSettings->GetInvestorMoneyMultiplier() * carUpgrades->GetHighestCost());
}
// The average, with no factor; the reward for time away is a multiple of it per minute.
float LevelMoneySettings::GetDividedShopLevelMoney() const {
    return static_cast<float>(carUpgrades->GetAverageCost());
}
float LevelMoneySettings::GetMoneyRaceMoney() const {
    return static_cast<float>(2 * carUpgrades->GetHighestCost());
}
double LevelMoneySettings::GetPremiumPlusDailyMoneyReward() const {
    return 15 * carUpgrades->GetHighestCost();
}

}  // namespace LevelMoneySettings
