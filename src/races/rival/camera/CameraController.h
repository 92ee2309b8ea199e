#pragma once
#include <glm/vec3.hpp>
#include <vector>

#include "core/parameters/GenericParameter.h"
#include "core/util/Singleton.h"
#include "platform/motion/Ease.h"
#include "platform/motion/Tween.h"

class CameraView;
namespace Interfaces {
class ILevelSettingsProvider;
}

namespace RaceMechanics::Scripts::Camera {

/// Follows the player's race car: sideways it takes its time, and the faster he is, the farther it stays
/// back.
class CameraController : public Extensions::Singleton<CameraController> {
public:
    /// In metres, and swings a second.
    struct Shake {
        float duration = 0.5f, strength = 0.5f;
        int vibration = 20;
        float randomness = 90;
        FIELDS(duration, strength, vibration, randomness)
    };

    Ref<SceneObject> followTarget, lookAtTarget;
    Ref<SceneObject> shakeParent;
    Ref<SceneObject> camera;
    // How much of each way it leaves out, and how fast it goes the rest.
    float xFollowDamping = 0.2f, xFollowLerpSpeed = 6;
    float yFollowDamping = 0, yFollowLerpSpeed = 8;
    float xLookAtDamping = 1, xLookAtLerpSpeed = 5;
    float minZ = 0, maxZ = -3;  // metres behind its place, at idle and at top speed
    float zoomOutDistance = -4;
    Shake crashShake, landShake{0.3f, 0.15f};
    // Where it stands when the race is over.
    glm::vec3 finishlinePosition{3, 1, 2}, finishlineRotation{0, -15, 0};
    float finishlineMoveTime = 1.5f;
    ::Ease finishlineEase = ::Ease::InOutSine;
    FIELDS(followTarget, lookAtTarget, shakeParent, camera, xFollowDamping, xFollowLerpSpeed, yFollowDamping,
           yFollowLerpSpeed, xLookAtDamping, xLookAtLerpSpeed, minZ, maxZ, zoomOutDistance, crashShake,
           landShake, finishlinePosition, finishlineRotation, finishlineMoveTime, finishlineEase)

    void Initialize(SceneObject& newFollowTarget, SceneObject& newLookAtTarget);
    void ShakeScreen() { Play(crashShake); }
    void LandShake() { Play(landShake); }
    /// Away from the car, and back.
    void JumpEffect(float inTime, float outTime);
    void RaceFinishEffect();

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnLateFrame() override;
    void Follow(float delta);
    void Zoom(float delta);
    void LookAt(float delta);
    void Play(const Shake& shake);
    void ShowCameras(bool show) const;

    Inject<::Interfaces::ILevelSettingsProvider> levelSettings{this};
    Inject<GenericParameter<float>> speed{this, "Speed"};

    std::vector<Ref<CameraView>> _cameras;
    glm::vec3 _followOffset{0}, _defaultPos{0};
    float _xPos = 0, _yPos = 0;
    float _minSpeed = 0, _maxSpeed = 0;
    Tween _jumpTween, _shakeTween;
    bool _playerReachedFinishline = false;
};

}  // namespace RaceMechanics::Scripts::Camera
