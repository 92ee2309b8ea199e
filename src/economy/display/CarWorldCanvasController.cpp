/*
 * Shows and hides the panel through two signals: `stopCar` turning true pops it up, and a refill
 * shrinks it away. Both motions scale the same object and share one tween handle, so each kills
 * the one before it. While the panel is needed, each frame turns it to the camera.
 */
#include "core/hub/events/Driving.h"
#include "core/hub/events/GameFlow.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "platform/data/Registry.h"
#include "platform/drawing/CameraView.h"
#include "platform/motion/Sequence.h"

namespace Hub = Managers::EventManager;

/// The fuel panel over the player's car: it pops up when the car stops without fuel, and looks at the player.
class CarWorldCanvasController final : public Component {
public:
    Ref<SceneObject> worldFuelCanvas;
    FIELDS(worldFuelCanvas)

private:
    void OnEnabled() override {
        Listen(Hub::StartFuelRefillProcess, &CarWorldCanvasController::StartRefill);
        Listen(Hub::OnFuelRefilled, &CarWorldCanvasController::FuelRefilled);
        Listen(stopCar->OnValueUpdated, &CarWorldCanvasController::StopCar);
    }
    void OnStarted() override {
        // The scale has to be read before `FuelRefilled` starts to shrink the panel, since
        // `StopCar` later grows it back to this size.
        _initialScale = worldFuelCanvas->transform.LocalScale();
        glm::vec3 position = worldFuelCanvas->transform.LocalPosition();
        position.z = gameSettings->GetCarPivotPos();
        worldFuelCanvas->transform.SetLocalPosition(position);
        // Uses the closing motion to start the game with the panel hidden.
        FuelRefilled();
    }
    void OnFrame() override {
        const CameraView* camera = CameraView::Current();
        if (!Hub::GameStarted || !stopCar->Value() || !camera) return;
        Transform& panel = worldFuelCanvas->transform;
        // The target is the camera's position mirrored through the panel: with the panel at x = 4
        // and the camera at x = 1 it is 7. The panel's forward axis thus points away from the
        // camera.
        panel.LookAt(2.0f * panel.Position() - camera->Place().Position());
    }
    void OnDestroyed() override { _openAnimTween.Kill(); }

    void StartRefill() { worldFuelCanvas->SetActive(true); }
    void FuelRefilled() {
        _openAnimTween.Kill();
        _openAnimTween =
            Tween::Scale(worldFuelCanvas, 0, 0.33f).Ease(Ease::OutCubic).OnComplete(this, [this] {
                // Switching it off before the end would hide the shrinking.
                worldFuelCanvas->SetActive(false);
            });
    }
    void StopCar() {
        // The event also comes when the car may drive again; that alone doesn't close the panel.
        if (!stopCar->Value()) return;
        _openAnimTween.Kill();
        worldFuelCanvas->transform.SetLocalScale(0);
        worldFuelCanvas->SetActive(true);
        // Overshoots to 1.2 times its size in 0.3 seconds and settles in another 0.1.
        _openAnimTween =
            Sequence()
                .Append(Tween::Scale(worldFuelCanvas, 1.2f * _initialScale, 0.3f).Ease(Ease::OutCubic))
                .Append(Tween::Scale(worldFuelCanvas, _initialScale, 0.1f).Ease(Ease::OutCubic));
    }

    Inject<GenericParameter<bool>> stopCar{this, "StopCar"};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    glm::vec3 _initialScale{1};
    Tween _openAnimTween;
};

REGISTER(CarWorldCanvasController)  // spare
