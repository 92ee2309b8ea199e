#pragma once

/// How much the window's renderer takes on. Weak devices draw fewer pixels and fewer shadows.
struct RenderQuality {
    /// Of the screen's width and height, for the scene; the interface is always sharp.
    float renderScale = 1;
    /// Metres. What is farther away casts no shadow, which keeps the near ones sharp.
    float shadowDistance = 80;
    int shadowResolution = 1024;  // pixels, in both directions
    int shadowCascades = 1;       // maps, the next one for what is farther away
    bool hasFog = true;

    static RenderQuality& Current() {
        static RenderQuality current;
        return current;
    }
};
