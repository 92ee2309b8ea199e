/*
 * Maps shader property names onto the fields of a material, one setter for colours and one for
 * numbers.
 */
#include "platform/drawing/Material.h"

bool Material::Set(std::string_view name, const Colour& value) {
    for (const char* paint : {"_BaseColor", "_Color", "_Color_A", "_TintColor"}) {
        if (name == paint) return colour = value, true;
    }
    if (name == "_Color_B") return rimColour = value, true;
    if (name == "_Emission_Color") return glowColour = value, true;
    return false;
}

bool Material::Set(std::string_view name, float value) {
    if (name == "_Metallic") return metal = value, true;
    // Smoothness runs the other way: 0.7 becomes a roughness of 0.3.
    if (name == "_Smoothness" || name == "_Coat_Smooth") return roughness = 1 - value, true;
    if (name == "_Emission") return glow = value, true;
    if (name == "_Opacity") return colour.a = value, true;
    if (name == "_Rusted") return rust = value, true;
    // Answers true for this name, but drops the value.
    return name == "_CoatMask";  // all paint here has a coat
}
