#pragma once
#include "hall/walking/BaseCharacterController.h"
#include "platform/ui/Pointer.h"

// Each knows one more way to say where the driver shall go than the one before.

/// To where another thing stands.
class TargetCharacterController : public BaseCharacterController {
public:
    void StartMoveToTransform(const SceneObject& target);
};

/// As the thumb says.
class JoystickCharacterController : public TargetCharacterController {
public:
    Ref<SceneObject> cam;  // forward for the thumb is forward for the camera
    FIELDS(cam)

    void HandleJoystickMoved(glm::vec2 direction);
    void ResetMovement() { HandleJoystickMoved({0, 0}); }

protected:
    void OnEnabled() override;
};

/// To where the player taps the ground.
class ClickCharacterController : public JoystickCharacterController, public ClickHandler {
public:
    int clickLayer = 0;  // that of the ground
    FIELDS_AFTER(JoystickCharacterController, clickLayer)

    void OnPointerClick(const PointerEvent& event) override;
};
