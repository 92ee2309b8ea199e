#pragma once
#include <string>
#include <vector>

#include "core/parameters/GenericParameter.h"
#include "economy/income/IncomePayment.h"
#include "platform/objects/Component.h"

namespace Interfaces {
class ICarUpgradeQuestHolderProvider;
class IGameSettingsProvider;
}  // namespace Interfaces

/// Where the text of a payment appears on the car, and how high it rises.
class CurrencyEarnPoint final : public Component {
public:
    Ref<SceneObject> currencyAnimationStartPoint;
    Ref<SceneObject> currencyAnimationEndPoint;
    FIELDS(currencyAnimationStartPoint, currencyAnimationEndPoint)

    void ShowCurrencyGain(double income, bool driftIncome) const;
    void ShowMoneyRacePointsGain(double points) const;
};

/// The heart of the game: as long as the player holds the throttle, what the drift generator earns is paid
/// again and again.
class CurrencyEarnPointController final : public Component {
public:
    std::vector<Ref<CurrencyEarnPoint>> currencyEarnPoints;
    FIELDS(currencyEarnPoints)

    /// Pays one tick.
    void GainCurrency() const;
    void GainMoneyRacePoints(float points);

private:
    void OnEnabled() override;
    void OnFrame() override;

    Inject<Interfaces::ICarUpgradeQuestHolderProvider> carUpgradeQuestHolder{this};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<IncomePayment> payment{this};
    Inject<GenericParameter<bool>> carThrottleInput{this, "CarThrottleInput"};
    Inject<GenericParameter<bool>> raceActive{this, "RaceActive"};
    float _timer = 0;  // seconds counted toward the next tick
};
