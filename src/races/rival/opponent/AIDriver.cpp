#include "races/rival/opponent/AIDriver.h"

#include <algorithm>

#include "platform/data/Registry.h"
#include "platform/physics/Physics.h"
#include "races/rival/collisions/CarAnimationController.h"

namespace RaceMechanics::Scripts::Car::Actors {

REGISTER(AIDriver)

void AIDriver::ResetDrift() {
    _cleanLane = nullptr;
    InputVector.x = 0;
    Touching = false;
}

void AIDriver::OnStarted() {}
void AIDriver::OnFrame() {}

}  // namespace RaceMechanics::Scripts::Car::Actors
