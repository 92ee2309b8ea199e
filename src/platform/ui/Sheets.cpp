/*
 * Sorts the canvases that are drawn by themselves and walks the rectangles on each, parents before
 * children. Walk gathers what the groups above the canvas leave, then Below and BelowObject call
 * each other down the tree. Shown is copied at each rectangle, so what one branch changes does not
 * reach its siblings.
 */
#include "platform/ui/Sheets.h"

#include <algorithm>
#include <tuple>

#include "platform/input/Input.h"
#include "platform/objects/World.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/Mask.h"
#include "platform/ui/RectTransform.h"

std::vector<Canvas*> Sheets::canvases;

namespace {
int Depth(const SceneObject* object) {
    int depth = 0;
    while ((object = object->Parent())) depth++;
    return depth;
}

int SceneIndex(const SceneObject& object) {
    const std::vector<Scene*>& scenes = World::Scenes();
    return static_cast<int>(std::find(scenes.begin(), scenes.end(), &object.GetScene()) - scenes.begin());
}

/// Whether one object is drawn before the other when nothing else decides.
bool StandsBefore(const SceneObject* a, const SceneObject* b) {
    int deeper = Depth(a) - Depth(b);
    const bool aIsDeeper = deeper > 0;
    for (; deeper > 0; deeper--) a = a->Parent();
    for (; deeper < 0; deeper++) b = b->Parent();
    // They meet only if one stands above the other or both are the same; the one above is drawn
    // first.
    if (a == b) return !aIsDeeper;
    while (a->Parent() != b->Parent()) a = a->Parent(), b = b->Parent();
    return std::tuple(SceneIndex(*a), a->SiblingIndex()) < std::tuple(SceneIndex(*b), b->SiblingIndex());
}

// Members are compared in this order. As false sorts before true, canvases in the world lie behind
// those on the screen, whatever their sortingOrder.
struct Place {
    bool onScreen;
    int order;
    float nearness;
    bool operator==(const Place&) const = default;
    auto operator<=>(const Place&) const = default;
};
}  // namespace

const std::vector<Canvas*>& Sheets::InOrder() {
    // Kept between calls, so the returned list changes with the next call.
    static std::vector<std::pair<Place, Canvas*>> places;
    static std::vector<Canvas*> sorted;
    places.clear();
    for (Canvas* canvas : canvases) {
        const Canvas& topmost = canvas->Topmost();
        if (!canvas->IsRunning() || (&topmost != canvas && !canvas->overrideSorting)) continue;
        const bool inWorld = topmost.space == CanvasSpace::World;
        // Negated so that the farther canvas sorts first: -10 comes before -3.
        const float nearness = inWorld ? -Canvas::ToScreen(canvas->Place().WorldMatrix(), true)[2].z : 0;
        places.push_back({{!inWorld, canvas->sortingOrder, nearness}, canvas});
    }
    std::sort(places.begin(), places.end(), [](const auto& a, const auto& b) {
        if (a.first != b.first) return a.first < b.first;
        // StandsBefore says true for an object and itself, which std::sort does not allow, hence
        // the check.
        return a.second != b.second && StandsBefore(&a.second->Object(), &b.second->Object());
    });
    sorted.clear();
    for (const auto& [place, canvas] : places) sorted.push_back(canvas);
    return sorted;
}

glm::mat3 Sheets::Shown::ToScreen(const RectTransform& rect) const {
    return Canvas::ToScreen(rect.Place().WorldMatrix(), inWorld);
}

glm::mat3 Sheets::Shown::DrawnToScreen(const RectTransform& rect) const {
    if (drawnSize == 1) return ToScreen(rect);
    // Scales and shifts the finished pixels. The shift is multiplied by the distance in the third
    // row, so it is still right after the division.
    return glm::mat3({drawnSize, 0, 0}, {0, drawnSize, 0}, {drawnShift, 1}) * ToScreen(rect);
}

void Sheets::Enter(const RectTransform& rect, Shown& shown) {
    if (const CanvasGroup* group = rect.parts.group; group && group->IsRunning()) {
        shown.alpha *= group->Alpha();
        shown.takesPresses &= group->BlocksRaycasts();
    }
}

void Sheets::Inherit(const SceneObject* above, Shown& shown) {
    if (!above) return;
    Inherit(above->Parent(), shown);
    const RectTransform* rect = RectTransform::Of(*above);
    if (!rect) return;
    Enter(*rect, shown);
    if (rect->parts.canvas && !rect->parts.canvas->IsRunning()) shown.alpha = 0, shown.takesPresses = false;
}

void Sheets::Walk(const Canvas& canvas, Visitor& visitor) {
    Shown shown{.clip = {{0, 0}, Input::ScreenSize()}, .inWorld = canvas.IsInWorld()};
    Inherit(canvas.Object().Parent(), shown);
    // A canvas that cannot be seen is still walked while it can take presses.
    if (shown.alpha <= 0 && !shown.takesPresses) return;
    if (RectTransform* rect = RectTransform::Of(canvas.Object())) Below(*rect, shown, visitor);
}

void Sheets::Below(RectTransform& rect, Shown shown, Visitor& visitor) {
    Enter(rect, shown);
    // Shrinks around the rectangle's middle. At a size of 0.9 and a middle of 200 the shift is 20:
    // pixel 200 stays, and 300 goes to 290. The shift needs the drawnSize from above, so it is set
    // before that is multiplied.
    if (const float size = rect.parts.drawnSize; size != 1) {
        if (const auto corners = rect.ScreenCorners(shown.ToScreen(rect)))
            shown.drawnShift += shown.drawnSize * (1 - size) * Area::Around(*corners).Centre();
        shown.drawnSize *= size;
    }
    // Visited before its own mask narrows the clip, so the mask limits only what stands below it.
    if (!rect.parts.graphics.empty()) visitor.Visit(rect, shown);
    if (rect.parts.mask && rect.parts.mask->IsRunning()) {
        const auto corners = rect.ScreenCorners(shown.ToScreen(rect));
        // Without all corners in front of the camera there is no area to clip to, and the children
        // are left out.
        if (!corners) return;
        shown.clip = shown.clip.Within(Area::Around(*corners));
        if (shown.clip.IsEmpty()) return;
    }
    for (const SceneObject* child : rect.Object().Children()) BelowObject(*child, shown, visitor);
}

void Sheets::BelowObject(const SceneObject& object, const Shown& shown, Visitor& visitor) {
    if (!object.IsActive()) return;
    RectTransform* rect = RectTransform::Of(object);
    // An object without a rectangle passes on what it was given. A nested canvas that overrides
    // sorting is left out with all below it, as InOrder lists it separately.
    if (!rect) {
        for (const SceneObject* child : object.Children()) BelowObject(*child, shown, visitor);
    } else if (!rect->parts.canvas ||
               (rect->parts.canvas->IsRunning() && !rect->parts.canvas->overrideSorting)) {
        Below(*rect, shown, visitor);
    }
}
