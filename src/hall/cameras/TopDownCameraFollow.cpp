/*
 * Moves a camera after its target each frame, by damped position and slerped rotation.
 * DesiredPosition and DesiredRotation work out where it should be; OnLateFrame approaches that
 * gradually, while Jump takes it over at once. Speed and damping can be changed by events from the
 * hall's settings panel.
 */
#include "hall/cameras/TopDownCameraFollow.h"

#include <algorithm>

#include "core/hub/events/Hall.h"
#include "platform/data/Registry.h"
#include "platform/math/Angles.h"
#include "platform/math/SmoothDamp.h"
#include "platform/time/Clock.h"

namespace Hub = Managers::EventManager;

REGISTER(TopDownCameraFollow)

void TopDownCameraFollow::OnEnabled() {
    Listen(Hub::SetCameraMoveSpeed, [this](float speed) {
        // A higher speed means a shorter smoothing time: 5 gives 0.2 seconds. Zero would divide by
        // zero and is ignored.
        if (speed > 0) positionSmoothTime = 1 / speed;
    });
    Listen(Hub::SetCameraDamping, [this](float damping) {
        if (damping > 0) rotationSmoothSpeed = damping;
    });
}

glm::vec3 TopDownCameraFollow::DesiredPosition() const {
    glm::vec3 position = target->transform.Position() + offset;
    // The bounds apply after the offset, so they limit the camera and not its target.
    position.x = std::clamp(position.x, minX, maxX);
    position.z = std::clamp(position.z, minZ, maxZ);
    return position;
}

glm::quat TopDownCameraFollow::DesiredRotation() const {
    const glm::vec3 now = DegreesOf(Place().Rotation());
    return RotationFrom({lockRotationX ? now.x : rotationX, lockRotationY ? now.y : rotationY,
                         lockRotationZ ? now.z : rotationZ});
}

void TopDownCameraFollow::OnLateFrame() {
    if (!target) return;
    Place().SetPosition(
        SmoothDamp(Place().Position(), DesiredPosition(), _velocity, positionSmoothTime, Clock::Delta()));
    // At 60 frames a second and a speed of 5, each frame covers about a twelfth of the remaining
    // turn. The cap at 1 keeps a long frame from turning past the goal.
    const float share = std::min(rotationSmoothSpeed * Clock::Delta(), 1.0f);
    Place().SetRotation(glm::slerp(Place().Rotation(), DesiredRotation(), share));
}

void TopDownCameraFollow::Jump() {
    if (!target) return;
    // Speed left over from the old place would otherwise carry the camera on after the jump.
    _velocity = {0, 0, 0};
    Place().JumpTo(DesiredPosition());
    Place().SetRotation(DesiredRotation());
}
