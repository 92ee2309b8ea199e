#include "races/rival/collisions/CarCollisionBase.h"

#include "platform/data/Registry.h"
#include "races/rival/collisions/CarAnimationController.h"
#include "races/rival/collisions/Touchable.h"
#include "races/rival/opponent/PlayerActor.h"

namespace RaceMechanics::Scripts::Car {

REGISTER(CarCollisionBase)

void CarCollisionBase::OnCreated() { _isPlayer = Object().GetComponentInParent<Actors::PlayerActor>(true); }

void CarCollisionBase::Jump(float height, bool animate) const {
    if (auto* animation = Object().GetComponentInParent<CarAnimationController>())
        animation->Jump(height, animate);
}

void CarCollisionBase::OnCollision(Collider& /*other*/, std::span<const glm::vec3> /*points*/) {}

void CarCollisionBase::OnTriggerEnter(Collider& other) {
    if (auto* thing = other.GetComponent<Interfaces::IInteractable>()) thing->Interact(*this);
}

}  // namespace RaceMechanics::Scripts::Car
