#include "races/rival/car/CarPartReferenceHolder.h"

#include "platform/data/Registry.h"
#include "races/rival/car/CarVFXController.h"

namespace RaceMechanics::Scripts::Car {

REGISTER(CarPartReferenceHolder)
REGISTER(OpponentPositionHolder)
REGISTER(CarColorHolder)

}  // namespace RaceMechanics::Scripts::Car
