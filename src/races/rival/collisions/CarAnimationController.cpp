#include "races/rival/collisions/CarAnimationController.h"

#include <cmath>

#include "platform/data/Registry.h"
#include "platform/motion/Animator.h"
#include "platform/random/Random.h"

namespace RaceMechanics::Scripts::Car {

REGISTER(CarAnimationController)

void CarAnimationController::Initialize(SceneObject& carModel, SceneObject& carBase) {
    constexpr float sinks = 0.11f;  // metres
    _carModel = &carModel;
    _carBase = &carBase;
    _baseDefaultY = carBase.transform.LocalPosition().y;
    _baseJumpY = _baseDefaultY - sinks;
}

void CarAnimationController::Jump(float, bool) {}
void CarAnimationController::CompleteTweens() { _jump.Complete(); }
void CarAnimationController::KillTweens() { _jump.Kill(); }

}  // namespace RaceMechanics::Scripts::Car
