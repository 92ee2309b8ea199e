/*
 * Offers reward amounts that are worked out anew on each call from car upgrade costs and game
 * settings; nothing is stored.
 */
#pragma once
#include "core/interfaces/ILevelMoneySettingsProvider.h"
#include "platform/injection/Inject.h"

namespace Interfaces {
class ICarUpgrades;
class IGameSettingsProvider;
}  // namespace Interfaces

namespace LevelMoneySettings {

class LevelMoneySettings final : public Interfaces::ILevelMoneySettingsProvider, public Injectable {
public:
    float GetShopLevelMoney() const override;
    float GetDividedShopLevelMoney() const override;
    float GetInvestorLevelMoney() const override;
    float GetMoneyRaceMoney() const override;
    // Stays a double, while the others are narrowed to float and lose exact digits for large
    // amounts.
    double GetPremiumPlusDailyMoneyReward() const override;

private:
    Inject<Interfaces::ICarUpgrades> carUpgrades{this};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
};

}  // namespace LevelMoneySettings
