#pragma once
#include <cstdint>
#include <glm/vec2.hpp>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "platform/time/DateTime.h"

inline namespace Enums {
enum class SceneType;
enum class ScreenType;
}  // namespace Enums

/// What the command line asks for.
struct Options {
    std::optional<double> headless;  // seconds of virtual time, without a window
    std::optional<uint64_t> seed;
    std::optional<DateTime> date;  // none: today
    std::string data;
    std::string content;  // none: that of the game
    std::string touches;
    std::string screenshot;
    glm::ivec2 size{0, 0};     // of the window, in pixels; 0: what suits the screen
    std::optional<int> notch;  // pixels of it that a phone's camera would hide
    std::string sound;
    std::string report;
    std::optional<ScreenType> screen;                             // to open as soon as the car drives
    std::optional<SceneType> scene;                               // to begin in, instead of the first
    bool isNewPlayer = false;                                     // a customer comes before he drives
    std::vector<std::pair<std::string, std::string>> parameters;  // by name, that begin with another value

    /// None, after a message, when the program has nothing more to do.
    static std::optional<Options> Parse(int count, char** arguments, int& exitCode);
};
