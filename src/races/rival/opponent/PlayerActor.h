#pragma once
#include "platform/objects/Component.h"

namespace RaceMechanics::Scripts::Car::Actors {

/// Marks the player's race car.
class PlayerActor : public Component {};

}  // namespace RaceMechanics::Scripts::Car::Actors
