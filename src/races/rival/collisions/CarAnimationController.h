#pragma once
#include "platform/motion/Sequence.h"
#include "platform/objects/Component.h"

class Animator;
class Random;

namespace RaceMechanics::Scripts::Car {

class CarController;
class CarVFXController;

/// Takes a race car up and down where the height of the road changes.
class CarAnimationController : public Component {
public:
    Ref<Animator> animator;  // plays "Jump"
    FIELDS(animator)

    bool Jumping = false;
    float TargetY = 0;  // the height of the last jump

    void Initialize(SceneObject& carModel, SceneObject& carBase);
    void Jump(float height, bool animate);
    /// The car sinks into its springs, and sparks fly.
    void SuspensionEffect();
    void PlayLandSFX();
    /// The car is at once where its jump takes it.
    void CompleteTweens();
    void KillTweens();

private:
    void OnDestroyed() override { KillTweens(); }
    void Drop(float height);
    Tween Height(float to);

    Inject<Random> random{this};
    Ref<SceneObject> _carModel, _carBase;
    Ref<CarVFXController> _vfxController;
    Ref<CarController> _controller;
    float _baseDefaultY = 0, _baseJumpY = 0;
    bool _isPlayer = false;
};

}  // namespace RaceMechanics::Scripts::Car
