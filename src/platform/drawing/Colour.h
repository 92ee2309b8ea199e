#pragma once
#include <optional>
#include <string>
#include <string_view>

/// A colour as designers write it (sRGB, 0 to 1). Light is computed in linear colours; the renderer converts.
struct Colour {
    float r = 1, g = 1, b = 1, a = 1;

    constexpr Colour() = default;
    constexpr Colour(float r, float g, float b, float a = 1) : r(r), g(g), b(b), a(a) {}

    /// From "#RRGGBB" or "#RRGGBBAA"; the hash may be missing.
    static std::optional<Colour> Parse(std::string_view text);
    static Colour Lerp(Colour from, Colour to, float share);

    constexpr Colour WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    /// As ImGui's draw lists take it.
    unsigned Packed() const;

    bool operator==(const Colour&) const = default;
};

/// "#RRGGBBAA"
std::string ToText(Colour colour);
