/*
 * Keeps the fuel level and, through its change event, the share that `fuelRate` publishes.
 * `FuelConsumption` takes fuel for one frame, and `RunDry` stops the car when the tank is empty or
 * nearly so. `fuelEmpty` then blocks further use until a refill has run to its end.
 */
#include "driving/effects/CarFuelController.h"

#include <algorithm>

#include "core/hub/events/Driving.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Pause.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "platform/data/Registry.h"
#include "platform/math/Normalize.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Waits.h"
#include "platform/time/Clock.h"

namespace Hub = Managers::EventManager;

namespace Mechanic::Fuel {

REGISTER(CarFuelController)

void CarFuelController::OnEnabled() {
    Listen(Hub::StartGame, &CarFuelController::Fill);
    Listen(Hub::StartFuelRefillProcess, &CarFuelController::RefillFuel);
    Listen(fuel->OnValueChanged, &CarFuelController::OnFuelChanged);
    Listen(Hub::PauseGame, [this] { paused = true; });
    Listen(Hub::ResumeGame, [this] { paused = false; });
}

// With a tank of 60, an amount of 30 gives 0.5.
float CarFuelController::Share(float amount) const {
    return Normalize(amount, 0, levelSettings->GetFuel(), 0, 1);
}

void CarFuelController::Fill() { fuel->SetValue(levelSettings->GetFuel()); }

void CarFuelController::OnFuelChanged(float amount) { fuelRate->SetValue(Share(amount)); }

void CarFuelController::FuelConsumption() {
    if (paused || fuelEmpty || stopCar->Value()) return;
    if (!carThrottleInput->Value()) {
        elapsedTime = 0;
        return;
    }
    elapsedTime += Clock::Delta();
    // The first tenth of a second of each press is free, as letting go sets the time back to zero.
    if (elapsedTime <= 0.1f) return;
    // With idle speed 60 and top speed 260, driving at 160 gives a load of 0.5, so half the
    // consumption of the level is taken.
    const float load =
        Normalize(speed->Value(), levelSettings->GetIdleSpeed(), levelSettings->GetTopSpeedLimit(), 0, 1);
    DecreaseFuel(load * levelSettings->GetFuelConsumption() * Clock::Delta());
}

void CarFuelController::DecreaseFuel(float amount) {
    const float left = fuel->Value() / levelSettings->GetFuel();
    float multiplier = 1;  // the last drops last longer
    // With 100 in a full tank and the throttle held, use falls to a fifth from 15 down and to a
    // tenth from 7.5 down.
    if (carThrottleInput->Value() && left <= 0.15f) multiplier = left <= 0.075f ? 0.1f : 0.2f;
    // It stops between two moves, and not in the middle lane.
    if (left <= 0.09f && carThrottleInput->Value() && playerProgressLane->Value() != LaneType::Lane2 &&
        easeDpn->Value() <= 0.02f) {
        fuelTween = TweenFuel(0, 0.15f);
        RunDry();
    }
    fuel->SetValue(std::clamp(fuel->Value() - multiplier * amount, 0.0f, 9999.0f));
    // The check of `fuelEmpty` keeps this from running a second time after the early stop above.
    if (fuel->Value() <= 0 && !fuelEmpty) RunDry();
}

void CarFuelController::RunDry() {
    fuelEmpty = true;
    stopCar->SetValue(true);
}

void CarFuelController::RefillFuel() {
    refilling.Renew();
    Refill(refilling.Token()).Forget();
}

Task<> CarFuelController::Refill(CancelToken token) {
    co_await NextFrame(token);
    // The quick drain to zero may still be running and would write to the same fuel value as the
    // refill.
    fuelTween.Kill();
    fuelTween = TweenFuel(levelSettings->GetFuel(), levelSettings->GetFuelRegenerationTime());
    co_await fuelTween.Wait(token);
    // The car stays stopped while the tank fills. It is freed before the event, so listeners find
    // it ready to drive.
    stopCar->SetValue(false);
    fuelEmpty = false;
    Hub::OnFuelRefilled();
}

Tween CarFuelController::TweenFuel(float amount, float seconds) {
    // Starts from the present level and goes through `SetValue`, so `fuelRate` follows at each
    // step.
    return Tween::Value(
        this, [this](float value) { fuel->SetValue(value); }, fuel->Value(), amount, seconds);
}

}  // namespace Mechanic::Fuel
