#pragma once
#include <string>
#include <string_view>

#include "platform/data/Enum.h"
#include "platform/ui/Graphic.h"
#include "platform/ui/TextLines.h"

ENUM(VerticalAlign, Top, Middle, Bottom)
/// What happens to a text that is larger than its rectangle.
ENUM(TextOverflow, Overflow, Ellipsis)

/// Shows a text, which may hold the marks that `TextLines` knows.
class Label final : public Graphic {
public:
    Label() : Graphic(1) { raycastTarget = false; }

    float size = 40;  // of its letters
    /// Takes the largest size down to `minSize` at which the text fits.
    bool autoSize = false;
    float minSize = 16;
    Typeface typeface = Typeface::Bold;
    TextAlign align = TextAlign::Centre;
    VerticalAlign verticalAlign = VerticalAlign::Middle;
    glm::vec2 margins{0};  // at the left and at the right, where no letters stand
    bool wrap = true;
    TextOverflow overflow = TextOverflow::Overflow;
    bool richText = true;
    /// Around the letters; none at opacity 0.
    Colour outlineColour{0, 0, 0, 0};
    float outlineWidth = 3;
    Colour shadowColour{0, 0, 0, 0};
    glm::vec2 shadowOffset{0, -3};
    FIELDS_AFTER(Graphic, text, size, autoSize, minSize, typeface, align, verticalAlign, margins, wrap,
                 overflow, richText, upperColour, lowerColour, outlineColour, outlineWidth, shadowColour,
                 shadowOffset)

    const std::string& Text() const { return text; }
    void SetText(std::string_view value);
    void SetGradient(const Colour& upper, const Colour& lower);
    /// Call it after changing other fields of a living label.
    void Changed();

    /// Width and height of the whole text if no line has to break.
    glm::vec2 PreferredSize() const;
    /// As it stands in the rectangle now: automatic size, line breaks and all.
    const TextLines& Lines() const;

private:
    void Paint(Painter& painter) const override;
    void PaintLines(Painter& painter, glm::vec2 offset, const Colour* only) const;
    LayoutSizes Measure(int axis) const override;
    TextStyle Style(float letterSize) const { return {typeface, letterSize, {}}; }
    bool Fits(float letterSize, glm::vec2 room) const;
    /// Makes its lines about equally long, so that no word is left alone on the last one.
    void BreakEvenly(float letterSize, float room) const;
    /// Whether it takes more than one line, and so as much height as its width leaves it.
    bool Breaks() const;

    std::string text;
    Colour upperColour, lowerColour;  // multiply its colour, from the upper to the lower edge of each letter
    mutable TextLines lines;
    mutable glm::vec2 linesRoom{-1};  // for which the lines were laid out
    mutable glm::vec2 preferred{-1};
};
