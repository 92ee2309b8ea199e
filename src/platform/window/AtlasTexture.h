#pragma once
#include <filament/Engine.h>

#include <vector>

/// An atlas on the graphics card, for all that draw with it.
class AtlasTexture {
public:
    struct Pixels {
        const void* data;
        int width, height;
        bool isColoured;  // else it has opacity only, a byte each
        unsigned version;
    };
    AtlasTexture(filament::Engine& engine, Pixels (*read)()) : engine(engine), read(read) {}
    ~AtlasTexture();

    /// Brings it up to date.
    filament::Texture* Get();

private:
    filament::Engine& engine;
    Pixels (*const read)();
    filament::Texture* texture = nullptr;
    std::vector<char> shown;  // its pixels
    unsigned version = 0;
};
