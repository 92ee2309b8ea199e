/*
 * Keeps the driving displays in step with the parameters injected into them. Each one subscribes
 * when it is enabled and then draws once, so that it is right before the next update comes. The
 * tachometer also reacts to gear shifts, with a sweep of its own or by handing an instant shift to
 * InstantStaminaIndicator.
 */
#include "screens/idle/DrivingDisplays.h"

#include <algorithm>

#include "core/hub/events/Driving.h"
#include "core/hub/events/Offers.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/vocabulary/Offers.h"
#include "platform/data/Registry.h"
#include "platform/math/Rounding.h"
#include "platform/motion/Animator.h"
#include "platform/text/NumberFormat.h"

namespace Hub = Managers::EventManager;

namespace UI::Screens::IdleScreen {

REGISTER(SpeedIndicator)
REGISTER(InstantStaminaIndicator)
CALLABLE(InstantStaminaIndicator, OnAnimationEnd)
REGISTER(RpmIndicator)
REGISTER(GearIndicator)
REGISTER(FuelIndicator)  // spare

void SpeedIndicator::OnEnabled() {
    Listen(speed->OnValueUpdated, &SpeedIndicator::ShowSpeed);
    Listen(mph->OnValueUpdated, &SpeedIndicator::ShowSpeed);
    Listen(Hub::RewardedEffectActivated, &SpeedIndicator::OnEffectActivated);
    Listen(Hub::RewardedOfferCounterExpired, &SpeedIndicator::OnEffectExpired);
    // The events tell only of changes, so a boost that already runs has to be asked for.
    ShowBoost(Hub::GetOfferEffect(OfferType::PerformanceBoost) > 1);  // since an earlier visit
    ShowSpeed();
}

void SpeedIndicator::ShowSpeed() {
    constexpr float milesPerKilometre = 0.621371f;
    const int shown = RoundToInt(speed->Value() * (mph->Value() ? milesPerKilometre : 1));
    // Updates come more often than the whole number changes. Switching the unit calls this too:
    // 100 km/h becomes 62.
    if (std::exchange(_shown, shown) == shown) return;
    const std::string digits = ToText(std::max(0, shown));
    size_t left = digits.size();
    // Takes the digits from the right and fills the places without one with a dimmed zero. 47
    // gives "7", "4" and a dimmed 0; a standing car keeps one bright 0.
    for (const Ref<Label>& label : {ones, tens, hundreds})
        label->SetText(left > 0 ? digits.substr(--left, 1) : "<alpha=#88>0");
}

void SpeedIndicator::OnEffectActivated(OfferType offer) {
    if (offer == OfferType::PerformanceBoost) ShowBoost(true);
}
void SpeedIndicator::OnEffectExpired(OfferType offer) {
    if (offer == OfferType::PerformanceBoost) ShowBoost(false);
}
void SpeedIndicator::ShowBoost(bool isBoosted) const {
    constexpr Colour white;
    for (const Ref<Label>& label : {ones, tens, hundreds})
        label->SetGradient(isBoosted ? gradientUpColor : white, isBoosted ? gradientDownColor : white);
}

void InstantStaminaIndicator::Initialize(float currentRpm, float targetRpm) const {
    // The bar stays at the speed before the shift, while the other image covers the share above
    // the target: 0.6 for a target of 0.4.
    _mainFillerImage->SetFillAmount(currentRpm);
    _effectBgFillerImage->SetFillAmount(1 - targetRpm);
    Need<Animator>().SetTrigger("Shift");
}

void RpmIndicator::OnEnabled() {
    Listen(rpmNormalization->OnValueUpdated, &RpmIndicator::ShowRpm);
    Listen(Hub::OnGearShifting, &RpmIndicator::OnGearShifting);
    // A shift that was cut off when the display was disabled may have left these on.
    _effectBgFillerImage->Object().SetActive(false);
    if (_instantShiftEffect) _instantShiftEffect->Object().SetActive(false);
    ShowRpm();
}

void RpmIndicator::ShowRpm() {
    // During a shift the main bar already stands at its target, and updates must not pull it away.
    if (!shifting->Value()) _mainFillerImage->SetFillAmount(rpmNormalization->Value());
}

// An instant shift leaves the bar and its tween alone and only plays the flash. Otherwise the main
// bar jumps to the target at once, and the effect bar sweeps there from the present value within
// shiftDuration.
void RpmIndicator::OnGearShifting(float targetRpm, float shiftDuration, bool instantShift) {
    if (_instantShiftEffect) _instantShiftEffect->Object().SetActive(instantShift);
    if (instantShift) {
        if (_instantShiftEffect) _instantShiftEffect->Initialize(rpmNormalization->Value(), targetRpm);
        return;
    }
    // The end of an older sweep would hide the background that this one is about to show.
    KillTween();
    _effectBgFillerImage->Object().SetActive(true);
    _effectBgFillerImage->SetFillAmount(1 - targetRpm);
    _mainFillerImage->SetFillAmount(targetRpm);
    shiftAnimationTween = Tween::Value(_effectMainFillerImage, &Image::SetFillAmount,
                                       rpmNormalization->Value(), targetRpm, shiftDuration)
                              .Ease(Ease::OutCubic)
                              .OnComplete(this, [this] { _effectBgFillerImage->Object().SetActive(false); });
}

void GearIndicator::OnEnabled() {
    Listen(gear->OnValueUpdated, &GearIndicator::ShowGear);
    ShowGear();
}
void GearIndicator::ShowGear() {
    const std::string text = ToText(gear->Value());
    Need<Label>().SetText(text);
    if (gearTextShadow) gearTextShadow->SetText(text);
}

void FuelIndicator::OnEnabled() {
    Listen(fuel->OnValueUpdated, &FuelIndicator::ShowFuel);
    ShowFuel();
}
void FuelIndicator::ShowFuel() {
    const float tank = levelSettings->GetFuel();
    // Without a tank size there is nothing to divide by, and the bar stays as it is. 30 of 40
    // fills it to 0.75, and more than a full tank still shows as full.
    if (auto* filler = GetComponent<Image>(); filler && tank > 0)
        filler->SetFillAmount(std::clamp(fuel->Value() / tank, 0.0f, 1.0f));
}

}  // namespace UI::Screens::IdleScreen
