#pragma once
#include "platform/objects/Component.h"
#include "races/rival/collisions/Touchable.h"

namespace RaceMechanics::Scripts {

/// Where the track begins.
class Startlane : public Component {};

/// Where it ends. The first car that drives into it decides the race.
class Finishlane : public Component, public Car::Interfaces::IInteractable {
public:
    void Interact(Car::CarCollisionBase& collision) override;
};

}  // namespace RaceMechanics::Scripts
