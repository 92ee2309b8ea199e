#pragma once
#include <glm/gtc/quaternion.hpp>
#include <glm/vec3.hpp>
#include <optional>

class SceneObject;

/// Where an object goes: `{.parent = &garage, .position = {0, 0, 5}}`. What is left out stays as it is.
struct Placement {
    SceneObject* parent = nullptr;
    bool keepsPlace = false;            ///< In the world, whatever the parent; else its local place is kept.
    std::optional<glm::vec3> position;  ///< In the world.
    std::optional<glm::quat> rotation;  ///< In the world.
    std::optional<glm::vec3> scale;     ///< Below the parent.

    void Apply(SceneObject& object) const;
};
