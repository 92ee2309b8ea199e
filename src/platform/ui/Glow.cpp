/*
 * Paints a soft disc and its rays out of triangles whose corners fade in alpha. `OnFrame` advances
 * `angle` and reports a change; `Paint` reads the angle for the rays alone, so a glow without rays
 * or turn asks for no repainting here.
 */
#include "platform/ui/Glow.h"

#include <cmath>
#include <glm/gtc/constants.hpp>

#include "platform/data/Registry.h"
#include "platform/time/Clock.h"
#include "platform/ui/Painter.h"
#include "platform/ui/RectTransform.h"

REGISTER(Glow)

void Glow::OnFrame() {
    if (rays == 0 || turn == 0 || colour.a <= 0) return;
    // `remainder` keeps the angle within half a turn of zero, so it does not lose precision as it
    // runs on.
    angle = std::remainder(angle + glm::radians(turn) * Clock::UnscaledDelta(), glm::two_pi<float>());
    Changed();
}

void Glow::Paint(Painter& painter) const {
    const Area box = Rect().LocalArea();
    // One radius per axis: on a rectangle that is not square the disc becomes an ellipse.
    const glm::vec2 middle = box.Centre(), radius = box.Size() / 2.0f;
    const auto at = [&](float share, float direction) {
        return middle + radius * share * glm::vec2(std::cos(direction), std::sin(direction));
    };
    const Colour full = Mixed();
    const auto faded = [&](float share) { return full.WithAlpha(full.a * share); };

    // Half of its light is gone a third of the way out.
    constexpr int sides = 40;
    constexpr float ring = 0.35f;
    for (int i = 0; i < sides; i++) {
        const float from = glm::two_pi<float>() * static_cast<float>(i) / sides;
        const float to = from + glm::two_pi<float>() / sides;
        const Painter::Corner inner = {at(ring, from), faded(0.45f)}, next = {at(ring, to), faded(0.45f)},
                              outer = {at(1, from), faded(0)};
        painter.Triangle({{{middle, full}, inner, next}});
        painter.Triangle({{inner, outer, next}});
        painter.Triangle({{outer, {at(1, to), faded(0)}, next}});
    }
    for (int i = 0; i < rays; i++) {
        // Half a ray's angle. With 8 rays, 45 degrees apart, even ones reach 12.4 degrees to each
        // side and odd ones 7.9, which leaves gaps between them.
        const float width = glm::pi<float>() / static_cast<float>(rays) * (i % 2 ? 0.35f : 0.55f);
        const float way = angle + glm::two_pi<float>() * static_cast<float>(i) / static_cast<float>(rays);
        painter.Triangle(
            {{{middle, faded(0.8f)}, {at(1, way - width), faded(0)}, {at(1, way + width), faded(0)}}});
    }
}
