#pragma once
#include "platform/drawing/Colour.h"
#include "platform/objects/Component.h"
#include "platform/ui/Layout.h"
#include "platform/ui/UiMotion.h"

class Painter;
class RectTransform;

/// Base of what shows on a rectangle.
class Graphic : public Component, public UiMotion {
public:
    /// Whether it takes presses, and keeps them from what it covers.
    bool raycastTarget = true;
    FIELDS(colour, raycastTarget)

    const Colour& GetColour() const { return colour; }
    void SetColour(Colour value);
    float Alpha() const { return colour.a; }
    void SetAlpha(float alpha) { SetColour(colour.WithAlpha(alpha)); }
    /// Fades a second colour that multiplies the first, as buttons do to show their state.
    void FadeTint(Colour to, float seconds);
    const Colour& Tint() const { return tint; }

    RectTransform& Rect() const;

protected:
    /// Higher layers are drawn over lower ones on the same rectangle.
    explicit Graphic(int layer) : layer(layer) {}

    friend struct Layout;
    friend class UiDrawing;

    virtual void Paint(Painter& painter) const = 0;
    virtual LayoutSizes Measure(int /*axis*/) const { return {}; }
    /// How much it hides of all that is behind its rectangle, up to 1.
    virtual float Cover() const { return 0; }
    /// Its look changed.
    void Changed() { changes++; }
    /// Its colour and tint together.
    Colour Mixed(Colour with = {}) const;

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

    Colour colour;

private:
    bool Step(float seconds) override;

    Colour tint, tintFrom, tintTo;
    float fadeTime = 0, fadeLength = 0;
    uint32_t changes = 0;
    const int layer;
};
