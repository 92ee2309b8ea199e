/*
 * Measures a text for layout, breaks it into lines for its rectangle and paints it. Two caches
 * carry the work: `preferred`, the size without forced breaks, and `lines`, laid out for the room
 * in `linesRoom`. Changed empties both and asks for new layout if the measured size matters.
 * Painting fetches the lines through Lines, then draws shadow, outline and letters in this order,
 * so that the letters end up on top.
 */
#include "platform/ui/Label.h"

#include <algorithm>

#include "platform/data/Registry.h"
#include "platform/ui/Painter.h"
#include "platform/ui/RectTransform.h"

REGISTER(Label)

void Label::SetText(std::string_view value) {
    if (value == text) return;
    text = value;
    Changed();
}

// The colours are applied while painting, so the measured size and the lines stay valid.
void Label::SetGradient(const Colour& upper, const Colour& lower) {
    upperColour = upper;
    lowerColour = lower;
    Graphic::Changed();
}

void Label::Changed() {
    // Keeps the old size while clearing the cache, so that PreferredSize() below measures afresh
    // and can be compared with it. A negative x means that nothing has been measured.
    const glm::vec2 before = std::exchange(preferred, glm::vec2(-1));
    linesRoom = glm::vec2(-1);
    Graphic::Changed();
    // Layout depends only on what it has measured.
    if (IsRunning() && before.x >= 0 && (PreferredSize() != before || Breaks())) Layout::Mark(Rect());
}

// With `autoSize` this is false even for a wide text, so Measure then gives the height of the
// unbroken text.
bool Label::Breaks() const { return wrap && !autoSize && PreferredSize().x > Rect().Width(); }

glm::vec2 Label::PreferredSize() const {
    if (preferred.x < 0) {
        TextLines whole;
        whole.Lay(richText, text, Style(size), 0, false, align);
        preferred = whole.size;
    }
    return preferred;
}

LayoutSizes Label::Measure(int axis) const {
    if (axis == 0) return {.preferred = PreferredSize().x};
    if (!Breaks()) return {.preferred = PreferredSize().y};
    TextLines broken;
    // The height comes from the present width, so the width has to be placed before heights are
    // measured.
    broken.Lay(richText, text, Style(size), Rect().Width(), true, align);
    return {.preferred = broken.size.y};
}

// Besides answering, it leaves its layout in `lines`; callers rely on that, and the last call
// decides what is shown.
bool Label::Fits(float letterSize, glm::vec2 room) const {
    lines.Lay(richText, text, Style(letterSize), room.x, wrap, align);
    return lines.size.x <= room.x + 0.01f && lines.size.y <= room.y + 0.01f;
}

void Label::BreakEvenly(float letterSize, float room) const {
    const int count = lines.count;
    const auto lay = [&](float width) {
        lines.Lay(richText, text, Style(letterSize), width, true, align);
        return lines.count <= count;
    };
    // Halves the range until it is within 4 units of the narrowest width that keeps the line
    // count. In a room of 400 it tries 200 first, then 100 if the lines still suffice or 300 if
    // not.
    float tooNarrow = 0, narrowest = room;
    while (narrowest - tooNarrow > 4) {
        const float middle = (tooNarrow + narrowest) / 2;
        (lay(middle) ? narrowest : tooNarrow) = middle;
    }
    // The last width tried may have been too narrow, so the accepted one is laid out again.
    lay(narrowest);
    // The lines were aligned within the narrower width and have to move into the full room: from
    // 300 to 400, an `align` of value 1 shifts them by 50, and 2 by 100.
    for (TextLines::Piece& piece : lines.pieces)
        piece.at.x += (room - narrowest) * static_cast<float>(align) / 2;
}

const TextLines& Label::Lines() const {
    const glm::vec2 room = Rect().Size() - glm::vec2(margins.x + margins.y, 0);
    // Only the room is compared, which is why changes of text or other fields must go through
    // Changed() to have an effect here.
    if (room == linesRoom) return lines;
    linesRoom = room;
    float letterSize = size;
    // Searches between a size taken as fitting and one known to be too large, until they are at
    // most 1 apart: from 16 and 40 it tries 28, then 34 or 22. `minSize` itself is not tested, so
    // a text too large even for that is shown at `minSize`.
    if (!Fits(size, room) && autoSize) {
        letterSize = minSize;
        float tooLarge = size;
        while (tooLarge - letterSize > 1) {
            const float middle = (letterSize + tooLarge) / 2;
            (Fits(middle, room) ? letterSize : tooLarge) = middle;
        }
        // Restores the lines of the chosen size, as the last attempt may have failed.
        Fits(letterSize, room);
    }
    if (wrap && lines.count > 1) BreakEvenly(letterSize, room.x);
    if (overflow == TextOverflow::Ellipsis) lines.Shorten(room.x);
    return lines;
}

void Label::Paint(Painter& painter) const {
    if (text.empty()) return;
    if (shadowColour.a > 0) PaintLines(painter, shadowOffset, &shadowColour);
    if (outlineColour.a > 0) {
        // Its copies lie over each other and under the letters: it has to fade faster than these.
        const float shown = painter.Alpha() * GetColour().a;
        // At a shown opacity of 0.5 the outline keeps a quarter of its own here, before PaintLines
        // applies the label's opacity.
        const Colour outline = outlineColour.WithAlpha(outlineColour.a * shown * shown);
        for (const glm::vec2 way : {glm::vec2(1, 0),
                                    {-1, 0},
                                    {0, 1},
                                    {0, -1},
                                    {0.7f, 0.7f},
                                    {-0.7f, 0.7f},
                                    {0.7f, -0.7f},
                                    {-0.7f, -0.7f}})
            PaintLines(painter, way * outlineWidth, &outline);
    }
    PaintLines(painter, {0, 0}, nullptr);
}

void Label::PaintLines(Painter& painter, glm::vec2 offset, const Colour* only) const {
    const Area box = Rect().LocalArea();
    const TextLines& shown = Lines();
    // With a box 100 high and a text of 60, the spare 40 puts the text 0, 20 or 40 below the upper
    // edge for top, middle or bottom. A text that is too high gives a negative value and sticks
    // out accordingly.
    const float spare = box.Size().y - shown.size.y;
    const glm::vec2 start =
        glm::vec2(box.min.x + margins.x, box.max.y - spare * static_cast<float>(verticalAlign) / 2) + offset;
    for (const TextLines::Piece& piece : shown.pieces) {
        const Colour& own = piece.style.colour;
        // Shadow and outline use one flat colour and take just the opacity of the letters, so that
        // they fade along with them.
        const auto colour = [&](const Colour& edge) {
            return only ? only->WithAlpha(only->a * own.a * GetColour().a * Tint().a)
                        : Mixed({own.r * edge.r, own.g * edge.g, own.b * edge.b, own.a * edge.a});
        };
        painter.Text(piece.text, piece.style.face, piece.style.size, start + piece.at, colour(upperColour),
                     colour(lowerColour));
    }
}
