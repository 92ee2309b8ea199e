/*
 * Moves the rival's stamina with one tween at a time, up while the throttle is down and back to 0
 * while it is up. A full gauge lets go of the throttle, and that update runs CheckThrottleInput
 * again, which turns the gauge round. Nothing here presses the throttle; RivalPilot does.
 */
#include "races/road/RivalStamina.h"

#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "driving/ICarParameterProvider.h"
#include "platform/data/Registry.h"

namespace Race::Rival {

REGISTER(RivalStamina)

void RivalStamina::OnEnabled() {
    if (gameSettings->RaceMechanicsWithoutStamina()) return SetEnabled(false);
    Listen(rivalThrottleInput->OnValueUpdated, &RivalStamina::CheckThrottleInput);
    CheckThrottleInput();
}

void RivalStamina::CheckThrottleInput() {
    // Otherwise two tweens would write the same stamina.
    _gauge.Kill();
    const float power = Need<Mechanic::Car::ICarParameterProvider>().Power, from = rivalStamina->Value();
    // True only if the setting changed after OnEnabled, which otherwise has switched this
    // component off.
    const bool isChanged = gameSettings->RaceMechanicsWithoutStamina();
    const auto turn = [this, from](float to, float seconds) {
        return Tween::Value(
                   this, [this](float value) { rivalStamina->SetValue(value); }, from, to, seconds)
            .Ease(Ease::Linear);
    };
    if (rivalThrottleInput->Value()) {
        const float slower = isChanged ? _staminaFillSpeedMultiplier : 1;
        // From 0.5, with a starting stamina of 4 and a power of 1.2, filling takes 0.5 * 4 * 1.2 =
        // 2.4 seconds. More power means longer presses and, below, shorter rests.
        _gauge = turn(1, (1 - from) * levelSettings->GetStartingStamina() * power * slower)
                     .OnComplete(this, [this] { rivalThrottleInput->SetValue(false); });
    } else {
        const float sooner = isChanged ? _releaseSpeedDivider : 1;
        _gauge = turn(0, from * levelSettings->GetStaminaReloadDeceleration() / power / sooner);
    }
}

}  // namespace Race::Rival
