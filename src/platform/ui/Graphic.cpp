/*
 * Keeps an enabled graphic listed on its rectangle in the order of layers, and multiplies its
 * colour with a tint that can fade. A new colour and each step of a fade count as a change of its
 * look.
 */
#include "platform/ui/Graphic.h"

#include <algorithm>

#include "platform/ui/RectTransform.h"

RectTransform& Graphic::Rect() const { return RectTransform::On(Object()); }

void Graphic::OnCreated() { Rect(); }

void Graphic::OnEnabled() {
    std::vector<Graphic*>& all = Rect().parts.graphics;
    // Goes before the first higher layer, so equals keep the order in which they were enabled: a 0
    // joining 0, 0, 1 becomes the third.
    all.insert(
        std::find_if(all.begin(), all.end(), [this](const Graphic* other) { return other->layer > layer; }),
        this);
    Layout::Mark(Rect());
}

void Graphic::OnDisabled() {
    if (RectTransform* rect = RectTransform::Of(Object())) {
        std::erase(rect->parts.graphics, this);
        Layout::Mark(*rect);
    }
}

void Graphic::SetColour(Colour value) {
    if (value == colour) return;
    colour = value;
    Changed();
}

void Graphic::FadeTint(Colour to, float seconds) {
    // Begins at the tint of this moment, so a fade that cuts off another does not jump.
    tintFrom = tint;
    tintTo = to;
    fadeTime = 0;
    fadeLength = seconds;
    if (seconds > 0 && IsRunning()) return UiMotion::Start(static_cast<UiMotion*>(this));
    // With `tintTo` set and the length 0, a fade still under way ends on this colour at its next
    // step.
    tint = to;
    fadeLength = 0;
    Changed();
}

bool Graphic::Step(float seconds) {
    fadeTime += seconds;
    const bool isOver = fadeTime >= fadeLength;
    tint = isOver ? tintTo : Colour::Lerp(tintFrom, tintTo, fadeTime / fadeLength);
    Changed();
    return !isOver;
}

Colour Graphic::Mixed(Colour with) const {
    return {with.r * colour.r * tint.r, with.g * colour.g * tint.g, with.b * colour.b * tint.b,
            with.a * colour.a * tint.a};
}
