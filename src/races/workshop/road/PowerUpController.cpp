/*
 * Gathers charge from the car's drift and spends it on a timed boost, which is two injected flags
 * switched together. Each frame counts the boost down first, then, while a race runs, fills the
 * charge, shows it and looks for a double tap. Burn turns the charge into seconds and hands them
 * to Boost, which SpeedBoostArea calls too, so both sources share one countdown.
 */
#include "races/workshop/road/PowerUpController.h"

#include <algorithm>
#include <cmath>

#include "core/hub/RaceEventManager.h"
#include "platform/data/Registry.h"
#include "platform/motion/Tween.h"
#include "platform/time/Clock.h"
#include "races/rival/car/CarController.h"
#include "races/rival/collisions/CarCollisionBase.h"
#include "races/rival/collisions/Touchable.h"
#include "races/rival/flow/RaceManager.h"
#include "races/rival/scene/InputManager.h"
#include "races/rival/sound/AudioManager.h"
#include "races/workshop/hud/NosIndicator.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace RaceMechanics::Scripts::PowerUp {

REGISTER(PowerUpController)

void PowerUpController::OnStarted() { _controller = GetComponent<Car::CarController>(); }

void PowerUpController::OnFrame() {
    const float delta = Clock::Delta();
    if (delta <= 0) return;  // taps on the pause's buttons are no double taps
    // Stands before the race checks, so that a boost still runs out after the finish.
    if (_boostLeft > 0 && (_boostLeft -= delta) <= 0) SetBoost(false);
    const auto* race = RaceManager::Instance();
    if (!race || !race->RaceStarted || RaceHub::RaceFinishedBool) return;
    if (nosFillAmount < nosMaxFillValue) {
        if (_nosTimer > 0) {
            _nosTimer -= delta;
        } else if (_controller->IsCrashed) {
            // Leaves the whole frame: with the wait over and the charge not full, a crashed car
            // neither fills nor burns.
            return;
        } else {
            // With 24 as divisor, a drift of 12 degrees to either side gives 0.5, thus 30 a second
            // at any frame rate.
            const float drift = std::abs(_controller->GetDriftAngle() / driftAngleDivideAmount);
            nosFillAmount = std::min(nosFillAmount + drift * 60 * delta, nosMaxFillValue);
        }
    }
    if (auto* indicator = UI::NosIndicator::Instance())
        indicator->UpdateNosProgressImage(nosFillAmount, nosMaxFillValue);
    if (const auto* finger = Managers::InputManager::Instance(); finger && finger->DoubleTap) Burn();
}

void PowerUpController::Burn() {
    constexpr auto id = "NosFilling";
    // Half a charge burns half as long: 50 of 100 with a nosDuration of 3 gives 1.5 seconds.
    const float seconds = nosMaxFillValue > 0 ? nosFillAmount * nosDuration / nosMaxFillValue : 0;
    if (auto* indicator = UI::NosIndicator::Instance(); indicator && !indicator->IsNosTutorialShowed())
        indicator->CompleteTutorial();
    // The tween of an earlier burn would go on writing nosFillAmount beside the new one.
    Tween::KillAll(id);
    Tween::Value(this, &PowerUpController::nosFillAmount, 0, seconds)
        .Ease(Ease::Linear)
        .Id(id)
        .OnComplete(this, [this] { _nosTimer = nosDuration; });
    Boost(seconds);
    if (const auto* audio = Audio::AudioManager::Instance()) audio->PlayEffect(Audio::SFXType::NOS);
}

void PowerUpController::Boost(float seconds) {
    // Times do not add up, the longer one wins: 1.5 seconds make 1 left into 1.5, but leave 2 as
    // they are.
    _boostLeft = std::max(_boostLeft, seconds);
    if (_boostLeft > 0) SetBoost(true);
}

void PowerUpController::SetBoost(bool on) {
    for (auto* boost : {&topSpeedBoost, &accelerationBoost})
        if ((*boost)->Value() != on) (*boost)->SetValue(on);
}

/// A pad on the road that once drives the player's car beyond its top speed.
class SpeedBoostArea final : public Component, public Car::Interfaces::IInteractable {
public:
    float boostDuration = 1.5f;  // seconds
    FIELDS(boostDuration)

    void Interact(Car::CarCollisionBase& collision) override {
        Car::CarController& car = collision.Car();
        // A car stays in the list as long as the pad exists, so driving over it again gives
        // nothing.
        if (std::ranges::count(_boostedCars, &car, &Ref<Car::CarController>::Get)) return;
        _boostedCars.push_back(&car);
        if (auto* nos = car.GetComponent<PowerUpController>()) nos->Boost(boostDuration);
    }

private:
    std::vector<Ref<Car::CarController>> _boostedCars;
};
REGISTER(SpeedBoostArea)

}  // namespace RaceMechanics::Scripts::PowerUp
