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
inline constexpr const char* panel = "box 36 #18213AF2 #10172AF2 line 3 #33415F";
inline constexpr const char* ground = "box 0 #10172A99";  // behind text that stands on the scene
inline constexpr const char* button = "box 30 #FF9F3D #FF7A1F edge #B84A0C";
inline constexpr const char* field = "box 24 #0B1120 line 3 #42527A";
inline constexpr const char* track = "box 18 #0B1120 line 3 #33415F";
inline constexpr const char* bar = "box 18 #46D37F #27B368";
inline constexpr const char* knob = "circle #FFFFFF #DCE3F0 line 3 #0B1120";
inline constexpr const char* mark = "fa-check #46D37F";
inline constexpr const char* picture = "box 36 #24304F #18213A fa-picture-o #62739C";
inline constexpr const char* scrollBar = "box 5 #FFFFFF66";
inline constexpr Colour text{1, 1, 1, 1};
inline constexpr Colour quietText{0.62f, 0.69f, 0.82f, 1};
inline constexpr float textSize = 42;
inline constexpr float rowHeight = 110;
inline constexpr float gap = 16;

/// "_buyCarButton" as people read it: "Buy car".
std::string WordsOf(std::string_view name);

/// New children that fill their parent but for a margin.
Image& AddImage(SceneObject& parent, const char* name, const char* sprite, float margin = 0);
Label& AddLabel(SceneObject& parent, const char* name, std::string_view text, float margin = 0);
}  // namespace Style
