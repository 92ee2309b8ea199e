#pragma once
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <optional>

struct Ray {
    glm::vec3 origin{0};
    glm::vec3 direction{0, 0, 1};
};

/// Where the scene is seen from. Space is x to the right, y up, z forward, in metres.
struct Camera {
    glm::vec3 position{0, 2, -6};
    glm::vec3 forward{0, 0, 1};
    glm::vec3 up{0, 1, 0};
    float fieldOfView = 60;  ///< From top to bottom, in degrees.
    float orthographic = 0;  ///< Metres from top to bottom, without perspective; 0: with it.
    float nearest = 0.2f;
    float farthest = 1000;
    float rush = 0;                ///< How much the picture's edges streak, up to 1.
    std::optional<glm::vec3> car;  ///< Goes as fast as the camera, and doesn't streak.
    uint32_t layers = UINT32_MAX;  ///< The layers of objects that it sees, a bit each.

    void LookAt(glm::vec3 target) { forward = target - position; }

    /// The pixel (from the lower left) at which a point of the scene shows; none if it lies behind the
    /// camera.
    std::optional<glm::vec2> ToScreen(glm::vec3 point, glm::vec2 screen) const;
    /// From the camera through a pixel into the scene.
    Ray ThroughPixel(glm::vec2 pixel, glm::vec2 screen) const;

    /// How many pixels a metre takes on a screen of this height: at a distance of 1 m, or anywhere when there
    /// is no perspective.
    float PixelsPerMetre(float screenHeight) const;
    /// Columns right, up, forward and position: the camera's place in the scene.
    glm::mat4 Place() const;
};
