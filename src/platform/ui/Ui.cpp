/*
 * Answers which widget a pixel belongs to, and runs the step of the frame that puts widgets in
 * their places. Both questions send a visitor through the canvases that `Sheets` lists from back
 * to front: `Hits` collects what lies under the pixel, and `Beside` collects small widgets near
 * it. `Front` needs the second walk only if the foremost hit has no handler for presses or clicks.
 */
#include "platform/ui/Ui.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "platform/ui/Canvas.h"
#include "platform/ui/Layout.h"
#include "platform/ui/Pointer.h"
#include "platform/ui/RectTransform.h"
#include "platform/ui/Selectable.h"
#include "platform/ui/Sheets.h"
#include "platform/ui/UiMotion.h"

namespace {
class Hits final : public Sheets::Visitor {
public:
    explicit Hits(glm::vec2 pixel) : pixel(pixel) {}
    std::vector<SceneObject*> found;

private:
    void Visit(RectTransform& rect, const Sheets::Shown& shown) override {
        if (!shown.takesPresses || !shown.clip.Contains(pixel) || !rect.TakesPresses()) return;
        const std::optional<glm::vec2> local = RectTransform::FromScreen(shown.ToScreen(rect), pixel);
        if (local && rect.LocalArea().Contains(*local)) found.push_back(&rect.Object());
    }
    glm::vec2 pixel;
};

/// Finds the small widgets that a thumb may mean which comes down beside them.
class Beside final : public Sheets::Visitor {
public:
    explicit Beside(glm::vec2 pixel) : pixel(pixel) {}
    struct Found {
        const Selectable* widget;
        glm::vec2 edge;  // its nearest pixel
        float distance;
    };
    std::vector<Found> found;

private:
    void Visit(RectTransform& rect, const Sheets::Shown& shown) override {
        if (!shown.takesPresses || shown.inWorld || !rect.TakesPresses()) return;
        const glm::mat3 toScreen = shown.ToScreen(rect);
        const float scale = glm::length(glm::vec2(toScreen[0])) / rect.GetCanvas()->Scale();
        // The thumb's size in the widget's own units, whatever its scale. A widget 100 units wide
        // at its canvas's scale gets a margin of (174 - 100) / 2 = 37 on each side. One that is at
        // least a thumb wide and high needs no help and is left out.
        const float thumb = 174 / scale;  // 9 mm on a phone
        const Area area = rect.LocalArea();
        const glm::vec2 margin = (thumb - area.Size()) / 2.0f;
        if (margin.x <= 0 && margin.y <= 0) return;
        const std::optional<glm::vec2> local = RectTransform::FromScreen(toScreen, pixel);
        if (!local) return;
        // One unit inside the edge, so that the later look at this very spot hits the widget and
        // not its neighbour.
        const glm::vec2 inside = glm::clamp(*local, area.min + 1.0f, area.max - 1.0f);
        const glm::vec2 off = glm::abs(*local - inside);
        // A side longer than the thumb has a negative margin. The least of 1 lets the pixel still
        // lie anywhere along that side.
        if (glm::any(glm::greaterThan(off, glm::max(margin, 1.0f)))) return;
        const Selectable* widget = rect.GetComponent<Selectable>();
        if (widget && widget->IsRunning() && widget->IsInteractable())
            found.push_back({widget, toScreen * glm::vec3(inside, 1), glm::length(off) * scale});
    }
    glm::vec2 pixel;
};

SceneObject* Foremost(glm::vec2 pixel) {
    Hits hits(pixel);
    const std::vector<Canvas*>& canvases = Sheets::InOrder();
    // Begins with the last canvas, which lies in front, and stops at the first with a hit. Within
    // a canvas the last one visited is the foremost.
    for (size_t i = canvases.size(); i > 0 && hits.found.empty(); i--) Sheets::Walk(*canvases[i - 1], hits);
    return hits.found.empty() ? nullptr : hits.found.back();
}

bool IsPressable(const SceneObject* object) {
    return object &&
           (object->GetComponentInParent<PressHandler>() || object->GetComponentInParent<ClickHandler>());
}
}  // namespace

std::vector<SceneObject*> Ui::Raycast(glm::vec2 pixel) {
    Hits hits(pixel);
    for (const Canvas* canvas : Sheets::InOrder()) Sheets::Walk(*canvas, hits);
    std::reverse(hits.found.begin(), hits.found.end());
    return std::move(hits.found);
}

SceneObject* Ui::Front(glm::vec2 pixel) {
    SceneObject* front = Foremost(pixel);
    if (IsPressable(front)) return front;
    Beside beside(pixel);
    for (const Canvas* canvas : Sheets::InOrder()) Sheets::Walk(*canvas, beside);
    std::ranges::sort(beside.found, {}, &Beside::Found::distance);
    // Nearest first. A widget counts only if its own edge pixel leads back to it.
    for (const Beside::Found& near : beside.found) {
        SceneObject* there = Foremost(near.edge);
        if (there && there->GetComponentInParent<Selectable>() == near.widget) return there;  // not covered
    }
    return front;
}

void Ui::Arrange() {
    // Motions step before the layout runs, so that what they change is laid out in the same frame.
    Canvas::FollowView();
    UiMotion::StepAll();
    Layout::Run();
}
