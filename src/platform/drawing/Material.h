#pragma once
#include <optional>
#include <string_view>

#include "platform/data/Fields.h"
#include "platform/drawing/Colour.h"

/// What a surface is made of.
struct Material {
    Colour colour;
    float metal = 0;
    float roughness = 0.6f;
    float glow = 0;                    ///< Light of its own, as a multiple of its colour,
    std::optional<Colour> glowColour;  ///< or of this one.
    std::optional<Colour> rimColour;   ///< Where the surface turns away, as two-coloured paint has it.
    float rust = 0;                    ///< How much of it has rusted, from 0 to 1.

    FIELDS(colour, metal, roughness, glow, glowColour, rimColour, rust)

    /// Sets a value by the name under which shaders know it, such as "_BaseColor" or "_Metallic". Answers
    /// false when none is called so.
    bool Set(std::string_view name, const Colour& value);
    bool Set(std::string_view name, float value);

    bool operator==(const Material&) const = default;
};
