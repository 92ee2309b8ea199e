/*
 * Switches a car's crash fire and explosion together, and plays its sparks on request.
 */
#include "races/rival/car/CarVFXController.h"

#include "platform/data/Registry.h"

namespace RaceMechanics::Scripts::Car {

REGISTER(CarVFXController)

void CarVFXController::SetCrashFireActivity(bool state) const {
    // Both or neither: with one of the two unset, the other is left as it is.
    if (!crashFire || !explosion) return;
    crashFire->SetActive(state);
    explosion->Object().SetActive(state);
    explosion->Play();
}

void CarVFXController::EnableSparks() const {
    if (sparks) sparks->Play();
}

}  // namespace RaceMechanics::Scripts::Car
