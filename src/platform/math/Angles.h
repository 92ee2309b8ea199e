#pragma once
#include <glm/gtc/quaternion.hpp>
#include <glm/vec3.hpp>

// Rotations in degrees around each axis. Something turns around z first, then x, then y: it leans, nods, and
// heads somewhere.

glm::quat RotationFrom(glm::vec3 degrees);
/// From -180 to 180, around x from -90 to 90.
glm::vec3 DegreesOf(glm::quat rotation);
/// Brings an angle back within half a turn, by one turn at most.
float EulerAngleClamp(float angle);
