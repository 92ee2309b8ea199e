#pragma once
#include <glm/vec2.hpp>
#include <string_view>
#include <vector>

#include "platform/data/Enum.h"

struct AtlasRows;
struct ImDrawList;
struct ImFontAtlas;

ENUM(Typeface, Regular, Bold, Black, Condensed)

/// Text and icons. Measuring reads only the font files' tables, so a head-less run may measure as it likes.
/// Glyphs are drawn into the atlas when they are first shown, at the very size they have on the screen.
namespace Fonts {
/// Width and height of a line whose letters are `size` high. Grows in proportion with the size, so layout may
/// measure in its own units.
glm::vec2 Measure(std::string_view line, Typeface face, float size);

float LineHeight(float size);

/// Whether there is a letter for the first character of a text. Else it would show as an empty box.
bool HasLetter(std::string_view text);

/// Draws a line, in pixels.
void Draw(ImDrawList& list, std::string_view line, Typeface face, float size, glm::vec2 topLeft,
          unsigned colour);

/// The text that shows an icon, by its Font Awesome name ("fa-road"); empty if there is none. Icons mix with
/// letters in one text.
std::string_view Icon(std::string_view name);

/// Where a glyph stands in the atlas, as shares of its width and height.
struct AtlasPlace {
    glm::vec2 from{0}, to{0};
};
AtlasPlace PlaceOfIcon(std::string_view name);

/// A letter of a line, for who draws it without a draw list. The line's letters are 1 high; it begins at 0,
/// on its foot, and y points up.
struct Letter {
    glm::vec2 from{0}, to{0};  // lower left, upper right
    AtlasPlace place;
};
/// Good until the next line is spelt.
const std::vector<Letter>& Spell(std::string_view line, Typeface face);

/// One texture for shapes, glyphs and ImGui's own widgets. Give it to `ImGui::CreateContext`.
ImFontAtlas& Atlas();
/// Before a frame is drawn: what stands in the atlas then stays where it is until the frame is complete.
void MakeRoom();
/// Counts when all glyphs have left their places, so that whoever keeps a drawing draws again.
unsigned Version();
AtlasRows& ChangedRows();
}  // namespace Fonts
