/*
 * Turns the camera's position and directions into axes, and with these converts between points of
 * the scene and pixels. Both conversions share one scale, the pixels per metre, so that one undoes
 * the other. Perspective divides that scale by the depth.
 */
#include "platform/drawing/Camera.h"

#include <cmath>
#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

glm::mat4 Camera::Place() const {
    const glm::vec3 z = glm::normalize(forward);
    // `forward` may have any length but zero, and must not be parallel to `up`, or the cross
    // product has no direction.
    const glm::vec3 x = glm::normalize(glm::cross(up, z));
    return {glm::vec4(x, 0), glm::vec4(glm::cross(z, x), 0), glm::vec4(z, 0), glm::vec4(position, 1)};
}

float Camera::PixelsPerMetre(float screenHeight) const {
    // At 1080 pixels and 60 degrees this is 540 / tan(30°) = 935; a metre seen 10 m away then
    // takes 93.5.
    return orthographic > 0 ? screenHeight / orthographic
                            : screenHeight / 2 / std::tan(glm::radians(fieldOfView) / 2);
}

std::optional<glm::vec2> Camera::ToScreen(glm::vec3 point, glm::vec2 screen) const {
    const glm::mat4 place = Place();
    const glm::vec3 way = point - position;
    const float depth = glm::dot(way, glm::vec3(place[2]));
    if (depth < nearest) return std::nullopt;
    const float pixels = PixelsPerMetre(screen.y) / (orthographic > 0 ? 1 : depth);
    return screen * 0.5f +
           pixels * glm::vec2(glm::dot(way, glm::vec3(place[0])), glm::dot(way, glm::vec3(place[1])));
}

Ray Camera::ThroughPixel(glm::vec2 pixel, glm::vec2 screen) const {
    const glm::mat4 place = Place();
    const glm::vec2 offset = (pixel - screen * 0.5f) / PixelsPerMetre(screen.y);
    if (orthographic > 0) return {glm::vec3(place * glm::vec4(offset, 0, 1)), glm::vec3(place[2])};
    return {position, glm::normalize(glm::vec3(place * glm::vec4(offset.x, offset.y, 1, 0)))};
}
