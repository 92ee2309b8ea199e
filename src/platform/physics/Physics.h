#pragma once
#include <glm/vec3.hpp>
#include <optional>

class Collider;

struct RayHit {
    Collider* collider;
    glm::vec3 point;
    glm::vec3 normal;
    float distance;
};

namespace Physics {
/// The nearest solid collider on a way, as they stood after the last physics step. `layers` are those of the
/// objects that it hits, a bit each.
std::optional<RayHit> CastRay(glm::vec3 from, glm::vec3 direction, float distance,
                              uint32_t layers = UINT32_MAX);

/// Moves the bodies by 0.02 s and tells who touches whom.
void Step();
}  // namespace Physics
