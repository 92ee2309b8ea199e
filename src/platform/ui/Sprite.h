#pragma once
#include <string>
#include <string_view>

#include "platform/data/Type.h"
#include "platform/drawing/Colour.h"

/// A picture for the user interface: a shape, an icon, or an icon on a shape. Content writes it in words:
///
///     fa-car                              an icon
///     box 24 #FF9A2E #E8731A              a box with round corners, shaded from top to bottom
///     circle #1B2430 fa-bolt #FFC83D      an icon on a disc, each with its colour
///     box 40 #FFFFFF00 line 6 #FFFFFF     an outline
///     box 28 #2C7BE5 edge #1B57A8         a thick lower edge, as buttons have
///     cars/L001                           a model's portrait
///     cars/L001#C4161C#FFFFFF             the same, its first materials in other colours
struct Sprite {
    enum class Shape : uint8_t { None, Box, Circle };
    Shape shape = Shape::None;
    float corner = 0;
    Colour upper, lower;
    float line = 0;  // width of the outline
    Colour lineColour;
    Colour edge{0, 0, 0, 0};
    std::string icon;  // as `Fonts::Icon` names it, or a model's key
    Colour iconColour;

    Sprite() = default;
    /// From words; what is wrong with them is logged.
    Sprite(std::string_view words);
    Sprite(const char* words) : Sprite(std::string_view(words)) {}
    /// Answers false when the words make no sense.
    static bool Parse(std::string_view words, Sprite& sprite);
    std::string Words() const;

    bool IsPortrait() const { return icon.find('/') != icon.npos; }
    bool IsEmpty() const { return shape == Shape::None && icon.empty(); }
    bool operator==(const Sprite&) const = default;
};

template <>
struct ValueFormat<Sprite> {
    static constexpr const char* expected = "a sprite, such as \"circle #1B2430 fa-bolt #FFC83D\"";
    static bool Read(const Json& from, Sprite& sprite);
    static void Write(JsonWriter& to, const Sprite& sprite);
};
