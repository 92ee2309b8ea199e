#include "platform/ui/Canvas.h"

#include <cmath>
#include <glm/matrix.hpp>
#include <glm/trigonometric.hpp>

#include "platform/data/Registry.h"
#include "platform/drawing/CameraView.h"
#include "platform/input/Input.h"
#include "platform/ui/RectTransform.h"
#include "platform/ui/Sheets.h"

REGISTER(Canvas)

namespace {
Camera camera;
Area fitted;  // the safe area that all canvases are fitted to, of a screen of this size
glm::vec2 fittedScreen{0};
}  // namespace

void Canvas::OnCreated() {
    RectTransform& rect = RectTransform::On(Object());
    rect.parts.canvas = this;
    Sheets::canvases.push_back(this);
    fittedScreen = {0, 0};
}

void Canvas::OnDestroyed() {
    std::erase(Sheets::canvases, this);
    if (RectTransform* rect = RectTransform::Of(Object())) rect->parts.canvas = nullptr;
}

const Canvas& Canvas::Topmost() const {
    const SceneObject* parent = Object().Parent();
    const Canvas* above = parent ? parent->GetComponentInParent<Canvas>(true) : nullptr;
    return above ? above->Topmost() : *this;
}

bool Canvas::IsInWorld() const { return Topmost().space == CanvasSpace::World; }

float Canvas::Scale() const {
    const glm::vec2 ratio = Input::SafeArea().Size() / referenceSize;
    if (ratio.x > ratio.y) return ratio.y;  // on a tablet or a computer, all of its height has to fit
    return std::pow(ratio.x, 1 - match) * std::pow(ratio.y, match);
}

void Canvas::Fit(RectTransform& rect) {
    if (&Topmost() != this) return;
    if (space == CanvasSpace::World) {  // it stays where its object stands
        rect.placed = rect.anchoredPosition = Place().LocalPosition();
        return;
    }
    const float scale = Scale();
    Place().SetScale(glm::vec3(scale));
    Place().SetPosition(glm::vec3(Input::ScreenSize() / 2.0f, Place().Position().z));
    rect.placed = rect.anchoredPosition = Place().LocalPosition();
    rect.pivot = glm::vec2(0.5f);
    rect.sizeDelta = Input::ScreenSize() / scale;
    const auto [min, max] = Input::SafeArea();
    safeArea = {min / scale - rect.sizeDelta / 2.0f, max / scale - rect.sizeDelta / 2.0f};
}

void Canvas::FollowView() {
    if (const CameraView* view = CameraView::Current()) camera = view->AsCamera();
    if (fittedScreen == Input::ScreenSize() && fitted == Input::SafeArea()) return;
    fittedScreen = Input::ScreenSize();
    const bool isNewArea = fitted != Input::SafeArea();
    fitted = Input::SafeArea();
    for (Canvas* canvas : Sheets::canvases) {
        RectTransform* rect = RectTransform::Of(canvas->Object());
        if (!rect || rect->ParentRect()) continue;
        canvas->Fit(*rect);
        rect->Settle();
        if (isNewArea) rect->SettleChildren();
    }
}

glm::mat3 Canvas::ToScreen(const glm::mat4& place, bool inWorld) {
    // A flat shape needs the columns of x, y and the origin only.
    if (!inWorld)
        return {{place[0].x, place[0].y, 0}, {place[1].x, place[1].y, 0}, {place[3].x, place[3].y, 1}};
    // In front of the camera a metre to the side is so many pixels, divided by the distance.
    const glm::vec2 half = Input::ScreenSize() / 2.0f;
    const float pixels = camera.PixelsPerMetre(2 * half.y);
    const glm::mat4 seen = glm::inverse(camera.Place()) * place;
    const auto pixel = [&](glm::vec4 point) {
        const float divisor = camera.orthographic > 0 ? point.w : point.z;
        return glm::vec3(half * divisor + pixels * glm::vec2(point), divisor);
    };
    return {pixel(seen[0]), pixel(seen[1]), pixel(seen[3])};
}
