#include "races/rival/flow/Lanes.h"

#include "platform/data/Registry.h"

namespace RaceMechanics::Scripts {

REGISTER(Startlane)
REGISTER(Finishlane)

void Finishlane::Interact(Car::CarCollisionBase& /*collision*/) {}

}  // namespace RaceMechanics::Scripts
