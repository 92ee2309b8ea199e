#pragma once
#include <glm/vec2.hpp>
#include <string_view>
#include <vector>

#include "platform/drawing/Colour.h"
#include "platform/drawing/Fonts.h"

ENUM(TextAlign, Left, Centre, Right)

struct TextStyle {
    Typeface face = Typeface::Regular;
    float size = 0;
    Colour colour;  // multiplies the label's
    bool operator==(const TextStyle&) const = default;
};

/// A text broken into lines. It may hold marks, each of which lasts until it is closed or the text ends:
///
///     <b>bold</b>  <size=30>  <size=80%>  <color=#FFC83D>  <alpha=#88>  <icon=fa-bolt>  <br>
///
/// Any other mark shows as it is.
struct TextLines {
    /// A run of one style on one line; views into the text it was made from.
    struct Piece {
        std::string_view text;
        TextStyle style;
        glm::vec2 at;  // its upper left corner, y up, from the text's
        float width;
        int line;
    };
    std::vector<Piece> pieces;
    glm::vec2 size{0};
    int count = 0;

    /// `room` is the width within which lines are aligned; longer ones are broken at spaces if `wrap` is set.
    void Lay(bool withMarks, std::string_view text, const TextStyle& style, float room, bool wrap,
             TextAlign align);
    /// Ends the lines that are too wide with an ellipsis.
    void Shorten(float room);

private:
    void EndLine(size_t first, size_t last, const TextStyle& base, float room, TextAlign align);
    /// Makes one piece of those that stand side by side in one style.
    void Join();
};
