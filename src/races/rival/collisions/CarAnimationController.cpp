/*
 * Moves a race car between road heights in tweens of one second, with the suspension, sparks,
 * landing sound and camera that go with them. Initialize has to come before the first Jump, which
 * relies on the controller and the models found there. Jump either rises through Height or falls
 * through Drop, and Jumping stays true until the height tween completes. Camera effects and the
 * landing sound are for the player's car.
 */
#include "races/rival/collisions/CarAnimationController.h"

#include <cmath>

#include "platform/data/Registry.h"
#include "platform/math/Angles.h"
#include "platform/motion/Animator.h"
#include "platform/random/Random.h"
#include "races/rival/camera/CameraController.h"
#include "races/rival/car/CarController.h"
#include "races/rival/car/CarInputs.h"
#include "races/rival/car/CarVFXController.h"
#include "races/rival/sound/AudioManager.h"

namespace RaceMechanics::Scripts::Car {

REGISTER(CarAnimationController)

void CarAnimationController::Initialize(SceneObject& carModel, SceneObject& carBase) {
    constexpr float sinks = 0.11f;  // metres
    _carModel = &carModel;
    _carBase = &carBase;
    _vfxController = carModel.GetComponentInParent<CarVFXController>(true);
    _controller = GetComponent<CarController>();
    _isPlayer = Object().GetComponentInParent<Input::PlayerCarInput>(true);
    // The rest height is read here, so the base must not be sunk at this moment: from 0.5 it will
    // dip to 0.39.
    _baseDefaultY = carBase.transform.LocalPosition().y;
    _baseJumpY = _baseDefaultY - sinks;
}

void CarAnimationController::Jump(float height, bool animate) {
    constexpr float level = 0.01f;  // metres
    if (_controller->IsCrashed) return;
    // Within a centimetre there is nothing to climb or fall, but the animator is still triggered
    // for a ramp and TargetY is still set.
    const bool isLevel = std::abs(Place().Position().y - height) <= level;
    if (!isLevel) {
        Jumping = true;
        if (animate) {
            Height(height).OnComplete(this, [this] { Jumping = false; });
            // Slightly ahead of the end of the climb, which takes a full second, so that the
            // springs give way as the car arrives.
            Tween::After(0.98f).Of(this).OnComplete(this, &CarAnimationController::SuspensionEffect);
        } else {
            Drop(height);
        }
        Tween::After(0.9f).Of(this).OnComplete(this, &CarAnimationController::PlayLandSFX);
    }
    if (animate && animator) animator->SetTrigger("Jump");
    TargetY = height;
}

/// The nose goes down, and the car leans to a side until it lands.
void CarAnimationController::Drop(float height) {
    const auto roll = static_cast<float>(random->Range(-10, 10));
    // The model takes the pitch and the whole object the roll, so the two tweens never write the
    // same rotation.
    Tween::LocalRotation(_carModel, RotationFrom({15, 0, 0}), 1);
    Tween::LocalRotation(Object(), RotationFrom({0, 0, roll}), 1);
    // Slow at first and then ever faster, like a fall: after half the time only 0.5 to the fourth,
    // about 6 percent, of the drop is done.
    Height(height).Ease(Ease::InQuart).OnComplete(this, [this] {
        SuspensionEffect();
        for (const Ref<SceneObject> part : {_carModel.Get(), &Object()})
            Tween::LocalRotation(part, {1, 0, 0, 0}, 0.15f);
        Jumping = false;
    });
    if (auto* camera = Camera::CameraController::Instance(); camera && _isPlayer) camera->JumpEffect(1, 0.3f);
}

Tween CarAnimationController::Height(float to) {
    // Reads x and z afresh at each step and changes y alone, so the car can drive and steer while
    // it rises or falls.
    const auto set = [place = &Place()](float y) {
        const glm::vec3 at = place->Position();
        place->SetPosition({at.x, y, at.z});
    };
    return Tween::Value(&Object(), set, Place().Position().y, to, 1);
}

void CarAnimationController::SuspensionEffect() {
    const auto sink = [this](float y, float seconds) {
        const glm::vec3 at = _carBase->transform.LocalPosition();
        return Tween::LocalPosition(_carBase, {at.x, y, at.z}, seconds);
    };
    // Down in 0.1 s and back up in 0.2 s. Both ends are fixed heights, not offsets, so repeated
    // landings do not add up to a lower car.
    Sequence().Append(sink(_baseJumpY, 0.1f)).Append(sink(_baseDefaultY, 0.2f));
    if (_vfxController) _vfxController->EnableSparks();
    if (auto* camera = Camera::CameraController::Instance(); camera && _isPlayer) camera->LandShake();
}

void CarAnimationController::PlayLandSFX() {
    if (auto* sound = Audio::AudioManager::Instance(); sound && _isPlayer)
        sound->PlayEffect(Audio::SFXType::CARLAND);
}

void CarAnimationController::CompleteTweens() {
    for (const Ref<SceneObject> part : {_carBase.Get(), _carModel.Get(), &Object()})
        if (part) Tween::CompleteAll(part);
}

void CarAnimationController::KillTweens() {
    // The models are null until Initialize has run, and OnDestroyed may come before that, hence
    // the check of each part.
    for (const Ref<SceneObject> part : {_carBase.Get(), _carModel.Get(), &Object()})
        if (part) Tween::KillAll(part);
}

}  // namespace RaceMechanics::Scripts::Car
