/*
 * Ties the look of the stamina gauge to two things: the race state decides whether its object is
 * active, and the double stamina offer starts and ends a pulsing scale. The offer's start and end
 * are also passed on through the two static freeze events.
 */
#include "driving/input/StaminaAnimatorController.h"

#include "core/hub/events/Offers.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Offers.h"
#include "platform/data/Registry.h"

namespace Hub = Managers::EventManager;

namespace UI::Screens::IdleScreen {

REGISTER(StaminaAnimatorController)

void StaminaAnimatorController::OnCreated() {
    Listen(raceActive->OnValueChanged, &StaminaAnimatorController::OnRace);
    // The listener only hears later changes, so the present state is applied by hand.
    OnRace(raceActive->Value());
}

void StaminaAnimatorController::OnRace(bool active) {
    Object().SetActive(!active || !gameSettings->RaceMechanicsWithoutStamina());
}

void StaminaAnimatorController::OnEnabled() {
    Listen(Hub::RewardedEffectActivated, &StaminaAnimatorController::OnOffer);
    Listen(Hub::RewardedOfferCounterExpired, &StaminaAnimatorController::OnOfferExpired);
    // Picks up an offer that is already running, as OnDisabled has ended the pulse.
    if (Hub::GetOfferStatus(OfferType::DoubleStamina)) OnOffer(OfferType::DoubleStamina);
}

void StaminaAnimatorController::OnOffer(OfferType offer) {
    if (offer != OfferType::DoubleStamina) return;
    OnFreezeStaminaTriggered();
    // Back to scale 1 first, or a repeated offer would start its pulse from a half-grown gauge.
    Rest();
    pulse = Tween::Scale(this, 1.08f, 0.45f).Ease(Ease::InOutSine).BackAndForth();
}

void StaminaAnimatorController::OnOfferExpired(OfferType offer) {
    if (offer != OfferType::DoubleStamina) return;
    OnFreezeStaminaExpired();
    Rest();
}

void StaminaAnimatorController::Rest() {
    pulse.Kill();
    Place().SetLocalScale(1);
}

}  // namespace UI::Screens::IdleScreen
