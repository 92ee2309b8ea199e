#pragma once
#include <filament/Engine.h>

/// The atlas of letters and icons on the graphics card, for all that draw with it.
class GlyphTexture {
public:
    explicit GlyphTexture(filament::Engine& engine) : engine(engine) {}
    ~GlyphTexture();

    /// Brings it up to date.
    filament::Texture* Get();

private:
    filament::Engine& engine;
    filament::Texture* texture = nullptr;
    unsigned version = 0;
};
