/*
 * Turns three kinds of wishes into movement of the base class: a target object, a joystick
 * direction and a tap on the ground. The first and the last become walks to a place. The joystick
 * gives one step for each event, so it has to be reported again for him to keep going.
 */
#include "hall/walking/CharacterControllers.h"

#include <glm/geometric.hpp>

#include "core/hub/events/Hall.h"
#include "platform/data/Registry.h"
#include "platform/drawing/CameraView.h"
#include "platform/input/Input.h"
#include "platform/physics/Physics.h"

namespace Hub = Managers::EventManager;

REGISTER(TargetCharacterController)
REGISTER(JoystickCharacterController)
REGISTER(ClickCharacterController)

namespace {
// A thumb pushed out by 0.1 or less counts as still.
constexpr float deadZone = 0.01f;  // squared
constexpr float reach = 100;       // metres

/// Along the ground. Nothing for a direction that points straight up or down.
glm::vec2 Flat(glm::vec3 direction) {
    const glm::vec2 flat(direction.x, direction.z);
    const float length = glm::length(flat);
    return length > 1e-5f ? flat / length : glm::vec2(0);
}
}  // namespace

void TargetCharacterController::StartMoveToTransform(const SceneObject& target) {
    Walk(target.transform.Position(), true);
}

void JoystickCharacterController::OnEnabled() {
    Listen(Hub::OnJoystickMoved, &JoystickCharacterController::HandleJoystickMoved);
    Listen(Hub::DisableJoystickForOnboarding, &JoystickCharacterController::ResetMovement);
}

void JoystickCharacterController::HandleJoystickMoved(glm::vec2 direction) {
    if (glm::dot(direction, direction) <= deadZone) {
        // A resting thumb must not freeze the figure's gait while he walks to a place.
        if (!IsNavMoving()) Animate(0);
        return;
    }
    const Transform& camera = cam->transform;
    // Flattened first, so a tilted camera doesn't slow him. With the camera looking along z, a
    // thumb at (0, 1) gives a step along z.
    MoveAnalog(Flat(camera.Forward()) * direction.y + Flat(camera.Right()) * direction.x);
}

void ClickCharacterController::OnPointerClick(const PointerEvent& event) {
    const CameraView* camera = CameraView::Current();
    if (!camera) return;
    const Ray ray = camera->AsCamera().ThroughPixel(event.position, Input::ScreenSize());
    // A clickLayer of 3 makes the mask 8, so things on other layers aren't hit.
    if (const auto hit = Physics::CastRay(ray.origin, ray.direction, reach, 1u << clickLayer))
        MoveToPosition(hit->point);
}
