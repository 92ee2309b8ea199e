#pragma once
#include "platform/data/Fields.h"

/// How much the window's renderer takes on. Weak devices draw fewer pixels, shadows and puffs of smoke.
struct RenderQuality {
    /// Of the screen's width and height, for the scene; the interface is always sharp.
    float renderScale = 1;
    /// Of the scene's picture, in pixels, at most. Phones have more than anybody can tell apart in motion.
    int shorterSide = 1080;
    /// Metres. What is farther away casts no shadow, which keeps the near ones sharp.
    float shadowDistance = 80;
    bool hasSoftShadows = true;
    float detailDistance = 70;  ///< Metres. What is farther away has simpler shapes.
    float smoke = 1;            ///< The share of its puffs that comes.
    bool hasFog = true;
    int shadowResolution = 1024;  ///< Pixels, in both directions.
    int shadowCascades = 1;       ///< Maps, the next one for what is farther away.
    FIELDS(renderScale, shorterSide, shadowDistance, hasSoftShadows, detailDistance, smoke, hasFog,
           shadowResolution)

    static RenderQuality& Current() {
        static RenderQuality current;
        return current;
    }
};
