/*
 * Turns the garage's camera around a stand by swipes, or takes it to a preset angle when a tab is
 * clicked. Initialize binds it to a stand, and OnFrame does nothing before that. Each frame then
 * applies input and its fading velocity, and after that the glide, the field of view, the near
 * plane and the sideways shift. currentRotation is the pitch and yaw wanted, _shownRotation the
 * one on screen; they differ while a tween runs. With turnsCar the car takes the yaw and the
 * camera keeps to one side.
 */
#include "garage/world/GarageCameraController.h"

#include <algorithm>

#include <glm/common.hpp>
#include <glm/trigonometric.hpp>

#include "core/hub/events/Garages.h"
#include "core/hub/events/Hall.h"
#include "core/hub/events/LiveEvents.h"
#include "garage/world/CameraPresets.h"
#include "garage/world/GarageInputManager.h"
#include "platform/data/Registry.h"
#include "platform/time/Clock.h"

namespace Hub = Managers::EventManager;

REGISTER(GarageCameraController)

namespace {

constexpr float edge = 5;  // degrees in which the camera slows down before its limit

/// The share of a way that is gone in this frame.
float Share(float speed) { return glm::clamp(Clock::Delta() * speed, 0.0f, 1.0f); }

/// From -180 to 180 degrees.
float Wrap(float degrees) { return std::remainder(degrees, 360.0f); }

glm::vec3 With(glm::vec3 position, glm::length_t axis, float value) {
    position[axis] = value;
    return position;
}

}  // namespace

void GarageCameraController::Initialize(GarageCarPoint& carPoint, bool animateStartPos) {
    // The same stand again keeps the angle the player has turned to.
    if (turnsCar && _isInitialized && _carPoint == &carPoint) return;
    _isInitialized = false;
    StopMoving();
    Transform& rig = cameraParent->transform;
    Transform& camera = mainCamera->Place();
    camera.SetLocalPosition(With(camera.LocalPosition(), 2, carPoint.CameraLocalZPos));
    // A fixed view for these screens. It leaves _isInitialized false, so OnFrame doesn't touch it.
    if (Hub::StartOrderOpened || Hub::DeliverCarsOpened) {
        Place().SetPosition(At(carPoint) + glm::vec3(orderOffset.x, 0, orderOffset.y));
        rig.SetLocalPosition({0.45f, -0.19f, -2.47f});
        rig.SetLocalRotation(RotationFrom({4, 216.714f, 0}));
        return;
    }
    rig.SetLocalPosition({0, -0.33f, 0});
    _carPoint = &carPoint;
    _animateStartPos = animateStartPos;
    if (!animateStartPos) Place().SetPosition(At(carPoint));
    // Completed at once, so that the yaw read next is that of the car at rest and not of one
    // turned by the player.
    if (turnsCar) TurnCarBack().Complete();
    _standYaw = DegreesOf(carPoint.CarPoint().transform.Rotation()).y;
    currentRotation = {0.885f, _standYaw - 213};
    // Counts the first move as done, so the next tab glides instead of jumping.
    if (Hub::WeekendEventLoaded && Hub::GarageOpenedForUnlock) _movedCameraInstantly = true;
    rotationVelocity = {};
    _isInitialized = true;
    // The tabs, which turn it else, come only when the new car is unlocked.
    if (Hub::GarageScreenOpenedForUnlock) Turn();
}

glm::vec3 GarageCameraController::At(const GarageCarPoint& stand) const {
    // Only x and z come from the stand; the height stays that of this object.
    return With(stand.CarPoint().transform.Position(), 1, Place().Position().y);
}

void GarageCameraController::OnEnabled() {
    Listen(Hub::OnGarageTabButtonClicked, &GarageCameraController::MoveCamera);
    if (!turnsCar) return;
    const auto leave = [this] {
        // Clearing the flag stops OnFrame from turning the car against the tween, and lets only
        // the first of the two events start it.
        if (std::exchange(_isInitialized, false)) TurnCarBack();
    };
    Listen(Hub::OnArcadeTuningPanelClosed, leave);
    Listen(Hub::OnArcadeCustomizationPanelClosed, leave);
}

void GarageCameraController::StopMoving() {
    _rotationTween.Kill();
    isMovingToTarget = false;
}

void GarageCameraController::OnDisabled() {
    StopMoving();
    _movedCameraInstantly = !Hub::WeekendEventLoaded;
}

void GarageCameraController::MoveCamera(CustomizationType type) {
    if (Hub::GarageOpenedForUnlock || (turnsCar && !_isInitialized)) return;
    StopMoving();
    const glm::vec3 preset = customizationCameraTransformSettingsHolder->GetGarageCameraRotation(type);
    // Presets give the yaw relative to the stand.
    currentRotation = {std::max(minX, preset.x), preset.y + _standYaw};
    if (!std::exchange(_movedCameraInstantly, true)) return Show(currentRotation);  // the first time
    isMovingToTarget = true;
    // From 170 to -170 the difference of -340 wraps to 20, so the tween runs to 190 and not almost
    // all the way round.
    const float shorterWay = Wrap(currentRotation.y - _shownRotation.y);
    currentRotation.y = _shownRotation.y + shorterWay;
    _rotationTween = Tween::Value(this, &GarageCameraController::Show, _shownRotation, currentRotation,
                                  moveToTargetDuration)
                         .Ease(moveToTargetEase)
                         .OnComplete(this, [this] { isMovingToTarget = false; });
}

void GarageCameraController::OnFrame() {
    if (!_isInitialized || !_carPoint) return;
    Orbit();
    GlideToStand();
    Widen();
    CutOffWhatIsNear();
    CentreDiagonals();
}

void GarageCameraController::Orbit() {
    const glm::vec2 input = inputManager->InputVector;
    if (glm::length(input) > 0.01f) {
        if (isMovingToTarget) {
            StopMoving();
            // Goes on from what is on screen; otherwise the view would jump to the end of the
            // tween.
            currentRotation = _shownRotation;
        }
        // The velocity is in degrees per frame, as Turn adds it without a frame time.
        rotationVelocity += input * glm::vec2(_carPoint->RotationSpeedY, rotationSpeedX) * Clock::Delta();
    }
    if (!isMovingToTarget) Turn();
    // The share is at most 1, so a long frame stops the turn but can't reverse it.
    rotationVelocity -= rotationVelocity * glm::vec2(Share(_carPoint->DampingY), Share(dampingX));
}

void GarageCameraController::Turn() {
    float& pitch = currentRotation.x;
    float& yaw = currentRotation.y;
    pitch = glm::clamp(pitch - rotationVelocity.y, minX, maxX);
    // Both limits at zero mean that the yaw is free.
    if (_carPoint->MinY != 0 || _carPoint->MaxY != 0) {
        const float next = yaw + rotationVelocity.x;
        if (next < _carPoint->MinY + edge) {
            // With MinY -40, a next yaw of -38 leaves 2 / 5 = 0.4 of the velocity, and none at the
            // limit.
            rotationVelocity.x *= glm::clamp((next - _carPoint->MinY) / edge, 0.0f, 1.0f);
        } else if (next > _carPoint->MaxY - edge) {
            rotationVelocity.x *= glm::clamp((_carPoint->MaxY - next) / edge, 0.0f, 1.0f);
        }
    }
    yaw += rotationVelocity.x;
    Show(currentRotation);
}

void GarageCameraController::Show(glm::vec2 rotation) {
    _shownRotation = rotation;
    if (!turnsCar) return cameraParent->transform.SetRotation(RotationFrom({rotation, 0}));
    SceneObject& car = _carPoint->CarPoint();
    const float aside = std::copysign(90.0f, car.transform.Position().x);
    cameraParent->transform.SetRotation(RotationFrom({rotation.x, aside, 0}));
    // The car turns the opposite way, so the angle between the two is the same as if the camera
    // went round. With a stand yaw of 0, aside 90 and a rotation of 30, the car is at 60, which is
    // 30 from the camera.
    car.transform.SetRotation(RotationFrom({0, _standYaw + aside - rotation.y, 0}));
}

Tween GarageCameraController::TurnCarBack() {
    return Tween::LocalRotation(_carPoint->CarPoint(), {1, 0, 0, 0}, moveToTargetDuration);
}

void GarageCameraController::GlideToStand() {
    if (!_animateStartPos) return;
    // A frame of 0.02 seconds covers a tenth of the way left, so the glide slows down as it
    // arrives.
    Place().SetPosition(glm::mix(Place().Position(), At(*_carPoint), Share(5)));
}

/// A fast turn shows more of the room.
void GarageCameraController::Widen() {
    // The lower bound keeps the division below valid for a stand whose speed is zero.
    const float fast = std::max(_carPoint->RotationSpeedY / 30, 0.01f);
    const float share = std::min(glm::length(rotationVelocity) / fast, 1.0f);
    const float target = glm::mix(baseFOV, _carPoint->MaxFOV, share);
    mainCamera->fieldOfView = glm::mix(mainCamera->fieldOfView, target, Share(fovSpeed));
}

void GarageCameraController::CutOffWhatIsNear() {
    const float yaw = Wrap(currentRotation.y);
    // Set back each frame, so that leaving the range of angles below restores it.
    mainCamera->nearest = defaultNearClipping;
    if (yaw < nearClippingMinAngle || yaw > nearClippingMaxAngle) return;
    const float range = nearClippingMaxX - minX;
    // 0 at the lowest pitch and 1 from nearClippingMaxX on. An empty range counts as 0 instead of
    // dividing by zero.
    const float share = range == 0 ? 0 : glm::clamp((currentRotation.x - minX) / range, 0.0f, 1.0f);
    mainCamera->nearest = glm::mix(minNearClipping, maxNearClipping, share);
}

void GarageCameraController::CentreDiagonals() {
    if (!diagonalCentering) return;
    const float fromFront = Wrap(yawFrontDeg + _standYaw - currentRotation.y);
    // Zero from the front, the sides and the rear, and 1 on the diagonals: 45 degrees give sin 90
    // = 1. At 135 the share is 1 as well, but the cosine is negative, so the rear's maximum
    // applies.
    const float share = std::pow(std::abs(std::sin(glm::radians(2 * fromFront))), diagonalSharpness);
    const float most = std::cos(glm::radians(fromFront)) > 0 ? frontMaxDiagonalX : rearMaxDiagonalX;
    const float side = (fromFront < 0) != invertSideSign ? -1.0f : 1.0f;
    Transform& camera = mainCamera->Place();
    const glm::vec3 position = camera.LocalPosition();
    camera.SetLocalPosition(With(position, 0, glm::mix(position.x, most * side * share, Share(xLerpSpeed))));
}
