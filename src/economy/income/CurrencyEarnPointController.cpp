/*
 * Adds up the time the throttle is held and, after each full interval, has the drift income paid
 * once and shown at the car's earn points. Money race points come in as an event and are only
 * shown, not credited here.
 */
#include "economy/income/CurrencyEarnPointController.h"

#include "core/data/levels/UpgradeQuest.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/FormulaCar.h"
#include "core/interfaces/ICarUpgradeQuestHolderProvider.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/util/CurrencyFormatter.h"
#include "core/vocabulary/Items.h"
#include "platform/data/Registry.h"
#include "platform/time/Clock.h"

using InventorySystem::StaticAttributeType;
namespace Hub = Managers::EventManager;
using Utilities::CurrencyFormatter;

REGISTER(CurrencyEarnPoint)
REGISTER(CurrencyEarnPointController)

void CurrencyEarnPoint::ShowCurrencyGain(double income, bool driftIncome) const {
    Hub::ShowCurrencyGain(CurrencyFormatter::Format(income), currencyAnimationStartPoint,
                          currencyAnimationEndPoint, driftIncome);
}

void CurrencyEarnPoint::ShowMoneyRacePointsGain(double points) const {
    Hub::ShowMoneyRacePointsGain(CurrencyFormatter::Format(points), currencyAnimationStartPoint,
                                 currencyAnimationEndPoint);
}

void CurrencyEarnPointController::OnEnabled() {
    Listen(Hub::DisplayMoneyRacePoints, &CurrencyEarnPointController::GainMoneyRacePoints);
}

void CurrencyEarnPointController::OnFrame() {
    // The timer stands still in a race, so the part of a tick counted before goes on afterwards.
    if (raceActive->Value()) return;
    if (!carThrottleInput->Value()) {
        _timer = 0;
        return;
    }
    _timer += Clock::Delta();
    const float interval =
        Hub::FormulaActive ? gameSettings->GetF1MoneyEarnInterval() : gameSettings->MoneyEarnInterval();
    if (_timer < interval) return;
    // What went beyond the interval is dropped: 1.02 seconds at an interval of 1 start again from
    // 0, and one frame pays at most once.
    _timer = 0;
    GainCurrency();
}

void CurrencyEarnPointController::GainCurrency() const {
    // Paid once before the loop, so the number of points changes only what is shown, not what is
    // credited.
    const IncomePayment::Paid paid =
        payment->Pay(carUpgradeQuestHolder->GetUpgradeValues().DriftIncome, StaticAttributeType::DriftIncome);
    // Half of it: the player sees the text of each point, most cars have two.
    for (const auto& point : currencyEarnPoints) point->ShowCurrencyGain(paid.amount * 0.5, paid.isBoosted);
}

void CurrencyEarnPointController::GainMoneyRacePoints(float points) {
    for (const auto& point : currencyEarnPoints) point->ShowMoneyRacePointsGain(points * 0.5);
}
