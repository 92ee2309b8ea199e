/*
 * Translates between the words that describe a picture and the fields of a Sprite. Parse goes
 * through the words once, and each keyword decides which fields the numbers and colours after it
 * will set. Words goes the other way and leaves out what would not show, and the JSON format is a
 * thin layer over both.
 */
#include "platform/ui/Sprite.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>

#include "platform/assets/Assets.h"
#include "platform/data/Json.h"
#include "platform/data/JsonWriter.h"
#include "platform/drawing/Fonts.h"
#include "platform/log/Log.h"

namespace {
/// Takes the next word off the text; empty at its end.
std::string_view NextWord(std::string_view& text) {
    // Text of nothing but spaces finds no letter, so min turns npos into the whole length and the
    // text ends up empty.
    text.remove_prefix(std::min(text.find_first_not_of(' '), text.size()));
    const std::string_view word = text.substr(0, text.find(' '));
    text.remove_prefix(word.size());
    return word;
}

bool ReadNumber(std::string_view word, float& number) {
    // The number has to use up the whole word: "24" is read, "24px" is refused.
    return std::from_chars(word.data(), word.data() + word.size(), number).ptr == word.data() + word.size();
}

/// Without an opacity that is full.
std::string Hex(Colour colour) {
    const std::string text = ToText(colour);
    return text.ends_with("FF") ? text.substr(0, text.size() - 2) : text;
}
}  // namespace

Sprite::Sprite(std::string_view words) {
    // Parse writes straight into the sprite, so after an error it keeps what came before the wrong
    // word.
    if (!Parse(words, *this)) Log::Error("\"{}\" is no sprite", words);
}

bool Sprite::Parse(std::string_view words, Sprite& sprite) {
    sprite = {};
    // These three are the whole state of the parser. A null one means that such a word has no
    // place here and makes the text invalid.
    float* number = nullptr;       // what a number would set now
    Colour* colour = nullptr;      // what a colour would set now
    Colour* nextColour = nullptr;  // and one after that
    for (std::string_view word = NextWord(words); !word.empty(); word = NextWord(words)) {
        if (word == "box" || word == "circle") {
            sprite.shape = word == "box" ? Shape::Box : Shape::Circle;
            number = &sprite.corner, colour = &sprite.upper, nextColour = &sprite.lower;
        } else if (word == "line") {
            number = &sprite.line, colour = &sprite.lineColour, nextColour = nullptr;
        } else if (word == "edge") {
            number = nullptr, colour = &sprite.edge, nextColour = nullptr;
        } else if (word.starts_with("fa-") || word.find('/') != word.npos) {
            // What follows "~" or "#" is not part of the asset's key: for "cars/L001#C4161C" it
            // looks for "cars/L001".
            if (Fonts::Icon(word).empty() && !Assets::Exists(word.substr(0, word.find_first_of("~#"))))
                return false;
            sprite.icon = word;
            number = nullptr, colour = &sprite.iconColour, nextColour = nullptr;
        } else if (word.starts_with('#')) {
            const std::optional<Colour> read = Colour::Parse(word);
            if (!read || !colour) return false;
            *colour = *read;
            // A single colour fills both ends of the shading. A second one then replaces the lower
            // end, and a third finds no target and fails.
            if (nextColour) *nextColour = *read;
            colour = std::exchange(nextColour, nullptr);
        } else {
            if (!number || !ReadNumber(word, *number)) return false;
            // Each keyword takes one number at most, so "box 24 30" is refused.
            number = nullptr;
        }
    }
    return true;
}

std::string Sprite::Words() const {
    std::string words;
    if (shape != Shape::None) {
        // The shape has to come first, since Parse sends the colours to whichever keyword came
        // last.
        words = shape == Shape::Circle ? "circle" : fmt::format("box {}", corner);
        words += ' ' + Hex(upper);
        if (lower != upper) words += ' ' + Hex(lower);
        if (line > 0) words += fmt::format(" line {} {}", line, Hex(lineColour));
        if (edge.a > 0) words += " edge " + Hex(edge);
    }
    // The icon's colour is written even if it is plain white, apart from a full opacity, which Hex
    // drops.
    if (!icon.empty()) words += (words.empty() ? "" : " ") + icon + ' ' + Hex(iconColour);
    return words;
}

bool ValueFormat<Sprite>::Read(const Json& from, Sprite& sprite) {
    const std::string* words = from.AsText();
    return words && Sprite::Parse(*words, sprite);
}

void ValueFormat<Sprite>::Write(JsonWriter& to, const Sprite& sprite) { to.Text(sprite.Words()); }
