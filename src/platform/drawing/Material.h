#pragma once
#include "platform/data/Fields.h"
#include "platform/drawing/Colour.h"

/// What a surface is made of.
struct Material {
    Colour colour;
    float metal = 0;
    float roughness = 0.6f;
    float glow = 0;  ///< Light of its own, as a multiple of its colour.

    FIELDS(colour, metal, roughness, glow)

    bool operator==(const Material&) const = default;
};
