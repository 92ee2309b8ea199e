/*
 * Paints a sprite on its rectangle: edge, body and outline as far as it has them, then an icon or
 * a portrait. `Paint` decides how much of it shows; for a partial fill it turns method, origin and
 * amount into wedges that cut what `PaintSprite` draws. `Cover` tells how much of the background
 * that hides.
 */
#include "platform/ui/Image.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/constants.hpp>

#include "platform/data/Registry.h"
#include "platform/ui/Painter.h"
#include "platform/ui/RectTransform.h"

REGISTER(Image)

void Image::SetSprite(Sprite value) {
    if (value == sprite) return;
    sprite = std::move(value);
    Changed();
}

void Image::SetFillAmount(float value) {
    // Clamped before it is compared, so 1.2 on a full image is no change.
    value = std::clamp(value, 0.0f, 1.0f);
    if (value == fillAmount) return;
    fillAmount = value;
    Changed();
}

void Image::SetFill(FillMethod method, FillOrigin origin, bool clockwise) {
    fillMethod = method;
    fillOrigin = origin;
    fillClockwise = clockwise;
    Changed();
}

namespace {
using Wedge = Painter::Wedge;

Wedge FillAlong(const Area& box, FillMethod method, FillOrigin origin, float amount) {
    const int axis = method == FillMethod::Horizontal ? 0 : 1;
    const bool fromFar = origin == (axis == 0 ? FillOrigin::Right : FillOrigin::Top);
    glm::vec2 edge = box.min, inward(0);
    // A quarter from the left of a box from 0 to 200 puts the edge at 50 and keeps what is left of
    // it; from the right the edge is at 150.
    edge[axis] += box.Size()[axis] * (fromFar ? 1 - amount : amount);
    inward[axis] = fromFar ? 1 : -1;
    // A wedge has two edges; a straight cut needs one and gives it twice.
    return {{{edge, inward}, {edge, inward}}};
}

/// What lies between two directions, counterclockwise and at most half a turn apart.
Wedge Between(glm::vec2 centre, float from, float to) {
    // Each normal points into the wedge: for 0 to 90 degrees they are (0, 1) and (1, 0), which
    // keep the upper right quarter.
    return {{{centre, {-std::sin(from), std::cos(from)}}, {centre, {std::sin(to), -std::cos(to)}}}};
}
}  // namespace

void Image::Paint(Painter& painter) const {
    if (fillMethod == FillMethod::None || fillAmount >= 1) return PaintSprite(painter);
    if (fillAmount <= 0) return;
    const Area box = Rect().LocalArea();
    std::array<Wedge, 2> wedges;
    size_t count = 1;
    if (fillMethod != FillMethod::Radial) {
        wedges[0] = FillAlong(box, fillMethod, fillOrigin, fillAmount);
    } else {
        constexpr float pi = glm::pi<float>();
        // An origin with the value 1 starts at the right, and each next one a quarter turn further
        // counterclockwise.
        const float start = pi / 2 * (static_cast<float>(fillOrigin) - 1);
        const float turn = fillAmount * 2 * pi;
        const float from = fillClockwise ? start - turn : start;
        // A fill of 0.75 turns 270 degrees: 180 in the first wedge, 90 in the second.
        wedges[0] = Between(box.Centre(), from, from + std::min(turn, pi));
        if (turn > pi) wedges[count++] = Between(box.Centre(), from + pi, from + turn);
    }
    painter.Cut({wedges.data(), count});
    PaintSprite(painter);
    painter.Finish();  // while the wedges live
}

float Image::Cover() const {
    const bool isFull = fillMethod == FillMethod::None || fillAmount >= 1;
    const bool isBox = sprite.shape == Sprite::Shape::Box && sprite.corner == 0 && sprite.edge.a == 0;
    if (!isFull || (!isBox && !sprite.IsEmpty())) return 0;
    // The less opaque end of the gradient counts: at alpha 0.5 with ends of 1 and 0.8 it hides
    // 0.4.
    return Mixed().a * (sprite.IsEmpty() ? 1 : std::min(sprite.upper.a, sprite.lower.a));
}

void Image::PaintSprite(Painter& painter) const {
    Area box = Rect().LocalArea();
    if (sprite.IsEmpty()) return painter.Box(box, 0, Mixed(), Mixed());
    const float side = std::min(box.Size().x, box.Size().y);
    float corner = sprite.corner;
    if (sprite.shape == Sprite::Shape::Circle) {
        corner = side / 2;
        box = {box.Centre() - corner, box.Centre() + corner};
    }
    if (sprite.shape != Sprite::Shape::None) {
        if (sprite.edge.a > 0) {
            painter.Box(box, corner, Mixed(sprite.edge), Mixed(sprite.edge));
            // Raises the body's bottom so that the edge shows below it: by 8 on a side of 100, by
            // 10 from 125 up.
            box.min.y += std::min(side * 0.08f, 10.0f);
        }
        painter.Box(box, corner, Mixed(sprite.upper), Mixed(sprite.lower));
        painter.Outline(box, corner, sprite.line, Mixed(sprite.lineColour));
    }
    if (sprite.icon.empty()) return;
    if (sprite.IsPortrait()) return painter.Portrait(sprite.icon, box, Mixed(sprite.iconColour));
    const std::string_view icon = Fonts::Icon(sprite.icon);
    const float size = side * (sprite.shape == Sprite::Shape::None ? 0.85f : 0.55f);
    const glm::vec2 half = Fonts::Measure(icon, Typeface::Regular, size) / 2.0f;
    painter.Text(icon, Typeface::Regular, size, box.Centre() + glm::vec2(-half.x, half.y),
                 Mixed(sprite.iconColour));
}
