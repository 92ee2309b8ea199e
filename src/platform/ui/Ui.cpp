#include "platform/ui/Ui.h"

#include <algorithm>

#include "platform/ui/Canvas.h"
#include "platform/ui/Layout.h"
#include "platform/ui/RectTransform.h"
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
}  // namespace

std::vector<SceneObject*> Ui::Raycast(glm::vec2 pixel) {
    Hits hits(pixel);
    for (const Canvas* canvas : Sheets::InOrder()) Sheets::Walk(*canvas, hits);
    std::reverse(hits.found.begin(), hits.found.end());
    return std::move(hits.found);
}

SceneObject* Ui::Front(glm::vec2 pixel) {
    Hits hits(pixel);
    const std::vector<Canvas*>& canvases = Sheets::InOrder();
    for (size_t i = canvases.size(); i > 0 && hits.found.empty(); i--) Sheets::Walk(*canvases[i - 1], hits);
    return hits.found.empty() ? nullptr : hits.found.back();
}

void Ui::Arrange() {
    Canvas::FollowView();
    UiMotion::StepAll();
    Layout::Run();
}
