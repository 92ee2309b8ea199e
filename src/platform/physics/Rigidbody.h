#pragma once
#include <glm/vec3.hpp>
#include <optional>

#include "platform/objects/Component.h"

/// Moves its object and the colliders on and below it. Where the transform is set meanwhile, it goes there,
/// and touches what is on the way, unless that was a jump (`Transform::JumpTo`).
/// One that is not kinematic is held up by walls at any speed if it has one solid collider; with several,
/// only up to its own thickness a step.
class Rigidbody : public Component {
public:
    bool isKinematic = false;  ///< Moved by nothing but its transform: no gravity, no push.
    bool useGravity = true;
    float mass = 1;                ///< In kilograms.
    glm::vec3 velocity{0};         ///< Metres a second.
    glm::vec3 angularVelocity{0};  ///< Radians a second.
    FIELDS(isKinematic, useGravity, mass, velocity, angularVelocity)

    /// A momentary force, in kilograms times metres a second. At a point, it turns the body, too.
    void Push(glm::vec3 impulse, std::optional<glm::vec3> point = {});

private:
    friend class PhysicsWorld;
    void OnEnabled() override;
    void OnDisabled() override;
};
