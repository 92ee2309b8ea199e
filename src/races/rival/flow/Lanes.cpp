/*
 * Registers both ends of the track, and reports a car that enters the finish to the race manager,
 * if there is one.
 */
#include "races/rival/flow/Lanes.h"

#include "platform/data/Registry.h"
#include "races/rival/car/CarController.h"
#include "races/rival/collisions/CarCollisionBase.h"
#include "races/rival/flow/RaceManager.h"

namespace RaceMechanics::Scripts {

REGISTER(Startlane)
REGISTER(Finishlane)

void Finishlane::Interact(Car::CarCollisionBase& collision) {
    if (auto* race = RaceManager::Instance()) race->CarReachedFinishline(collision.Car());
}

}  // namespace RaceMechanics::Scripts
