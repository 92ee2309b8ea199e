/*
 * Turns a fixed camera towards its target a little each frame. The wanted direction becomes pitch
 * and yaw in degrees, is measured from the rotation noted at the start, limited axis by axis, and
 * then approached by slerp.
 */
#include "hall/cameras/SecurityCameraFollow.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

#include "platform/data/Registry.h"
#include "platform/math/Angles.h"
#include "platform/time/Clock.h"

REGISTER(SecurityCameraFollow)

void SecurityCameraFollow::OnLateFrame() {
    if (!target) return;
    const glm::vec3 way = target->transform.Position() - Place().Position();
    // Closer than 0.01 units there is no usable direction to normalize.
    if (glm::dot(way, way) < 0.0001f) return;
    const glm::vec3 ahead = glm::normalize(way);
    const glm::vec3 look{glm::degrees(-std::asin(ahead.y)), glm::degrees(std::atan2(ahead.x, ahead.z)), 0};
    const glm::vec3 home = DegreesOf(_initialRotation);
    glm::vec3 turn;
    // The remainder takes the short way round, from -180 to 180: a look of 170 against a home of
    // -170 differs by 340, which becomes -20 and so can be compared with the limits.
    for (glm::length_t axis = 0; axis < 3; axis++)
        turn[axis] = std::remainder(look[axis] - home[axis], 360.0f);
    if (clampPitch) turn.x = std::clamp(turn.x, minPitch, maxPitch);
    if (clampYaw) turn.y = std::clamp(turn.y, minYaw, maxYaw);
    if (clampRoll) turn.z = std::clamp(turn.z, minRoll, maxRoll);
    const float share = std::min(rotationSmoothSpeed * Clock::Delta(), 1.0f);
    Place().SetRotation(glm::slerp(Place().Rotation(), RotationFrom(home + turn), share));
}
