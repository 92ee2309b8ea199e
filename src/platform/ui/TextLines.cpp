/*
 * Breaks a text into pieces of one style and gives each a line and a place. Lay cuts the text into
 * words, spaces and marks, measures each part with the style that Marks holds at that point, and
 * closes a line through EndLine when it is full or a break is asked for. Join then merges
 * neighbours. Shorten works on the result of Lay and relies on the pieces of a line standing
 * together. Pieces only view the text, so it has to outlive them.
 */
#include "platform/ui/TextLines.h"

#include <algorithm>
#include <charconv>
#include <string>

namespace {
constexpr std::string_view ellipsis = "…";
/// How far below the top of a line its letters stand, as a share of the line's height.
constexpr float baseline = 0.79f;

float Width(std::string_view text, const TextStyle& style) {
    return Fonts::Measure(text, style.face, style.size).x;
}

/// The styles that are open at one place of a text.
class Marks {
public:
    explicit Marks(const TextStyle& base) : base(base) {}
    const TextStyle& Now() const { return open.empty() ? base : open.back().style; }

    /// Answers false when the mark, "size=30" or "/size", means nothing.
    bool Take(std::string_view mark) {
        if (mark.starts_with('/')) {
            // Looks for the innermost open mark of that name and closes it with all that were
            // opened inside it: "</b>" after "<b><size=30>" ends both.
            for (size_t i = open.size(); i-- > 0;) {
                if (open[i].name != mark.substr(1)) continue;
                open.erase(open.begin() + static_cast<std::ptrdiff_t>(i), open.end());
                return true;
            }
            // A closing alpha with nothing open is swallowed; other closing marks without a
            // partner show as text.
            return mark == "/alpha";
        }
        const size_t equals = mark.find('=');
        const std::string_view name = mark.substr(0, equals);
        const std::string_view value = equals == mark.npos ? "" : mark.substr(equals + 1);
        // Changes go to a copy, so a refused mark leaves the open styles as they were.
        TextStyle style = Now();
        if (!Change(style, name, value)) return false;
        open.push_back({name, style});
        return true;
    }

private:
    bool Change(TextStyle& style, std::string_view name, std::string_view value) const {
        if (name == "b") {
            style.face = Typeface::Bold;
            return value.empty();
        }
        if (name == "size") {
            float size = 0;
            const char* end = value.data() + value.size();
            const char* after = std::from_chars(value.data(), end, size).ptr;
            if (after == value.data()) return false;
            // A percentage is of the label's own size, not of the enclosing mark's: "80%" of 42 is
            // 33.6, however deeply it is nested.
            style.size = after != end && *after == '%' ? base.size * size / 100 : size;
            return true;
        }
        if (name == "color" || name == "alpha") {
            // Two digits are an opacity, the rest is a colour.
            const bool isAlpha = name == "alpha";
            // The value is "#" and two digits. "#88" is read as the colour "#FFFFFF88", of which
            // only the opacity is used.
            if (isAlpha && value.size() != 3) return false;
            const std::optional<Colour> read =
                Colour::Parse(isAlpha ? std::string("#FFFFFF").append(value.substr(1)) : std::string(value));
            if (!read) return false;
            style.colour = isAlpha ? style.colour.WithAlpha(read->a) : *read;
            return true;
        }
        return false;
    }

    struct Mark {
        std::string_view name;
        TextStyle style;
    };
    TextStyle base;
    std::vector<Mark> open;
};
}  // namespace

void TextLines::EndLine(size_t first, size_t last, const TextStyle& base, float room, TextAlign align) {
    // A line without pieces still takes up the height of the base style, so blank lines keep their
    // space.
    float highest = first == last ? Fonts::LineHeight(base.size) : 0;
    float width = 0;
    for (size_t i = first; i < last; i++) {
        highest = std::max(highest, Fonts::LineHeight(pieces[i].style.size));
        width += pieces[i].width;
    }
    // With a room of 300 and a width of 100, the line starts at 0, 100 or 200.
    float x = (room - width) * (align == TextAlign::Left ? 0 : align == TextAlign::Centre ? 0.5f : 1);
    for (size_t i = first; i < last; i++) {
        Piece& piece = pieces[i];
        // Smaller letters are lowered until they stand on the same baseline as the highest: line
        // heights of 50 and 30 move the smaller ones down by 20 * 0.79 = 15.8.
        piece.at = {x, -size.y - (highest - Fonts::LineHeight(piece.style.size)) * baseline};
        piece.line = count;
        x += piece.width;
    }
    // Only now, because the height so far was the top of this line in the loop above.
    size = {std::max(size.x, width), size.y + highest};
    count++;
}

void TextLines::Lay(bool withMarks, std::string_view text, const TextStyle& style, float room, bool wrap,
                    TextAlign align) {
    pieces.clear();
    size = {0, 0};
    count = 0;
    Marks marks(style);
    size_t first = 0;  // of this line
    size_t word = 0;   // the first piece of the last word
    float width = 0;
    const float limit =
        wrap ? room * 1.0001f + 0.01f : 1e9f;  // rounding must not break a line that just fits

    const auto endLine = [&](size_t last) {
        EndLine(first, last, style, room, align);
        first = last;
    };
    const auto add = [&](std::string_view part) {
        if (part.empty()) return;
        const float partWidth = Width(part, marks.Now());
        pieces.push_back({part, marks.Now(), {}, partWidth, 0});
        width += partWidth;
        if (part.front() == ' ' && wrap) {
            // The next word starts after this space. Spaces never cause a break themselves, so
            // they may stick out at the end of a line.
            word = pieces.size();
        } else if (width > limit && word > first) {
            // Emptied, it adds no width when the line is aligned, and Join removes it.
            pieces[word - 1] = {{}, pieces[word - 1].style, {}, 0, 0};  // the space at which it breaks
            endLine(word);
            width = 0;
            // A word can consist of several pieces when marks change its style midway; all of them
            // move to the new line.
            for (size_t i = word; i < pieces.size(); i++) width += pieces[i].width;
        }
    };

    while (!text.empty()) {
        if (text.front() == '\n') {
            endLine(pieces.size());
            word = first, width = 0;
            text.remove_prefix(1);
            continue;
        }
        if (withMarks && text.front() == '<') {
            const size_t end = text.find('>');
            const std::string_view mark = end == text.npos ? "" : text.substr(1, end - 1);
            const std::string_view icon = mark.starts_with("icon=") ? Fonts::Icon(mark.substr(5)) : "";
            // Take comes last because it changes the open styles. A mark that nothing accepts
            // falls through and is laid as plain text.
            if (mark == "br" || !icon.empty() || (!mark.empty() && marks.Take(mark))) {
                text.remove_prefix(end + 1);
                if (mark == "br") endLine(pieces.size()), word = first, width = 0;
                add(icon);
                continue;
            }
        }
        // The search starts at the second character, so a "<" that is no mark is consumed and the
        // loop moves on.
        size_t end = text.find_first_of("<\n", 1);
        // When wrapping, a part is either a run of spaces or a run without any, which is what the
        // code above needs to find the breaks.
        if (wrap) end = std::min(end, text.front() == ' ' ? text.find_first_not_of(' ') : text.find(' '));
        const std::string_view part = text.substr(0, end);
        text.remove_prefix(part.size());
        add(part);
    }
    // The last line has no break after it. An empty text gets one line this way.
    endLine(pieces.size());
    Join();
}

// Packs the pieces towards the front in place and drops the empty ones. It runs after the last
// line is closed, since EndLine works with indices into the list.
void TextLines::Join() {
    size_t kept = 0;
    for (size_t i = 0; i < pieces.size(); i++) {
        Piece& piece = pieces[i];
        if (piece.text.empty()) continue;
        Piece* before = kept ? &pieces[kept - 1] : nullptr;
        // The texts must also touch in memory, as one view has to cover both: a mark cut out
        // between them keeps them apart.
        if (before && before->line == piece.line && before->style == piece.style &&
            before->text.data() + before->text.size() == piece.text.data()) {
            before->text = {before->text.data(), before->text.size() + piece.text.size()};
            before->width += piece.width;
        } else {
            pieces[kept++] = piece;
        }
    }
    pieces.resize(kept);
}

void TextLines::Shorten(float room) {
    for (size_t first = 0, last = 0; first < pieces.size(); first = last) {
        while (last < pieces.size() && pieces[last].line == pieces[first].line) last++;
        const float start = pieces[first].at.x;
        if (pieces[last - 1].at.x + pieces[last - 1].width - start <= room + 0.01f) continue;
        // The ellipsis is placed by distances from the start of the line, so the line is moved to
        // 0 first.
        for (size_t i = first; i < last; i++)
            pieces[i].at.x -= start;  // it fills the room, however it was aligned

        const float dots = Width(ellipsis, pieces[first].style);
        // Skips the pieces that fit together with the dots, and stops at the line's last piece at
        // the latest.
        size_t cut = first;
        while (cut + 1 < last && pieces[cut].at.x + pieces[cut].width + dots <= room) cut++;
        Piece& piece = pieces[cut];
        while (!piece.text.empty() && piece.at.x + piece.width + dots > room) {
            // Goes back over the bytes that continue a UTF-8 character, so that none is cut in
            // half: both bytes of "é" go together.
            size_t length = piece.text.size() - 1;
            while (length > 0 && (piece.text[length] & 0xc0) == 0x80) length--;  // the rest of a character
            piece.text = piece.text.substr(0, length);
            piece.width = Width(piece.text, piece.style);
        }
        // Built before the list changes, because erasing and inserting would leave the reference
        // to the cut piece dangling.
        const Piece end{ellipsis, piece.style, piece.at + glm::vec2(piece.width, 0), dots, piece.line};
        const auto at = pieces.begin() + static_cast<std::ptrdiff_t>(cut) + 1;
        pieces.insert(pieces.erase(at, pieces.begin() + static_cast<std::ptrdiff_t>(last)), end);
        // The line now ends with the ellipsis, at cut + 1. The old end no longer fits the changed
        // list.
        last = cut + 2;
    }
}
