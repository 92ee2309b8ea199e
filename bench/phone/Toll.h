#pragma once
#include <cstdint>
#include <string>
#include <vector>

/// What drawing asks of a graphics card, counted between Filament and OpenGL.
struct Toll {
    struct Shader {
        std::string name;
        int64_t draws = 0, triangles = 0, pixels = 0, operations = 0;
        Shader& operator+=(const Shader& other);
    };
    std::vector<Shader> shaders;
    int64_t bytes = 0;  // sent to the card

    /// Before the first window opens.
    static void BeginCounting();
    /// Of all since the last call. A picture must have been read back after that.
    static Toll Take();
};
