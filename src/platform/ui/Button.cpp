/*
 * Gives a button its look and its press: holding shrinks the drawn size, release starts a motion
 * that swings it back, and a click raises `onClick`. `OnPointerDown` sets `pressedIn`, which
 * `Step` later fades out.
 */
#include "platform/ui/Button.h"

#include <algorithm>
#include <cmath>

#include "platform/data/Registry.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "platform/ui/RectTransform.h"
#include "platform/ui/Style.h"

REGISTER(Button)

void Button::MakeLook() {
    AddComponent<Image>().SetSprite(Style::button);
    if (!Object().GetComponentInChildren<Label>(true))
        Style::AddLabel(Object(), "Label", Style::WordsOf(Name()), Style::gap);
}

void Button::OnEnabled() {
    Selectable::OnEnabled();
    isHeld = false;
    pressedIn = 0;
    Rect().parts.drawnSize = 1;
}

void Button::OnPointerDown(const PointerEvent& event) {
    Selectable::OnPointerDown(event);
    constexpr float farthest = 24, most = 0.1f, tallest = 800;  // beyond it is a part of the screen, no key
    const glm::vec2 size = Rect().Size();
    if (size.y > tallest) return;
    isHeld = true;
    // With a longest side of 600 it shrinks by 24 / 600 = 0.04; with 200 it would be 0.12 but
    // stops at 0.1. The 1 keeps an empty rectangle from dividing by zero.
    pressedIn = std::min(farthest / std::max({size.x, size.y, 1.0f}), most);
    Rect().parts.drawnSize = 1 - pressedIn;
}

void Button::OnPointerUp(const PointerEvent& event) {
    Selectable::OnPointerUp(event);
    isHeld = false;
    sinceRelease = 0;
    UiMotion::Start(static_cast<UiMotion*>(this));
}

bool Button::Step(float seconds) {
    constexpr float swing = 28, calm = 12, rest = 0.4f;
    if (isHeld) return false;
    sinceRelease += seconds;
    const bool isOver = sinceRelease >= rest;
    // Starts at 1, so the size goes on from where the press left it. The cosine then turns
    // negative: after 0.1 s a `pressedIn` of 0.1 gives about 1.03.
    const float left = isOver ? 0 : std::exp(-calm * sinceRelease) * std::cos(swing * sinceRelease);
    Rect().parts.drawnSize = 1 - pressedIn * left;
    return !isOver;
}

void Button::OnPointerClick(const PointerEvent& /*event*/) { onClick(); }
