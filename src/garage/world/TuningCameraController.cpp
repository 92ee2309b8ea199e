/*
 * Drives a second camera in the space of an object that copies the car's pose, so that a target
 * stays fixed to a moving car. MoveCamera starts from the main camera's view and aims at a preset;
 * OnLateFrame glides there, and Arrive runs the callback. When another panel opens and the look
 * has lasted long enough, the main camera's view becomes the target, taken afresh each frame,
 * until SwitchOff disables the second camera. What is smoothed is the point it turns around; its
 * own place is derived from that.
 */
#include "garage/world/TuningCameraController.h"

#include <algorithm>
#include <glm/geometric.hpp>
#include <utility>

#include "core/hub/events/Garages.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Tuning.h"
#include "core/vocabulary/Screens.h"
#include "driving/camera/CameraController.h"
#include "driving/traffic/NpcIdentifier.h"
#include "platform/data/Registry.h"
#include "platform/drawing/ModelView.h"
#include "platform/math/Angles.h"
#include "platform/math/SmoothDamp.h"
#include "platform/objects/World.h"
#include "platform/time/Clock.h"

namespace Hub = Managers::EventManager;

REGISTER(TuningCameraController)

namespace {
void ShowTraffic(const Component& car, bool isShown) {
    for (ModelView* view : car.Object().GetComponentsInChildren<ModelView>(true)) view->SetEnabled(isShown);
}
}  // namespace

void TuningCameraController::OnEnabled() {
    Listen(Hub::OnPanelChanged, &TuningCameraController::OnPanelChanged);
    Listen(Hub::OnGarageOpened, &TuningCameraController::GiveUp);  // the car has left the road
}

// Switching off comes first, so that the callback finds the camera off and the traffic shown.
void TuningCameraController::GiveUp() {
    SwitchOff();
    Arrive();
}

CameraView* TuningCameraController::MainCamera() const {
    auto* controller = cameraContext->CameraController.Get();
    return controller ? controller->GetComponent<CameraView>() : nullptr;
}

void TuningCameraController::Follow() {
    if (const SceneObject* car = carContext->Car) {
        Place().SetPosition(car->transform.Position());
        Place().SetRotation(car->transform.Rotation());
    }
}

void TuningCameraController::AimAtMainCamera(const CameraView& mainCamera) {
    const glm::vec3 before = mainCamera.Place().Forward() * turningDistance;
    _targetPosition = Place().ToLocal(mainCamera.Place().Position() + before);
    _targetRotation = DegreesOf(glm::inverse(Place().Rotation()) * mainCamera.Place().Rotation());
}

// Without rotation and with a distance of 7, this is {0, 0, 7}. It is added to a preset's position
// to get the turning point, and subtracted each frame to get back to the camera.
glm::vec3 TuningCameraController::Before(glm::vec3 degrees) const {
    return RotationFrom(degrees) * glm::vec3(0, 0, turningDistance);
}

void TuningCameraController::MoveCamera(CustomizationType type, std::function<void()> onComplete) {
    Arrive();  // what came before is over
    _onComplete = std::move(onComplete);
    Hub::ApplyingTuning = true;
    const CameraView* mainCamera = MainCamera();
    if (!mainCamera || !IsRunning()) return Arrive();
    // Only a camera that is off starts from the main view. One that is on glides on from where it
    // is and keeps its speed.
    if (!customizationCamera->IsEnabled()) {
        Follow();
        AimAtMainCamera(*mainCamera);
        position = _targetPosition;
        rotation = _targetRotation;
        _velocity = _angularVelocity = {};
        customizationCamera->fieldOfView = mainCamera->fieldOfView;
        customizationCamera->SetEnabled(true);
    }
    const Scriptables::CameraPreset pose =
        customizationCameraTransformSettingsHolder->GetTuningTransformSettings(type);
    _targetPosition = pose.Position + Before(pose.Rotation);
    _targetRotation = pose.Rotation;
    // A new move also cancels a way back that has already begun.
    _leaving = _resetting = Hub::IsTuningCameraResetted = false;
    _lookTime = 0;
}

void TuningCameraController::OnPanelChanged(PanelType panel) {
    // This only notes the wish to leave, and OnLateFrame acts on it. Reopening the Tuning panel
    // withdraws it, but once the way back has begun, a change of panel no longer alters it.
    _leaving = panel != PanelType::Tuning && !_resetting && customizationCamera->IsEnabled();
}

void TuningCameraController::OnLateFrame() {
    if (!customizationCamera->IsEnabled()) return;
    const CameraView* mainCamera = MainCamera();
    if (!mainCamera) return GiveUp();
    const float delta = Clock::Delta();
    // Time counts only once the callback has run, so the way there takes nothing from the time to
    // look.
    if (!_onComplete) _lookTime += delta;
    if (_leaving && _lookTime >= secondsToLook) {
        _leaving = false;
        _resetting = true;
        _resetTime = 0;
    }
    Follow();
    if (_resetting) AimAtMainCamera(*mainCamera);

    // A car that changes its speed all the time would never let it arrive: it comes nearer and nearer.
    constexpr float longestReset = 3;  // seconds
    // With the defaults it falls from 0.5 at the start to 0.25 after 1.5 s.
    const float resetSmoothTime = resettingSmoothTime * std::max(1 - _resetTime / longestReset, 0.0f);
    position = SmoothDamp(position, _targetPosition, _velocity,
                          _resetting ? resetSmoothTime : positionSmoothTime, delta);
    for (int axis = 0; axis < 3; axis++) {
        // From 350 to 10 degrees the difference is -340, and its remainder by 360 is 20, so it
        // turns on to 370 instead of back through 340 degrees.
        const float shorterWay = std::remainder(_targetRotation[axis] - rotation[axis], 360.0f);
        rotation[axis] = SmoothDamp(rotation[axis], rotation[axis] + shorterWay, _angularVelocity[axis],
                                    _resetting ? resetSmoothTime : rotationSmoothTime, delta);
    }
    customizationCamera->Place().SetLocalPosition(position - Before(rotation));
    customizationCamera->Place().SetLocalRotation(RotationFrom(rotation));

    ClearView();

    const float distance = glm::distance(position, _targetPosition);
    // On the way back it nears the main camera's field of view, so that the switch doesn't show as
    // a jump.
    const float fov = _resetting ? mainCamera->fieldOfView : distance < 0.5f ? targetFov : startFov;
    customizationCamera->fieldOfView = SmoothDamp(customizationCamera->fieldOfView, fov, _currentFovVelocity,
                                                  _resetting ? resetSmoothTime : fovSmoothTime, delta);
    // The callback is due within 0.1 of the target, while the glide itself goes on.
    if (distance < 0.1f) Arrive();
    if (_resetting && (distance < 0.01f || (_resetTime += delta) > longestReset)) SwitchOff();
}

void TuningCameraController::Arrive() {
    if (!_onComplete) return;
    // The member is emptied before the call, so a callback that leads back here isn't run twice.
    std::exchange(_onComplete, nullptr)();
    Hub::ApplyingTuning = false;
    Hub::TuningActionCompleted();
}

void TuningCameraController::ClearView() const {
    const glm::vec3 from = customizationCamera->Place().Position(), way = Place().Position() - from;
    for (const auto* car : World::FindAll<Mechanic::Traffic::NpcIdentifier>()) {
        constexpr float carsOwnRoom = 0.8f;  // what comes after it on the way is beside the car, or behind
        const glm::vec3 there = car->Place().Position() - from;
        // The share of the way to the player's car at which the other car is nearest. With a way
        // of {0, 0, 10} and a car at {2, 0, 12} it would be 1.2, but is held at 0.8. The distance
        // to {0, 0, 8} is then about 4.5, more than the 3.2 that a car of length 4 needs, so it
        // shows.
        const float nearest = std::clamp(glm::dot(there, way) / glm::dot(way, way), 0.0f, carsOwnRoom);
        ShowTraffic(*car, glm::distance(there, nearest * way) > 1.2f + car->npcLength / 2);
    }
}

void TuningCameraController::SwitchOff() {
    // Inactive cars are included, or one that ClearView has hidden could come back later without
    // its models.
    for (const auto* car : World::FindAll<Mechanic::Traffic::NpcIdentifier>(true)) ShowTraffic(*car, true);
    customizationCamera->SetEnabled(false);
    _leaving = _resetting = false;
    Hub::IsTuningCameraResetted = true;
}
