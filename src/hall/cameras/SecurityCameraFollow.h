#pragma once
#include <glm/gtc/quaternion.hpp>

#include "platform/objects/Component.h"

/// Stays where it hangs, and only turns after someone, as far as its mount lets it. All limits are degrees
/// from how it hung at first.
class SecurityCameraFollow : public Component {
public:
    Ref<SceneObject> target;
    float rotationSmoothSpeed = 5;
    bool clampPitch = true;
    float minPitch = -30, maxPitch = 30;
    bool clampYaw = true;
    float minYaw = -45, maxYaw = 45;
    bool clampRoll = false;
    float minRoll = 0, maxRoll = 0;
    FIELDS(target, rotationSmoothSpeed, clampPitch, minPitch, maxPitch, clampYaw, minYaw, maxYaw, clampRoll,
           minRoll, maxRoll)

private:
    void OnStarted() override { _initialRotation = Place().Rotation(); }
    void OnLateFrame() override;

    glm::quat _initialRotation{1, 0, 0, 0};
};
