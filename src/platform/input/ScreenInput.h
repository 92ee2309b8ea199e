#pragma once
#include <glm/vec2.hpp>
#include <string>
#include <vector>

enum class TouchPhase { Began, Moved, Ended, Cancelled };

/// One change of one finger. A mouse is finger 0 while its button is held.
struct Touch {
    int id = 0;
    TouchPhase phase = TouchPhase::Began;
    glm::vec2 position{0};  ///< Pixels from the top left.
};

/// Printable keys are their lower-case character.
enum class Key : int {
    Backspace = 8,
    Tab = 9,
    Enter = 13,
    Back = 27,  ///< The phone's back button, or Escape.
    Space = 32,
    Delete = 127,
    Left = 256,
    Right,
    Up,
    Down,
    F1,
    F2,
    F3,
    F4,
};

struct KeyPress {
    Key key;
    bool down;
};

/// What the player and the system did to the window since the last frame. A test fills it by hand.
struct ScreenInput {
    std::vector<Touch> touches;
    std::vector<KeyPress> keys;
    std::string text;  ///< Typed characters, in UTF-8.

    // How things stand now.
    glm::ivec2 size{540, 960};  ///< Pixels.
    bool focused = true;
    bool paused = false;  ///< Minimised, or the phone shows another program.
    bool quit = false;

    void NextFrame() { touches.clear(), keys.clear(), text.clear(); }
};
