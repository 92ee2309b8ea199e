/*
 * Records where an emitting object has been as pairs of left and right edge points and joins
 * neighbours with fading bands. All of this happens in Draw: it drops old points, adds a new one
 * when the object has moved far enough, then draws. A point marked as beginning has no band
 * leading to it, which keeps separate marks apart.
 */
#include "platform/drawing/TrailView.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "platform/data/Registry.h"
#include "platform/time/Clock.h"

REGISTER(TrailView)

namespace {
constexpr float step = 0.4f;       // metres from one point to the next
constexpr float farthest = 30;     // metres; an object that moved farther at once was put elsewhere
constexpr float overRoad = 0.02f;  // metres, so that neither shows through the other
}  // namespace

void TrailView::OnDisabled() {
    SoftView::OnDisabled();
    Clear();
    wasEmitting = false;
}

void TrailView::Draw(SoftQuads& quads) {
    const double now = Clock::Time();
    std::erase_if(points, [&](const Point& point) { return now > point.born + life; });

    const auto middle = [](const Point& point) { return (point.left + point.right) * 0.5f; };
    // Also begins anew when every earlier point has faded, so points.back() is only read below
    // when there is one.
    Point here{.born = now, .colour = colour, .begins = !wasEmitting || points.empty()};
    if (emitting) {
        const glm::vec3 aside = Place().Right() * (width / 2), above = Place().Up() * overRoad;
        here.left = Place().Position() - aside + above;
        here.right = Place().Position() + aside + above;
        if (!here.begins && glm::distance(middle(points.back()), middle(here)) > farthest) here.begins = true;
        // After 0.3 metres nothing is stored and only the last band stretches; after 0.5 a point
        // is added.
        if (here.begins || glm::distance(middle(points.back()), middle(here)) > step) points.push_back(here);
    }
    wasEmitting = emitting;

    const auto faded = [&](const Point& point) {
        // Full strength for the first half of its life, then down to nothing. With a life of 3
        // seconds, a point aged 2.25 has a quarter left and shows at half its alpha.
        const float left = 1 - static_cast<float>(now - point.born) / std::max(life, 0.01f);
        return point.colour.WithAlpha(point.colour.a * std::min(2 * left, 1.0f));
    };
    const auto band = [&](const Point& from, const Point& to) {
        if (!to.begins)
            quads.Add({from.left, to.left, to.right, from.right}, faded(from), faded(to), SoftLook::Band);
    };
    for (size_t i = 1; i < points.size(); i++) band(points[i - 1], points[i]);
    // There is at least one point here, since an emitting trail without any has just added its
    // first.
    if (emitting) band(points.back(), here);  // up to where the object is now
}
