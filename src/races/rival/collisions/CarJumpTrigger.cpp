/*
 * Keeps the height and kind of a jump, and passes both to each car that drives through.
 */
#include "races/rival/collisions/CarJumpTrigger.h"

#include "platform/data/Registry.h"
#include "platform/random/Random.h"
#include "races/rival/collisions/CarCollisionBase.h"

namespace RaceMechanics::Scripts::Car {

REGISTER(CarJumpTrigger)  // spare

void CarJumpTrigger::Initialize(float height, bool animate) {
    _jumpHeight = height;
    _animate = animate;
    // All ramps go off first, so a repeated call leaves no earlier pick standing, and a drop shows
    // none.
    for (const auto& ramp : rampModels) ramp->SetActive(false);
    if (animate && !rampModels.empty()) random->Pick(rampModels)->SetActive(true);
}

void CarJumpTrigger::Interact(CarCollisionBase& collision) { collision.Jump(_jumpHeight, _animate); }

}  // namespace RaceMechanics::Scripts::Car
