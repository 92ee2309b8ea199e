/*
 * Makes four components of a car model known to the registry, and has the car's loader dress a
 * rival's car by its level row.
 */
#include "races/rival/car/CarPartReferenceHolder.h"

#include "core/interfaces/ICarModificationLoader.h"
#include "platform/data/Registry.h"
#include "races/rival/car/CarVFXController.h"

namespace RaceMechanics::Scripts::Car {

REGISTER(CarPartReferenceHolder)
REGISTER(OpponentPositionHolder)
REGISTER(RivalOutfit)
REGISTER(CarColorHolder)

void RivalOutfit::PutOn() {
    auto& looks = Need<::Interfaces::ICarModificationLoader>();
    // The loader gets the address of this component's own row, and gets it before it is asked to
    // customize.
    looks.SetLevelData(&level);
    looks.ApplyRandomCustomizations();
}

}  // namespace RaceMechanics::Scripts::Car
