/*
 * Builds a rotation from one turn per axis, and reads the angles back from where the turned axes
 * point.
 */
#include "platform/math/Angles.h"

#include <algorithm>
#include <cmath>

glm::quat RotationFrom(glm::vec3 degrees) {
    const glm::vec3 angles = glm::radians(degrees);
    return glm::angleAxis(angles.y, glm::vec3(0, 1, 0)) * glm::angleAxis(angles.x, glm::vec3(1, 0, 0)) *
           glm::angleAxis(angles.z, glm::vec3(0, 0, 1));
}

glm::vec3 DegreesOf(glm::quat rotation) {
    const glm::mat3 axes(rotation);
    // Rounding can push the sine slightly beyond 1, for which `asin` has no answer.
    glm::vec3 angles(std::asin(std::clamp(-axes[2].y, -1.0f, 1.0f)), 0, 0);
    // Near 90 degrees the cosine of x, a factor in both `atan2` pairs, vanishes.
    if (std::abs(axes[2].y) < 0.99999f) {
        angles.y = std::atan2(axes[2].x, axes[2].z);
        angles.z = std::atan2(axes[0].y, axes[1].y);
    } else {
        angles.y = std::atan2(-axes[0].z, axes[0].x);  // straight up or down, y and z turn the same way
    }
    return glm::degrees(angles);
}

float EulerAngleClamp(float angle) {
    // 190 becomes -170, but 550 only becomes 190.
    if (angle > 180) return angle - 360;
    if (angle < -180) return angle + 360;
    return angle;
}
