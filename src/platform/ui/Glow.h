#pragma once
#include "platform/ui/Graphic.h"

/// Light that fades toward the edges of its rectangle: a soft disc, and rays out of its middle.
class Glow final : public Graphic {
public:
    Glow() : Graphic(0) { raycastTarget = false; }

    int rays = 0;
    float turn = 0;  // of the rays, degrees a second
    FIELDS_AFTER(Graphic, rays, turn)

private:
    void OnFrame() override;
    void Paint(Painter& painter) const override;

    float angle = 0;  // radians
};
