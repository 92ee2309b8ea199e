#pragma once
#include "platform/data/Enum.h"
#include "platform/ui/Graphic.h"
#include "platform/ui/Sprite.h"

ENUM(FillMethod, None, Horizontal, Vertical, Radial)
/// Where filling starts. Horizontal takes `Left` or `Right`, vertical `Bottom` or `Top`, radial any.
ENUM(FillOrigin, Bottom, Right, Top, Left)

/// Shows a sprite, tinted by its colour; without one, a plain box.
class Image final : public Graphic {
public:
    Image() : Graphic(0) {}
    FIELDS_AFTER(Graphic, sprite, fillMethod, fillOrigin, fillClockwise, fillAmount)

    const Sprite& GetSprite() const { return sprite; }
    void SetSprite(Sprite value);

    /// The share that shows, from 0 to 1, unless the method is `None`.
    float FillAmount() const { return fillAmount; }
    void SetFillAmount(float value);
    void SetFill(FillMethod method, FillOrigin origin, bool clockwise = true);
    bool FillsClockwise() const { return fillClockwise; }

private:
    void Paint(Painter& painter) const override;
    float Cover() const override;
    void PaintSprite(Painter& painter) const;

    Sprite sprite;
    FillMethod fillMethod = FillMethod::None;
    FillOrigin fillOrigin = FillOrigin::Bottom;
    bool fillClockwise = true;
    float fillAmount = 1;
};
