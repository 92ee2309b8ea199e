#include <algorithm>
#include <cmath>
#include <glm/gtc/quaternion.hpp>
#include <glm/trigonometric.hpp>

#include "platform/assets/Template.h"
#include "platform/data/Registry.h"
#include "platform/drawing/CameraView.h"
#include "platform/input/Input.h"
#include "platform/math/Angles.h"
#include "platform/motion/Tween.h"
#include "platform/objects/World.h"
#include "platform/tasks/Waits.h"
#include "platform/ui/Pointer.h"
#include "platform/ui/RectTransform.h"

namespace InventorySystem {

/// Shows a figure in its rectangle, behind the user interface, while it runs. The figure stands on a stage of
/// its own, with a camera that keeps it there, and turns under the finger.
class CharacterDisplayManager final : public Component, public DragHandler {
public:
    AssetRef<Template> stage;   // with a "Figure" and a "Camera"
    float figureHeight = 2.1f;  // metres of the scene that fill the rectangle
    float lookDown = 7;         // degrees
    float rotateSpeed = 300;    // degrees, for a drag as long as the screen's shorter side
    FIELDS(stage, figureHeight, lookDown, rotateSpeed)

private:
    void OnCreated() override {
        _stage = &Copy(stage->Root());
        World::KeepForever(*_stage);
        _figure = _stage->Find("Figure");
        _camera = Ref(_stage->Find("Camera"))->GetComponent<CameraView>();
    }
    void OnDestroyed() override {
        if (_stage) World::Destroy(_stage.Get());
    }
    void OnEnabled() override {
        _stage->SetActive(true);
        _yGoal = 0;
        _rotateTween.Kill();
        _figure->transform.SetLocalRotation(RotationFrom({}));
        FollowScreen().Forget();
    }
    /// It shows before its own first `OnLateFrame`. Once it has enabled its parts, a screen begins to grow.
    Task<> FollowScreen() {
        co_await LatePhase(Lifetime());
        OnLateFrame();
    }
    void OnDisabled() override {
        if (_stage) _stage->SetActive(false);
    }

    void OnDrag(const PointerEvent& event) override {
        _yGoal = std::remainder(_yGoal - event.delta.x / Input::ShorterSide() * rotateSpeed, 360.0f);
        _rotateTween.Kill();
        _rotateTween = Tween::LocalRotation(_figure, RotationFrom({0, _yGoal, 0}), 0.2f).Ease(Ease::OutBack);
    }

    /// Away from the figure until it is as large as the rectangle, and aside until it stands there.
    void OnLateFrame() override {
        const auto corners = RectTransform::Of(Object())->ScreenCorners();
        if (!corners) return;
        const glm::vec2 lower = (*corners)[0], upper = (*corners)[2], screen = Input::ScreenSize();
        const float pixels = _camera->AsCamera().PixelsPerMetre(screen.y);
        const glm::vec2 aside = glm::degrees(glm::atan(((lower + upper) / 2.0f - screen / 2.0f) / pixels));
        const float distance = pixels * figureHeight / std::max(upper.y - lower.y, 1.0f);
        const glm::quat toFigure = RotationFrom({lookDown, 180, 0});
        const glm::vec3 middle = _figure->transform.LocalPosition() + glm::vec3(0, figureHeight / 2, 0);
        Transform& place = _camera->Place();
        place.SetLocalPosition(middle - toFigure * glm::vec3(0, 0, distance));
        place.SetLocalRotation(RotationFrom({lookDown + aside.y, 180 - aside.x, 0}));
    }

    Ref<SceneObject> _stage, _figure;
    Ref<CameraView> _camera;
    float _yGoal = 0;
    Tween _rotateTween;
};
REGISTER(CharacterDisplayManager)

}  // namespace InventorySystem
