#pragma once

/// How much the window's renderer takes on. Weak devices draw fewer pixels and fewer shadows.
struct RenderQuality {
    float renderScale = 1;  // of the screen's width and height, for the scene; the interface is always sharp
    float shadowDistance = 80;  // metres

    static RenderQuality& Current() {
        static RenderQuality current;
        return current;
    }
};
