#pragma once
#include <glm/vec3.hpp>

#include "platform/data/Fields.h"
#include "platform/drawing/Colour.h"

/// Sun, sky and air of a scene. The ambient light and the reflections follow from the sky's colours.
struct Environment {
    glm::vec3 sunDirection{-0.45f, -0.75f, 0.5f};  ///< Where its light goes; any length.
    Colour sunColour{1, 0.95f, 0.86f};
    float sunStrength = 1.1f;
    bool shadows = true;

    Colour skyTop{0.25f, 0.55f, 0.93f};
    Colour horizon{0.80f, 0.90f, 0.98f};
    Colour ground{0.52f, 0.54f, 0.55f};
    float ambientStrength = 0.45f;
    Colour clouds{1, 1, 1, 0.85f};  ///< Without opacity there are none.

    Colour fogColour{0.80f, 0.90f, 0.98f};
    float fogStart = 40;        ///< Metres from the camera.
    float fogDensity = 0.006f;  ///< 0 is none; at 0.01 most of a thing is lost 200 m behind the start.

    float exposure = 1;
    FIELDS(sunDirection, sunColour, sunStrength, shadows, skyTop, horizon, ground, ambientStrength, clouds,
           fogColour, fogStart, fogDensity, exposure)

    bool operator==(const Environment&) const = default;
};
