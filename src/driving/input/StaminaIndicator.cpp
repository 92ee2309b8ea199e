/*
 * Moves the shared stamina value up and down and draws it. CheckThrottleInput chooses between
 * filling, draining and standing still, and is run again whenever the throttle, the freeze or the
 * stamina changes from outside. A single tween, gaugeTween, writes through SetStamina, and its two
 * ends steer the throttle by way of releaseInputRequest. An instant stamina item interrupts this,
 * takes off a share at once and lets the indicators play before the gauge goes on.
 */
#include "driving/input/StaminaIndicator.h"

#include "core/hub/events/Driving.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "platform/data/Registry.h"

namespace UI::Screens::IdleScreen {

REGISTER(StaminaIndicator)

void StaminaIndicator::OnEnabled() {
    Listen(carThrottleInput->OnValueUpdated, [this] {
        // Whoever lets go rests, and a freeze would only keep him from it.
        if (!carThrottleInput->Value() && freezeStamina->Value()) freezeStamina->SetValue(false);
        CheckThrottleInput();
    });
    Listen(staminaValue->OnValueUpdated, &StaminaIndicator::StaminaUpdated);
    Listen(freezeStamina->OnValueUpdated, &StaminaIndicator::CheckThrottleInput);
    Listen(instantStamina->OnValueUpdated, &StaminaIndicator::InstantStamina);
    Listen(Managers::EventManager::CalculateReachableSpeed, &StaminaIndicator::CheckThrottleInput);
    CheckThrottleInput();
}

void StaminaIndicator::OnStarted() { staminaFiller->SetFillAmount(0); }

void StaminaIndicator::OnDisabled() {  // the gauge itself goes on
    for (Image* indicator : instantStaminaIndicators) {
        if (!indicator) continue;
        Tween::KillAll(indicator);
        indicator->SetFillAmount(0);
    }
}

// A freeze counts only while the throttle is held: the gauge then stops where it is.
void StaminaIndicator::CheckThrottleInput() {
    if (!carThrottleInput->Value())
        Drain();
    else if (freezeStamina->Value())
        gaugeTween.Kill();
    else
        Fill();
}

void StaminaIndicator::Fill() {
    // Scaled by what is left to fill, so the pace is the same from any start: from 0.25 with a
    // starting stamina of 8 it takes 6 seconds.
    const float from = staminaValue->Value(), seconds = (1 - from) * levelSettings->GetStartingStamina();
    gaugeTween.Kill();
    gaugeTween = Tween::Value(this, &StaminaIndicator::SetStamina, from, 1, seconds)
                     .Ease(Ease::Linear)
                     .OnComplete(this, &StaminaIndicator::OnFull);
}

void StaminaIndicator::Drain() {
    const float from = staminaValue->Value(), seconds = from * levelSettings->GetStaminaReloadDeceleration();
    gaugeTween.Kill();
    gaugeTween = Tween::Value(this, &StaminaIndicator::SetStamina, from, 0, seconds)
                     .Ease(Ease::Linear)
                     .OnComplete(this, &StaminaIndicator::OnEmpty);
}

void StaminaIndicator::OnFull() { releaseInputRequest->SetValue(false); }
// With autoDrive on, this closes the loop: full lets go, empty presses again.
void StaminaIndicator::OnEmpty() {
    if (autoDrive->Value()) releaseInputRequest->SetValue(true);
}

// ownValue is set before the parameter tells its listeners. Otherwise StaminaUpdated would take
// the gauge's own step for a foreign one and restart the tween each time.
void StaminaIndicator::SetStamina(float value) { staminaValue->SetValue(ownValue = value); }

void StaminaIndicator::StaminaUpdated() {
    staminaFiller->SetFillAmount(staminaValue->Value());
    if (!freezeStamina->Value()) staminaFiller->SetColour(gradientColor.At(staminaValue->Value()));
    // Others may write it too: the gauge goes on from there.
    if (staminaValue->Value() != ownValue) CheckThrottleInput();
}

void StaminaIndicator::InstantStamina() {
    // Also ends the call that the reset to false at the bottom may cause.
    if (!instantStamina->Value()) return;
    gaugeTween.Kill();
    // Takes a share of what is there, not of the full gauge: 0.9 at 0.33 leaves 0.603.
    const float before = staminaValue->Value(), after = before * (1 - _instantStaminaPercentage);
    SetStamina(after);

    Tween last;
    float delay = 0;
    for (Image* indicator : instantStaminaIndicators) {
        if (!indicator) continue;
        Tween::KillAll(indicator);
        indicator->SetFillAmount(before);
        indicator->Object().SetActive(true);
        last = Tween::Value(indicator, &Image::FillAmount, &Image::SetFillAmount, after, 0.3f)
                   .Ease(Ease::OutQuad)
                   .Delay(delay);
        // Each indicator starts 0.1 seconds after the one before and runs equally long, so the
        // last to start is the last to finish and its end can stand for all.
        delay += 0.1f;
    }
    // Without any indicator no tween runs, and the gauge has to be set going again here.
    if (last.IsRunning())
        last.OnComplete(this, &StaminaIndicator::EndInstantStamina);
    else
        CheckThrottleInput();
    instantStamina->SetValue(false);
}

void StaminaIndicator::EndInstantStamina() {
    for (Image* indicator : instantStaminaIndicators) {
        if (indicator) indicator->Object().SetActive(false);
    }
    CheckThrottleInput();
}

}  // namespace UI::Screens::IdleScreen
