/*
 * Turns shifts up and overtakes into money outside races. Each frame compares the gear with the
 * one handled last, while overtakes arrive as events; both go through Pay, which skips a generator
 * that earns nothing. While the combo is switched on, overtakes also feed a count, in a race or
 * not, that falls back to zero five seconds after the last one.
 */
#include "economy/income/CarUpgradeQuestConditionController.h"

#include "core/data/levels/UpgradeQuest.h"
#include "core/hub/PerkStats.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Driving.h"
#include "core/interfaces/ICarUpgradeQuestHolderProvider.h"
#include "core/util/CurrencyFormatter.h"
#include "core/vocabulary/Items.h"
#include "driving/traffic/TrafficSlot.h"
#include "platform/data/Registry.h"
#include "platform/math/Rounding.h"
#include "platform/tasks/Waits.h"

using InventorySystem::StaticAttributeType;
namespace Hub = Managers::EventManager;

namespace CarUpgradeQuest::Core {

REGISTER(CarUpgradeQuestConditionController)

void CarUpgradeQuestConditionController::OnEnabled() {
    Listen(Hub::OnOvertake, &CarUpgradeQuestConditionController::OnOvertake);
}

void CarUpgradeQuestConditionController::OnFrame() {
    const int now = gear->Value();
    if (raceActive->Value()) {  // its shifts pay nothing, afterwards neither
        _recentGear = now;
        return;
    }
    const bool isStandstill = _recentGear == 0;  // the first gear comes by itself
    // From 2 to 3 pays once and sets _recentGear to 3. If nothing was paid it stays 2, so the next
    // frames try again. A shift in the frame right after a paid one goes unpaid.
    if (now > _recentGear && !isStandstill && !_shifted) {
        // A shift that earned nothing is paid later, should the generator be bought in this gear.
        if (!Pay(carUpgradeQuestHolder->GetUpgradeValues().ShiftIncome, StaticAttributeType::ShiftIncome,
                 false))
            return;
        _shifted = true;
    } else {
        _shifted = false;
    }
    _recentGear = now;
}

void CarUpgradeQuestConditionController::OnOvertake(Mechanic::Traffic::TrafficSlot* slot) {
    if (!raceActive->Value())
        Pay(carUpgradeQuestHolder->GetUpgradeValues().OvertakeIncome, StaticAttributeType::OvertakeIncome,
            true);
    if (!overtakeCombo->Value()) return;
    overtakeComboCount->Add(
        slot && slot->IsLongVehicle() ? ToInt(PerkStats::Get(PerkSystem::EffectType::LargeOvertake)) + 1 : 1);
    // Renewed first, so that the wait begun by the overtake before can't end the combo early.
    _overtakeToken.Renew();
    EndCombo(_overtakeToken.Token()).Forget();
}

bool CarUpgradeQuestConditionController::Pay(double generatorIncome, StaticAttributeType attribute,
                                             bool isOvertake) const {
    // Asked before Pay, because Pay fires the items' attribute trigger even for an income of zero.
    if (payment->Base(generatorIncome) == 0) return false;
    const IncomePayment::Paid paid = payment->Pay(generatorIncome, attribute);
    if (paid.amount != 0 || !isOvertake) {
        Hub::ShowIncomeCurrencyGain(Utilities::CurrencyFormatter::Format(paid.amount), animationStartPoint,
                                    animationEndPoint, paid.isBoosted, isOvertake);
    }
    return true;
}

Task<> CarUpgradeQuestConditionController::EndCombo(CancelToken token) {
    co_await Seconds(5, token);
    overtakeComboCount->SetValue(0);
}

}  // namespace CarUpgradeQuest::Core
