#pragma once
#include <glm/vec2.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "platform/data/Enum.h"
#include "platform/math/Area.h"

enum class TouchPhase { Began, Moved, Stationary, Ended, Cancelled };

/// One finger in one frame. All positions on the screen are pixels from its lower left corner, y up.
struct Touch {
    int id = 0;  // the same from its beginning to its end
    TouchPhase phase = TouchPhase::Began;
    glm::vec2 position{0};
    glm::vec2 delta{0};  // since the last frame
};

/// Printable keys are their lower-case character. `Back` is the phone's back button, or Escape; of `Alt`,
/// `Shift` and `Ctrl` it is either one.
ENUM(Key, Backspace = 8, Tab, Enter = 13, Back = 27, Space = 32, Delete = 127, Left = 256, Right, Up, Down,
     F1, F2, F3, F4, Alt, Shift, Ctrl)

/// What the player does in this frame. It changes only between frames.
namespace Input {
/// The fingers on the screen, in the order in which they came down; one that was lifted in this frame is
/// still there, as ended. A mouse is no finger: while only a mouse is used, this is empty.
const std::vector<Touch>& Touches();

/// Buttons 0 (left), 1 (right) and 2 (middle). The first finger moves the mouse and holds its left button, so
/// code that only knows the mouse works on a phone.
bool MouseDown(int button = 0);  // since the last frame
bool MouseHeld(int button = 0);
bool MouseUp(int button = 0);  // since the last frame
glm::vec2 MousePosition();
/// Whether this finger is the one that moves the mouse, for code that looks at both.
bool IsMouse(const Touch& finger);
glm::vec2 Scroll();  // of the wheel, in notches; y up

/// What can press a widget: the fingers, and the real mouse as finger `mousePointer` while its left button is
/// held.
const std::vector<Touch>& Presses();
inline constexpr int mousePointer = -1;

bool AnyKeyDown();  // in this frame, as the next
bool KeyDown(Key key);
bool KeyHeld(Key key);
const std::string& TypedText();  // in UTF-8

glm::vec2 ScreenSize();
/// The shorter side, by which drags are measured: no hand wants to cross a wide window.
float ShorterSide();
/// The part of the screen that no notch or rounded corner hides.
Area SafeArea();

/// Off, only one finger at a time counts.
void SetMultiTouch(bool on);

// What the window, a test or a recording tells. It shows from the next frame on; what is shorter than a frame
// is spread over as many as it takes, so that no tap gets lost.

void TouchChanged(int id, TouchPhase phase, glm::vec2 position);
void MouseMoved(glm::vec2 position);
void MouseButton(int button, bool down);
void WheelTurned(glm::vec2 notches);
void KeyChanged(Key key, bool down);
void TextTyped(std::string_view text);
void SetScreen(glm::vec2 size);
void SetScreen(glm::vec2 size, Area safeArea);
/// Lifts every finger, button and key, as when the program goes to the background.
void ReleaseAll();

/// Called once at the start of each frame.
void NextFrame();
}  // namespace Input
