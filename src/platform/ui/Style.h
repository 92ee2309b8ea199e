#pragma once
#include <string>
#include <string_view>

#include "platform/drawing/Colour.h"

class Image;
class Label;
class RectTransform;
class SceneObject;

/// How widgets look that nobody has designed yet: one table for all. Sizes are units of a 1080 wide canvas.
namespace Style {
inline constexpr const char* panel = "box 36 #4A8BF0 #2C62C0 edge #173A78";
inline constexpr const char* ground = "box 0 #0B1B3899";  // behind text that stands on the scene
inline constexpr const char* button = "box 36 #FFB03B #FF8A1F edge #B9500C";
inline constexpr const char* field = "box 24 #173A78 line 3 #7FB4FF";
inline constexpr const char* track = "box 18 #173A78";
inline constexpr const char* bar = "box 18 #6FDB5C #3DB53F";
inline constexpr const char* knob = "circle #FFFFFF #DCE8FF line 4 #173A78";
inline constexpr const char* mark = "fa-check #6FDB5C";
inline constexpr const char* picture = "box 36 #5F9CF7 #4C88E4 fa-picture-o #BFD8FF";
inline constexpr const char* scrollBar = "box 5 #FFFFFF66";
inline constexpr Colour text{1, 1, 1, 1};
inline constexpr Colour quietText{0.8f, 0.88f, 1, 1};
inline constexpr float textSize = 42;
inline constexpr float rowHeight = 110;
inline constexpr float gap = 16;

/// "_buyCarButton" as people read it: "Buy car".
std::string WordsOf(std::string_view name);

/// New children that fill their parent but for a margin.
Image& AddImage(SceneObject& parent, const char* name, const char* sprite, float margin = 0);
Label& AddLabel(SceneObject& parent, const char* name, std::string_view text, float margin = 0);
}  // namespace Style
