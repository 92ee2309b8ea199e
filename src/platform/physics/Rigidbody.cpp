/*
 * Joins the physics world while the body is enabled, and turns pushes into changes of the
 * velocities that it holds.
 */
#include "platform/physics/Rigidbody.h"

#include <algorithm>

#include "platform/data/Registry.h"
#include "platform/physics/PhysicsWorld.h"

REGISTER(Rigidbody)

void Rigidbody::OnEnabled() { PhysicsWorld::Add(*this); }
void Rigidbody::OnDisabled() { PhysicsWorld::Remove(*this); }

void Rigidbody::Push(glm::vec3 impulse, std::optional<glm::vec3> point) {
    if (isKinematic) return;
    // The floor of 0.001 kg keeps a mass of zero from dividing by zero.
    velocity += impulse / std::max(mass, 0.001f);
    if (point) angularVelocity += PhysicsWorld::Turn(*this, impulse, *point);
}
