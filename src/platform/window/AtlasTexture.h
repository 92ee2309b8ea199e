#pragma once
#include <filament/Engine.h>

struct AtlasRows;

/// An atlas on the graphics card, for all that draw with it.
class AtlasTexture {
public:
    struct Pixels {
        const void* (*row)(int);
        int width, height;
        int used;         // rows
        bool isColoured;  // else it has opacity only, a byte each
        AtlasRows& changed;
    };
    AtlasTexture(filament::Engine& engine, Pixels (*read)()) : engine(engine), read(read) {}
    ~AtlasTexture();

    /// Brings it up to date. It is another one when the atlas has grown.
    filament::Texture* Get();

private:
    filament::Engine& engine;
    Pixels (*const read)();
    filament::Texture* texture = nullptr;
    int height = 0;
};
