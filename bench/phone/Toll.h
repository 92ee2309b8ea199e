#pragma once
#include <cstdint>
#include <string>
#include <vector>

/// What drawing asks of a graphics card, counted between Filament and OpenGL.
struct Toll {
    struct Shader {
        std::string name;
        uint32_t pixels = 0, operations = 0;
    };
    int draws = 0;
    int64_t triangles = 0, bytes = 0;  // bytes: sent to the card
    std::vector<Shader> shaders;

    /// Before the first window opens.
    static void BeginCounting();
    /// Of all since the last call. A picture must have been read back after that.
    static Toll Take();
};
