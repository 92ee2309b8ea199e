/*
 * Moves the camera of a rival race on three objects: this one follows the car and tilts towards
 * it, the camera moves within it for speed and jumps, and shakes go to shakeParent.
 * RaceFinishEffect ends this: it stops running tweens, sends the camera to its last place and sets
 * a flag after which following, shakes and jumps do nothing.
 */
#include "races/rival/camera/CameraController.h"

#include <DeveloperBuild.h>

#include <algorithm>
#include <cmath>

#include "core/hub/RaceEventManager.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "platform/data/Registry.h"
#include "platform/drawing/CameraView.h"
#include "platform/input/Input.h"
#include "platform/math/Angles.h"
#include "platform/math/Normalize.h"
#include "platform/motion/Sequence.h"
#include "platform/time/Clock.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace RaceMechanics::Scripts::Camera {

REGISTER(CameraController)

namespace {
// The part of the remaining way to go in this frame. Held at 1, so a long frame reaches the goal
// and doesn't pass it: 8 a second gives 0.13 at 60 frames a second.
float Share(float perSecond, float delta) { return std::clamp(perSecond * delta, 0.0f, 1.0f); }
}  // namespace

void CameraController::OnCreated() {
    if (followTarget && lookAtTarget) Initialize(*followTarget, *lookAtTarget);
    for (CameraView* view : Object().GetComponentsInChildren<CameraView>(true)) _cameras.push_back(view);
    _defaultPos = camera->transform.LocalPosition();
    _minSpeed = levelSettings->GetIdleSpeed();
    _maxSpeed = levelSettings->GetTopSpeedLimit();
}

void CameraController::OnEnabled() {
    Listen(RaceHub::PlayerReachedFinishline, &CameraController::RaceFinishEffect);
    Listen(RaceHub::GetCamera, [this] { return camera->GetComponent<CameraView>(); });
    for (auto* event : {&RaceHub::OpenGarage, &RaceHub::OpenUpgradeArea})
        Listen(*event, [this] { ShowCameras(false); });
    for (auto* event : {&RaceHub::CloseGarage, &RaceHub::CloseUpgradeArea})
        Listen(*event, [this] { ShowCameras(true); });
}

void CameraController::Initialize(SceneObject& newFollowTarget, SceneObject& newLookAtTarget) {
    followTarget = &newFollowTarget;
    lookAtTarget = &newLookAtTarget;
    // Follow subtracts this again, which keeps the first distance: with the car at z 10 and this
    // at 4 it is 6, and a car at 50 puts this at 44.
    _followOffset = newFollowTarget.transform.Position() - Place().Position();
    _yPos = Place().Position().y;
}

void CameraController::ShowCameras(bool show) const {
    for (const auto& view : _cameras) view->Object().SetActive(show);
}

void CameraController::OnLateFrame() {
    if (DEVELOPER_BUILD && Input::KeyDown(Key('m'))) LandShake();
    if (_playerReachedFinishline) return;
    const float delta = Clock::Delta();
    if (followTarget) Follow(delta);
    if (lookAtTarget) LookAt(delta);
}

void CameraController::Follow(float delta) {
    const glm::vec3 goal = followTarget->transform.Position() - _followOffset;
    // Until the start it shows both cars.
    if (RaceHub::RaceStartedBool || RaceHub::RaceFinishedBool)
        _xPos = std::lerp(_xPos, goal.x, Share((1 - xFollowDamping) * xFollowLerpSpeed, delta));
    _yPos = std::lerp(_yPos, goal.y, Share((1 - yFollowDamping) * yFollowLerpSpeed, delta));
    // The way ahead is taken over without smoothing, so speed doesn't stretch the distance; just x
    // and y lag behind.
    Place().SetPosition({_xPos, _yPos, goal.z});
    Zoom(delta);
}

void CameraController::Zoom(float delta) {
    const float fraction = Normalize(speed->Value(), _minSpeed, _maxSpeed, 0, 1);
    glm::vec3 at = camera->transform.LocalPosition();
    // At half the speed range and with the default depths the goal lies 1.5 metres behind the
    // camera's first place.
    at.z = std::lerp(at.z, _defaultPos.z + std::lerp(minZ, maxZ, fraction), Share(10, delta));
    camera->transform.SetLocalPosition(at);
}

void CameraController::LookAt(float delta) {
    const glm::vec3 way = lookAtTarget->transform.Position() - Place().Position();
    // Pitch alone, so moving aside doesn't swing the view: a target 2 metres below and 10 ahead
    // gives about 11.3 degrees.
    const glm::quat look = RotationFrom({glm::degrees(std::atan2(-way.y, way.z)), 0, 0});
    Place().SetRotation(
        glm::slerp(Place().Rotation(), look, Share(xLookAtDamping * xLookAtLerpSpeed, delta)));
}

void CameraController::Play(const Shake& shake) {
    // The running shake is brought to its end first, so that the new one doesn't start from a
    // place that is off.
    _shakeTween.Complete();
    if (_playerReachedFinishline) return;
    // The vibration counts for the whole shake: 20 swings in 0.5 seconds are 40 a second.
    _shakeTween = Tween::Shake(
        shakeParent, Moved::Position, glm::vec3(shake.strength), shake.duration,
        {.perSecond = static_cast<float>(shake.vibration) / shake.duration, .randomness = shake.randomness});
}

void CameraController::JumpEffect(float inTime, float outTime) {
    if (_playerReachedFinishline) return;
    const auto zoom = [this](float z, float seconds) {
        const glm::vec3 at = camera->transform.LocalPosition();
        return Tween::LocalPosition(camera, {at.x, at.y, z}, seconds);
    };
    _jumpTween = Sequence().Append(zoom(zoomOutDistance, inTime)).Append(zoom(0, outTime));
}

void CameraController::RaceFinishEffect() {
    // A jump still running would move the same camera object as the tweens below.
    _jumpTween.Kill();
    _shakeTween.Kill();
    Tween::LocalPosition(camera, finishlinePosition, finishlineMoveTime).Ease(finishlineEase);
    Tween::LocalRotation(camera, RotationFrom(finishlineRotation), finishlineMoveTime).Ease(finishlineEase);
    // OnLateFrame now returns early; otherwise Zoom would pull the camera's depth against the
    // finishing tween.
    _playerReachedFinishline = true;
}

}  // namespace RaceMechanics::Scripts::Camera
