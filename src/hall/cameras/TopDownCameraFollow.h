#pragma once
#include <glm/vec3.hpp>
#include <limits>

#include "platform/objects/Component.h"

/// Hovers above someone, within bounds.
class TopDownCameraFollow : public Component {
public:
    Ref<SceneObject> target;
    glm::vec3 offset{0, 10, -10};
    float minX = -std::numeric_limits<float>::infinity(), maxX = -minX;
    float minZ = minX, maxZ = maxX;
    float positionSmoothTime = 0.2f;
    float rotationSmoothSpeed = 5;
    float rotationX = 60, rotationY = 0, rotationZ = 0;                        // degrees
    bool lockRotationX = false, lockRotationY = false, lockRotationZ = false;  // stay as they are
    FIELDS(target, offset, minX, maxX, minZ, maxZ, positionSmoothTime, rotationSmoothSpeed, rotationX,
           rotationY, rotationZ, lockRotationX, lockRotationY, lockRotationZ)

    /// Is there at once, when its target was put elsewhere.
    void Jump();

private:
    void OnEnabled() override;
    void OnLateFrame() override;
    glm::vec3 DesiredPosition() const;
    glm::quat DesiredRotation() const;

    glm::vec3 _velocity{0};
};
