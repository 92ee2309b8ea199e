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

/// Finds the small widget that a thumb means which comes down beside it.
class Nearest final : public Sheets::Visitor {
public:
    explicit Nearest(glm::vec2 pixel) : pixel(pixel) {}
    const Selectable* found = nullptr;
    glm::vec2 edge{0};  // its nearest pixel

private:
    void Visit(RectTransform& rect, const Sheets::Shown& shown) override {
        constexpr float thumb = 174;  // 9 mm on a phone
        if (!shown.takesPresses || shown.inWorld || !rect.TakesPresses()) return;
        const Area area = rect.LocalArea();
        const glm::vec2 margin = (thumb - area.Size()) / 2.0f;
        if (margin.x <= 0 && margin.y <= 0) return;
        const glm::mat3 toScreen = shown.ToScreen(rect);
        const std::optional<glm::vec2> local = RectTransform::FromScreen(toScreen, pixel);
        if (!local) return;
        const glm::vec2 inside = glm::clamp(*local, area.min + 1.0f, area.max - 1.0f);
        const glm::vec2 off = glm::abs(*local - inside);
        const float distance = glm::length(off);
        if (glm::any(glm::greaterThan(off, glm::max(margin, 1.0f))) || distance >= nearest) return;
        const Selectable* widget = rect.GetComponent<Selectable>();
        if (!widget || !widget->IsRunning() || !widget->IsInteractable()) return;
        nearest = distance;
        found = widget;
        edge = toScreen * glm::vec3(inside, 1);
    }
    glm::vec2 pixel;
    float nearest = INFINITY;
};

SceneObject* Foremost(glm::vec2 pixel) {
    Hits hits(pixel);
    const std::vector<Canvas*>& canvases = Sheets::InOrder();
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
    Nearest nearest(pixel);
    for (const Canvas* canvas : Sheets::InOrder()) Sheets::Walk(*canvas, nearest);
    SceneObject* beside = nearest.found ? Foremost(nearest.edge) : nullptr;
    const bool shows = beside && beside->GetComponentInParent<Selectable>() == nearest.found;
    return shows ? beside : front;
}

void Ui::Arrange() {
    Canvas::FollowView();
    UiMotion::StepAll();
    Layout::Run();
}
