/*
 * Turns a car's contacts into jumps, crashes, pushes and feedback. A trigger first acts on the car
 * through Interact, which may call back into Jump or Car, and is then tried as something to crash
 * into. A solid contact crashes and pushes the body that was hit. Both ways share CrashInto.
 */
#include "races/rival/collisions/CarCollisionBase.h"

#include "core/hub/RaceEventManager.h"
#include "core/vocabulary/Races.h"
#include "platform/data/Registry.h"
#include "platform/physics/Rigidbody.h"
#include "races/rival/car/CarController.h"
#include "races/rival/collisions/CarAnimationController.h"
#include "races/rival/collisions/Touchable.h"
#include "races/rival/opponent/PlayerActor.h"
#include "races/rival/sound/AudioManager.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace RaceMechanics::Scripts::Car {

REGISTER(CarCollisionBase)

void CarCollisionBase::OnCreated() { _isPlayer = Object().GetComponentInParent<Actors::PlayerActor>(true); }

// Dereferences what the search finds, so this component needs a CarController on its way up.
CarController& CarCollisionBase::Car() const {
    return *Ref<CarController>(Object().GetComponentInParent<CarController>(true));
}

void CarCollisionBase::Jump(float height, bool animate) const {
    if (auto* animation = Object().GetComponentInParent<CarAnimationController>())
        animation->Jump(height, animate);
}

void CarCollisionBase::CrashInto(const Collider& other) const {
    auto* thing = other.GetComponent<Interfaces::ICrashable>();
    if (!thing) return;
    thing->Crash();
    // DontCrash spares this car only: the thing it hit has crashed already.
    if (!DontCrash) Car().ObstacleCrash(Place().Position());
}

void CarCollisionBase::OnCollision(Collider& other, std::span<const glm::vec3> points) {
    constexpr int props = 7;  // the layer of what stands about
    if (Rigidbody* body = other.Body()) {
        // Pushes add up over the contact points: with the default forces, two points give the body
        // 2 * 2500 = 5000 along the road.
        for (const glm::vec3& point : points) {
            CrashInto(other);
            const glm::vec3 way = point - Place().Position();
            const float length = glm::length(way);
            // A point at the car's own position gives no direction, and dividing by its length
            // would spoil the vector; then only the forward push is left.
            if (length > 0.00001f) body->Push(way / length * forceMagnitude, point);
            body->Push({0, 0, forwardForceMagnitude});
        }
    }
    if (!_isPlayer || other.Object().layer != props) return;
    if (auto* sound = Audio::AudioManager::Instance()) sound->PlayEffect(Audio::SFXType::PROPHIT);
    RaceHub::SendHapticPulse(Extensions::HapticType::Light);
}

void CarCollisionBase::OnTriggerEnter(Collider& other) {
    if (auto* thing = other.GetComponent<Interfaces::IInteractable>()) thing->Interact(*this);
    CrashInto(other);
}

}  // namespace RaceMechanics::Scripts::Car
