#pragma once
#include <glm/vec2.hpp>
#include <optional>
#include <string>
#include <vector>

#include "platform/input/Input.h"

/// Plays what a text file says a player does, for head-less runs and recordings. A line holds the seconds
/// since the start and one deed; a place is a widget's path or two shares of the screen, from its lower left
/// corner:
///
///     1.5  tap   Screen/Shop/buyCarButton
///     3    hold  0.5 0.2  2.5                 for so many seconds
///     8    drag  0.5 0.5  0.5 0.8  0.3        within so many seconds
///     9    type  Zoe
///     9.5  key   Shift+F1
///     10   down  0.5 0.5                      a finger of its own, as a recording has it
///     10.1 move  0.6 0.5
///     10.2 up    0.6 0.5
///
/// Empty lines and those that begin with # say nothing.
class TouchFile {
public:
    /// What can't be read is logged and left out.
    explicit TouchFile(const std::string& path);
    /// Call it before each frame.
    void Play();
    bool IsOver() const { return next == deeds.size() && !isDown; }

private:
    struct Deed {
        double time = 0;
        double length = 0;
        std::string widget;  // or the place
        glm::vec2 from{0}, to{0};
        std::string text;
        std::vector<Key> keys;
        std::optional<TouchPhase> phase;  // of a recorded finger
    };
    static bool Read(const std::string& line, Deed& deed);
    static bool Find(const Deed& deed, glm::vec2& from, glm::vec2& to);

    std::vector<Deed> deeds;
    size_t next = 0;
    bool isDown = false;  // the finger of the deed before `next`
    glm::vec2 from{0}, to{0};
};
