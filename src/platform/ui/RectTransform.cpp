/*
 * Computes where a rectangle lies in its parent's and how large it is, from anchors, pivot,
 * anchoredPosition and sizeDelta, and converts between its local points and the screen. The
 * setters change these values and call Settle, which writes the transform's position and, when the
 * size has changed, settles the rectangles below and marks the layout. Reading the size settles an
 * unsettled rectangle first. The transform may also be moved directly: `placed` keeps the position
 * last written, and FollowTransform adds the difference to anchoredPosition.
 */
#include "platform/ui/RectTransform.h"

#include <algorithm>
#include <cmath>
#include <glm/matrix.hpp>

#include "platform/data/Registry.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Graphic.h"
#include "platform/ui/Layout.h"

REGISTER(RectTransform)

namespace {
constexpr float nearest = 1e-3f;  // what is closer to the camera counts as behind it
}

RectTransform* RectTransform::Of(const SceneObject& object) { return object.GetComponent<RectTransform>(); }

RectTransform& RectTransform::On(SceneObject& object) {
    RectTransform* rect = Of(object);
    return rect ? *rect : object.AddComponent<RectTransform>();
}

RectTransform* RectTransform::ParentRect() const {
    for (const SceneObject* above = Object().Parent(); above; above = above->Parent()) {
        if (RectTransform* rect = Of(*above)) return rect;
    }
    return nullptr;
}

Canvas* RectTransform::GetCanvas() const { return Object().GetComponentInParent<Canvas>(true); }

Area RectTransform::Inside() const {
    const Area all = LocalArea();
    const RectTransform* ground = coversScreen ? ParentRect() : this;
    const Canvas* canvas = ground ? ground->parts.canvas : nullptr;
    return canvas ? canvas->safeArea.value_or(all) : all;
}

Area RectTransform::Anchors() const {
    const RectTransform* parent = ParentRect();
    if (!parent) return {};
    // A ground spans its parent's whole area, others keep within the safe one.
    const Area space = coversScreen ? parent->LocalArea() : parent->Inside();
    return {glm::mix(space.min, space.max, anchorMin), glm::mix(space.min, space.max, anchorMax)};
}

void RectTransform::FollowTransform() {
    const glm::vec2 now = Place().LocalPosition();
    if (!settled || now == placed) return;
    anchoredPosition += now - placed;
    placed = now;
}

void RectTransform::Settle() {
    if (!settled) {
        RectTransform* parent = ParentRect();
        if (parent && !parent->settled) return parent->Settle();  // and with it all below
        if (Canvas* root = parent ? nullptr : GetComponent<Canvas>()) root->Fit(*this);
    }
    // Comes before `placed` is written again, or a direct move would be lost.
    FollowTransform();
    const Area anchors = Anchors();
    // Anchors at 50 and 150, a pivot of 0.5 and an offset of 10 give 110.
    placed = glm::mix(anchors.min, anchors.max, pivot) + anchoredPosition;
    if (const glm::vec3 now = Place().LocalPosition(); glm::vec2(now) != placed)
        Place().SetLocalPosition({placed, now.z});

    glm::vec2 newSize = anchors.Size() + sizeDelta;
    newSize.x = std::min(newSize.x, widest);
    // Set before the children settle, because they ask this one for its area, which would settle
    // it again.
    const bool isNew = !std::exchange(settled, true);
    if (newSize == size && !isNew && !coversScreen) return;  // a ground passes on a new safe area
    size = newSize;
    SettleChildren();
    Layout::Mark(*this);
}

void RectTransform::SettleChildren() {
    version++;
    SettleBelow(Object());
}

// Goes down only to the first rectangle on each branch, whose own Settle decides about those below
// it.
void RectTransform::SettleBelow(const SceneObject& object) {
    for (const SceneObject* child : object.Children()) {
        RectTransform* rect = Of(*child);
        rect ? rect->Settle() : SettleBelow(*child);
    }
}

const RectTransform& RectTransform::Settled() const {
    if (!settled) const_cast<RectTransform*>(this)->Settle();
    return *this;
}

void RectTransform::OnEnabled() {
    Settle();
    // Settle leaves out the mark when the size is the same.
    Layout::Mark(*this);
}

void RectTransform::OnDisabled() { Layout::Mark(*this); }

void RectTransform::OnMoved(bool keptPlace) {
    if (keptPlace) {
        // Read first, since Anchors may settle the parent and so move this.
        const glm::vec2 place = Place().LocalPosition();
        const Area anchors = Anchors();  // the parent may settle now, and this with it
        anchoredPosition = place - glm::mix(anchors.min, anchors.max, pivot);
        // Read again, so that Settle finds no move to add a second time.
        placed = Place().LocalPosition();
    } else if (!settled) {
        return;
    }
    Settle();
    if (RectTransform* before = layoutParent) Layout::Mark(*before);
    Layout::Mark(*this);
}

glm::vec2 RectTransform::AnchoredPosition() const {
    // Counts in a direct move that FollowTransform has not taken up yet.
    return settled ? anchoredPosition + (glm::vec2(Place().LocalPosition()) - placed) : anchoredPosition;
}

void RectTransform::SetAnchors(glm::vec2 min, glm::vec2 max) {
    FollowTransform();
    anchorMin = min;
    anchorMax = max;
    Settle();
}

void RectTransform::SetPivot(glm::vec2 value) {
    FollowTransform();
    pivot = value;
    Settle();
    // Children are placed from the pivot, so they move even if the size stays.
    SettleChildren();
}

void RectTransform::SetAnchoredPosition(glm::vec2 value) {
    // Otherwise Settle would add an earlier direct move to the new value: moved from 10 to 15 and
    // then set to 0, it would end as 5.
    FollowTransform();
    anchoredPosition = value;
    Settle();
}

void RectTransform::SetSizeDelta(glm::vec2 value) {
    sizeDelta = value;
    Settle();
}

void RectTransform::SetSize(glm::vec2 value) { SetSizeDelta(value - Anchors().Size()); }

void RectTransform::SetOffsets(glm::vec2 lower, glm::vec2 upper) {
    FollowTransform();
    sizeDelta = upper - lower;
    // Puts the edges at `lower` and `upper` from their anchors, whatever the pivot: 10 and -10
    // with a pivot of 0.5 give a sizeDelta of -20 and a position of 0.
    anchoredPosition = lower + sizeDelta * pivot;
    Settle();
}

void RectTransform::Fill(float margin) {
    SetAnchors({0, 0}, {1, 1});
    SetOffsets(glm::vec2(margin), glm::vec2(-margin));
}

void RectTransform::PlaceFromEdge(int axis, float distance, float length) {
    FollowTransform();
    // From the left edge for x, from the upper edge downwards for y.
    anchorMin[axis] = anchorMax[axis] = axis == 0 ? 0 : 1;
    sizeDelta[axis] = length;
    // On the y axis a distance of 10, a length of 40 and a pivot of 0.5 give -30, which puts the
    // upper edge at -10.
    anchoredPosition[axis] =
        axis == 0 ? distance + length * pivot[axis] : -distance - length * (1 - pivot[axis]);
    Settle();
}

glm::vec2 RectTransform::Size() const { return Settled().size; }

Area RectTransform::LocalArea() const {
    const glm::vec2 full = Size();
    return {-pivot * full, (1.0f - pivot) * full};
}

std::array<glm::vec3, 4> RectTransform::WorldCorners() const {
    const auto [min, max] = LocalArea();
    const Transform& place = Place();
    return {place.ToWorld({min, 0}), place.ToWorld({min.x, max.y, 0}), place.ToWorld({max, 0}),
            place.ToWorld({max.x, min.y, 0})};
}

glm::mat3 RectTransform::ToScreen() const {
    const Canvas* canvas = GetCanvas();
    return Canvas::ToScreen(Settled().Place().WorldMatrix(), canvas && canvas->IsInWorld());
}

std::optional<std::array<glm::vec2, 4>> RectTransform::ScreenCorners() const {
    return ScreenCorners(ToScreen());
}

std::optional<std::array<glm::vec2, 4>> RectTransform::ScreenCorners(const glm::mat3& toScreen) const {
    const auto [min, max] = LocalArea();
    std::array<glm::vec2, 4> corners{min, {min.x, max.y}, max, {max.x, min.y}};
    for (glm::vec2& corner : corners) {
        const glm::vec3 seen = toScreen * glm::vec3(corner, 1);
        // One corner behind the camera leaves no usable shape, since dividing by z would mirror or
        // stretch it.
        if (seen.z < nearest) return std::nullopt;
        corner = glm::vec2(seen) / seen.z;
        if (!std::isfinite(corner.x) || !std::isfinite(corner.y)) return std::nullopt;
    }
    return corners;
}

bool RectTransform::TakesPresses() const {
    return std::any_of(parts.graphics.begin(), parts.graphics.end(),
                       [](const Graphic* graphic) { return graphic->raycastTarget; });
}

std::optional<glm::vec2> RectTransform::FromScreen(glm::vec2 pixel) const {
    return FromScreen(ToScreen(), pixel);
}

std::optional<glm::vec2> RectTransform::FromScreen(const glm::mat3& toScreen, glm::vec2 pixel) {
    if (std::abs(glm::determinant(toScreen)) < 1e-12f)
        return std::nullopt;  // scaled to nothing, or seen edge on
    const glm::vec3 local = glm::inverse(toScreen) * glm::vec3(pixel, 1);
    const glm::vec2 point = glm::vec2(local) / local.z;
    // The inverse also finds points behind the camera; mapping back shows on which side this one
    // lies.
    if ((toScreen * glm::vec3(point, 1)).z < nearest) return std::nullopt;
    return point;
}

bool RectTransform::ContainsPixel(glm::vec2 pixel) const {
    const std::optional<glm::vec2> point = FromScreen(pixel);
    return point && LocalArea().Contains(*point);
}
