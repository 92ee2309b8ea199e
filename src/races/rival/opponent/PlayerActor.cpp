/*
 * Registers PlayerActor, which adds no behaviour of its own to Component.
 */
#include "races/rival/opponent/PlayerActor.h"

#include "platform/data/Registry.h"

namespace RaceMechanics::Scripts::Car::Actors {
REGISTER(PlayerActor)
}
