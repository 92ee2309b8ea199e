#pragma once
#include <functional>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <vector>

#include "core/parameters/GenericParameter.h"
#include "platform/motion/Curve.h"
#include "platform/motion/Tween.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"

class Random;
namespace Interfaces {
class ILevelSettingsProvider;
class IMetaAttributesValueDataProvider;
}  // namespace Interfaces
namespace InventorySystem {
enum class StaticAttributeType;
}
namespace Mechanic {
namespace Car {
class ICarParameterProvider;
}
namespace Engine {
class GearSystem;
}
namespace VFX {
class CarWheelFxController;
}
}  // namespace Mechanic

namespace RaceMechanics::Scripts::Car {

class CarAnimationController;
class CarVFXController;
class WheelRotatorMechanics;
namespace Actors {
class AIDriver;
}
namespace Input {
class CarInputBase;
}

/// Drives a car of the race scene, the player's or an opponent's. The track runs along +z; speeds are km/h.
class CarController : public Component {
public:
    // How it changes lanes.
    float horizontalSpeed = 4;      // metres for an input of 1
    float horizontalLerpSpeed = 8;  // how fast the car follows the finger
    float minX = -3.5f, maxX = 3.5f;
    std::vector<float> lanes;  // to the next of which it glides while the finger rests
    float laneLerpSpeed = 2.5f;

    // How it drifts: its body turns around a point near its nose.
    Ref<SceneObject> rotateTarget;
    glm::vec2 rotateBoundary{24, -24};              // degrees, steered fully to the left and to the right
    Curve driftGraph = Curve::Linear(-1, 1, 1, 1);  // how willingly, from one boundary to the other
    float rotateSpeedMultiplier = 1;
    float minRotateSpeed = 2, maxRotateSpeed = 5;
    float returnMinRotateSpeed = 2, returnMaxRotateSpeed = 5, returnSpeedLerp = 2;
    float rotationAcceleration = 2;  // how much of a full drift an input of 1 is
    float resetRotationTime = 1;     // seconds for which it drifts on when the finger rests

    Ref<Mechanic::Engine::GearSystem> gearSystem;  // the player's
    Ref<CarAnimationController> animator;
    FIELDS(horizontalSpeed, horizontalLerpSpeed, minX, maxX, lanes, laneLerpSpeed, rotateTarget,
           rotateBoundary, driftGraph, rotateSpeedMultiplier, minRotateSpeed, maxRotateSpeed,
           returnMinRotateSpeed, returnMaxRotateSpeed, returnSpeedLerp, rotationAcceleration,
           resetRotationTime, gearSystem, animator)

    bool IsPlayer = false;
    bool IsCrashed = false;
    bool RaceStarted = false;   ///< It may steer.
    bool RaceFinished = false;  ///< It was stopped by `OnRaceFinished` or `TimeAgainstFinished`.
    bool HittingRacer = false;  ///< Another racer pushes it aside.

    /// With its model: the body that leans, the part that spins in a crash, and its effects, if it has any.
    void Initialize(SceneObject& carBody, SceneObject& crashModel, CarVFXController* flames);

    float GetForwardSpeed() const { return _currentSpeedKmh; }
    float GetMaxForwardSpeed() const { return _topSpeedKmh; }
    float GetTopSpeedLimit() const;
    /// What it gains in a second.
    float GetVelocity() const;
    /// Of an opponent.
    void SetMaxForwardSpeed(float kmh) { _opponentTopSpeedKmh = kmh; }
    static float KmhToMs(float kmh) { return kmh * 1000 / 3600; }
    /// Of the body against the road, from -180 to 180.
    float GetDriftAngle() const;
    bool IsDrifting() const;

    /// One frame ahead.
    void MoveCar();
    /// An opponent's change of lanes. `action` is called when it is there, or when another car has pushed it
    /// off its way.
    void MoveHorizontal(float xGoal, std::function<void()> action);

    /// It stands, and drives on after a moment, a little way back.
    void ObstacleCrash(glm::vec3 point);
    /// The same, spinning.
    void Crashed(glm::vec3 point);
    void Respawn();
    void IncreaseCrashCount(bool increase) const;

    void OnRaceFinished();       // spare
    void TimeAgainstFinished();  // spare
    void OnDriftingStateChanged();
    void SetDriftSound() const;

    /// Tunes a car that drives. What is 0 stays as it is.
    void SetValues(float newHorizontalSpeed, float newHorizontalLerpSpeed, float newMinRotateSpeed,
                   float newMaxRotateSpeed, float newReturnMinRotateSpeed, float newReturnMaxRotateSpeed,
                   float newReturnLerpSpeed, float newRotationAcceleration, float newRotationLerpSpeed,
                   float forwardSpeed, float forwardAcceleration);

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;
    void OnLateFrame() override;

    Task<> StartRace();
    void MoveForward(float delta);
    void ChangeSpeed(float delta);
    void ReachedSpeed();
    void Steer(float delta);
    void TurnBody(float rate, float delta);
    void MoveAside(float rate, float delta);
    void EndLaneChange();
    void OnGearShiftUp();
    float Boost(InventorySystem::StaticAttributeType type, bool on) const;
    bool IsJumping() const;

    /// False when it can't crash now.
    bool BeginCrash(glm::vec3 point);
    void EndCrash();
    void Stop(bool rolling);
    void LockWheels(bool locked) const;
    void SetX(float x);

    Inject<::Interfaces::ILevelSettingsProvider> levelSettings{this};
    Inject<::Interfaces::IMetaAttributesValueDataProvider> metaAttributesValueData{this};
    Inject<Random> random{this};
    Inject<GenericParameter<bool>> topSpeedBoost{this, "TopSpeedBoost"};
    Inject<GenericParameter<bool>> accelerationBoost{this, "AccelerationBoost"};

    Ref<Input::CarInputBase> _input;
    Ref<Actors::AIDriver> _aiDriver;
    Ref<Mechanic::Car::ICarParameterProvider> _carParameterProvider;
    Ref<Mechanic::VFX::CarWheelFxController> _wheelFxController;
    Ref<SceneObject> _carBody, _crashModel;
    Ref<CarVFXController> _vfxController;
    std::vector<Ref<WheelRotatorMechanics>> _wheels;

    bool _rolls = false;  // the scene stands
    float _currentSpeedKmh = 0, _idleSpeedKmh = 0, _topSpeedKmh = 0, _opponentTopSpeedKmh = 0;
    bool _isAccelerating = false, _isDecelerating = false;
    float _decelPerSec = 0;
    float _engineMaxSpeedMultiplier = 1, _engineAccelerationMultiplier = 1;

    // From -1, fully to the left, to 1.
    float _yRot = 0;                      // where it is steered
    float _rotateNormalizationValue = 0;  // how far it has come
    float _rotateSpeed = 0;
    float _resetRotationTimer = 0;  // seconds until it is straight again
    bool _drift = false, _lastDriftState = false;
    float _xGoal = 0;

    float _shiftUpNorm = 0;  // degrees that it nods when a gear goes up
    Tween _shiftUpTween, _stopping, _laneChange;
    std::function<void()> _laneChanged;
    glm::vec3 _crashPoint{0};
};

}  // namespace RaceMechanics::Scripts::Car
