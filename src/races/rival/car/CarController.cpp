/*
 * Drives one car of a rival race, the player's or the opponent's. After Initialize has given it a
 * body, OnFrame changes the speed, moves the car ahead and works out how far it is steered;
 * OnLateFrame then turns pivot and body and moves the car aside. A crash sets IsCrashed, which
 * suspends this driving until Respawn, and Stop ends it by setting RaceFinished. Speeds are in
 * km/h and become metres in MoveCar.
 */
#include "races/rival/car/CarController.h"

#include <DeveloperBuild.h>

#include <algorithm>
#include <cmath>
#include <glm/gtc/constants.hpp>

#include "core/hub/AttributesTriggerManager.h"
#include "core/hub/RaceEventManager.h"
#include "core/hub/events/Driving.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/interfaces/IMetaAttributesValueDataProvider.h"
#include "core/vocabulary/Items.h"
#include "core/vocabulary/Races.h"
#include "driving/ICarParameterProvider.h"
#include "driving/effects/CarWheelFxController.h"
#include "driving/engine/GearSystem.h"
#include "platform/data/Registry.h"
#include "platform/input/Input.h"
#include "platform/math/Angles.h"
#include "platform/motion/Sequence.h"
#include "platform/random/Random.h"
#include "platform/storage/Preferences.h"
#include "platform/tasks/Waits.h"
#include "platform/time/Clock.h"
#include "races/rival/camera/CameraController.h"
#include "races/rival/car/CarInputs.h"
#include "races/rival/car/CarVFXController.h"
#include "races/rival/car/WheelRotatorMechanics.h"
#include "races/rival/collisions/CarAnimationController.h"
#include "races/rival/opponent/AIDriver.h"
#include "races/rival/sound/AudioManager.h"

using InventorySystem::AttributesTriggerManager;
using InventorySystem::StaticAttributeTriggerCondition;
using InventorySystem::StaticAttributeType;
using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace RaceMechanics::Scripts::Car {

REGISTER(CarController)

namespace {
constexpr float pivotZ = 3.7f;         // metres that the car is ahead of its place,
constexpr float driftingZ = 1.3f;      // and so many more in a full drift
constexpr float rollPerDrift = 0.25f;  // degrees that it leans for each one that it is turned

// Never more than the whole remaining way, so a long frame ends on the goal and doesn't swing past
// it.
float Share(float perSecond, float delta) { return std::clamp(perSecond * delta, 0.0f, 1.0f); }
}  // namespace

// What it is made of.

void CarController::OnCreated() {
    _input = GetComponent<Input::CarInputBase>();
    _aiDriver = GetComponent<Actors::AIDriver>();
    // What stands above the car in the scene decides whose it is. OnEnabled relies on this, as it
    // listens to the boosts for the player alone.
    IsPlayer = Object().GetComponentInParent<Input::PlayerCarInput>(true);
}

void CarController::OnEnabled() {
    _carParameterProvider = GetComponent<Mechanic::Car::ICarParameterProvider>();
    // From here the car rolls; steering and moving aside wait for RaceStarted.
    Listen(RaceHub::RacePreStarted, [this] { _rolls = true; });
    Listen(RaceHub::RaceStarted, [this] { StartRace().Forget(); });
    Listen(::Managers::EventManager::OnGearShiftUp, &CarController::OnGearShiftUp);
    if (!IsPlayer) return;
    Listen(topSpeedBoost->OnValueUpdated, [this] {
        _engineMaxSpeedMultiplier = Boost(StaticAttributeType::TopSpeedBoost, topSpeedBoost->Value());
    });
    Listen(accelerationBoost->OnValueUpdated, [this] {
        _engineAccelerationMultiplier =
            Boost(StaticAttributeType::AccelerationBoost, accelerationBoost->Value());
    });
}

void CarController::Initialize(SceneObject& carBody, SceneObject& crashModel, CarVFXController* flames) {
    _carBody = &carBody;
    _crashModel = &crashModel;
    _vfxController = flames;
    // The goal starts where the car stands, or MoveAside would draw the player's car to another
    // place at the start.
    _xGoal = Place().Position().x;
    // GetTopSpeedLimit reads the multiplier for the player and the stored limit for the opponent,
    // so both have to be set before it is called below.
    _engineMaxSpeedMultiplier = _engineAccelerationMultiplier = 1;
    _opponentTopSpeedKmh = levelSettings->GetTopSpeedLimit();
    _idleSpeedKmh = _currentSpeedKmh = levelSettings->GetIdleSpeed();
    _topSpeedKmh = GetTopSpeedLimit();
    _carParameterProvider->TargetSpeed->SetValue(_topSpeedKmh);  // by which the gears are chosen
    _wheelFxController = Object().GetComponentInChildren<Mechanic::VFX::CarWheelFxController>(true);
    // Emptied first, so that a second call with another body doesn't go on locking the wheels of
    // the old one.
    _wheels.clear();
    for (auto* wheel : Object().GetComponentsInChildren<WheelRotatorMechanics>(true))
        _wheels.push_back(wheel);
    for (auto* part : Object().GetComponentsInChildren<Mechanic::Car::ICarParameterReceiver>(true))
        part->InjectParameters(*_carParameterProvider);
    if (gearSystem) gearSystem->InitializeForMechanics(*_carParameterProvider);
    if (!_wheelFxController) return;
    // The player looks at his tyre marks through it.
    for (const auto& smoke : _wheelFxController->smokeParticles) smoke->colour.a *= 0.25f;
    for (const auto& smoke : _wheelFxController->tireSmokeParticles) smoke->rate *= 0.5f;
}

// How fast it is.

float CarController::GetTopSpeedLimit() const {
    // With a multiplier of 1.2, a level limit of 200 lets the player reach 240. The opponent keeps
    // to the limit stored for it.
    return IsPlayer ? levelSettings->GetTopSpeedLimit() * _engineMaxSpeedMultiplier : _opponentTopSpeedKmh;
}

float CarController::GetVelocity() const {
    return levelSettings->GetVelocityAdditionPerSecond() * _engineAccelerationMultiplier;
}

float CarController::Boost(StaticAttributeType type, bool on) const {
    const float value = on ? metaAttributesValueData->GetAttributeValue(type) : 1;
    return value > 0 ? value : 1;  // nothing is known of it
}

void CarController::OnFrame() {
    if (DEVELOPER_BUILD && !IsPlayer && ::Input::KeyDown(Key('c'))) Crashed(Place().Position());
    const float delta = Clock::Delta();
    // Comes before the other checks, so a car rolls out even after a crash. From 100 km/h this
    // takes 5 seconds.
    if (RaceHub::StopCarMovement) {
        constexpr float rollOut = 20;  // km/h a second
        if (_currentSpeedKmh <= 0) return;
        _currentSpeedKmh = std::max(_currentSpeedKmh - rollOut * delta, 0.0f);
        return MoveCar();
    }
    if (!_rolls || !_carBody || IsCrashed || RaceFinished) return;
    MoveForward(delta);
    if (RaceStarted) Steer(delta);
}

void CarController::MoveForward(float delta) {
    // Read anew in each frame, so that a boost or a changed level limit takes hold during the
    // race.
    _idleSpeedKmh = levelSettings->GetIdleSpeed();
    _topSpeedKmh = GetTopSpeedLimit();
    // It gathers no speed while the gears change; the brakes don't wait for them.
    const bool held = _carParameterProvider->ThrottleInput->Value();
    if (!held || !_carParameterProvider->IsShifting->Value()) ChangeSpeed(delta);
    _carParameterProvider->Speed->SetValue(_currentSpeedKmh);
    MoveCar();
}

void CarController::ChangeSpeed(float delta) {
    // A small band around the target, so that rounding doesn't make the car speed up and brake in
    // turn.
    constexpr float near = 0.01f;
    const float target = _carParameterProvider->ThrottleInput->Value() ? _topSpeedKmh : _idleSpeedKmh;
    // The state of the last frame tells whether braking has just begun, for the rate is worked out
    // once, at that moment. From 200 to an idle speed of 50 in 3 seconds it is 50 km/h a second.
    // Worked out in each frame, it would shrink along with the speed and the braking would drag
    // on.
    const bool wasDecelerating = std::exchange(_isDecelerating, false);
    if (target > _currentSpeedKmh + near) {
        _currentSpeedKmh = std::min(_currentSpeedKmh + GetVelocity() * delta, target);
        _isAccelerating = true;
    } else if (target < _currentSpeedKmh - near) {
        const float brakeTime = levelSettings->GetBrakeTime();
        if (!wasDecelerating)
            _decelPerSec = brakeTime > 0 ? (_currentSpeedKmh - _idleSpeedKmh) / brakeTime : HUGE_VALF;
        _currentSpeedKmh -= _decelPerSec * delta;
        _isDecelerating = _currentSpeedKmh > _idleSpeedKmh;
    } else {
        _currentSpeedKmh = target;
        // Set while the car speeds up and taken back here, so one climb reports its end once and
        // not in each frame at top speed.
        if (std::exchange(_isAccelerating, false)) ReachedSpeed();
    }
    // A top speed that falls, as when a boost ends, takes hold here at once and not by braking.
    // This also lifts the 0 after a crash straight to idle speed. Were idle above top, idle would
    // win.
    _currentSpeedKmh = std::max(std::min(_currentSpeedKmh, _topSpeedKmh), _idleSpeedKmh);
}

void CarController::ReachedSpeed() {
    if (!_lastDriftState) OnDriftingStateChanged();  // the wheels have stopped spinning
    // A climb broken off by the brakes ends here too, at idle speed. The throttle check keeps that
    // from counting as top speed.
    if (IsPlayer && _carParameterProvider->ThrottleInput->Value())
        AttributesTriggerManager::TriggerAttribute(StaticAttributeType::TopSpeedBoost,
                                                   StaticAttributeTriggerCondition::TopSpeed);
}

void CarController::MoveCar() {
    Transform& place = Place();
    // 180 km/h are 50 metres a second, or about 0.83 metres in a frame at 60 a second. Stop runs
    // this from a tween, so it takes the time from the clock itself.
    place.SetPosition(place.Position() + glm::vec3(0, 0, KmhToMs(_currentSpeedKmh) * Clock::Delta()));
}

// How it steers.

Task<> CarController::StartRace() {
    co_await NextFrame();
    RaceStarted = true;
}

bool CarController::IsJumping() const { return animator && animator->Jumping; }

float CarController::GetDriftAngle() const {
    return EulerAngleClamp(DegreesOf(rotateTarget->transform.Rotation()).y);
}

// A turn in the air doesn't count. The smoke starts at 5 degrees, while the sound in SetDriftSound
// waits for 10.
bool CarController::IsDrifting() const { return !IsJumping() && std::abs(GetDriftAngle()) >= 5; }

void CarController::Steer(float delta) {
    const float turned = std::min(std::abs(_rotateNormalizationValue), 1.0f);
    // Input adds up to the steering that is wanted, from -1 to 1. The next line lets the actual
    // steering follow it, and the pivot is turned by that.
    _yRot = std::clamp(_yRot + _input->InputVector.x * rotationAcceleration, -1.0f, 1.0f);
    // It follows at 8 a second when straight and at 3 in a full turn, so the last part of a turn
    // comes slowly.
    _rotateNormalizationValue = std::lerp(_rotateNormalizationValue, _yRot, Share(8 - 5 * turned, delta));

    // A finger that rests ends the drift, however many frames a second there are.
    constexpr float resting = 1.9f;  // of input a second
    if (_input->Touching) _drift = true;
    // Comes after the line for touching, so that a resting finger wins. At 60 frames a second the
    // limit is about 0.032 of input in a frame, at 30 about 0.063.
    if (_input->TouchUp || glm::length(_input->InputVector) < resting * delta || RaceHub::RaceFinishedBool)
        _drift = false;
    if (_drift) {
        // Wound up again in each frame of a drift, so the time below starts to run when the drift
        // ends.
        _resetRotationTimer = resetRotationTime;
        _rotateSpeed =
            std::lerp(minRotateSpeed, maxRotateSpeed, std::clamp(turned * rotateSpeedMultiplier, 0.0f, 1.0f));
    } else if (!IsJumping()) {
        _rotateSpeed = std::lerp(_rotateSpeed, std::lerp(returnMinRotateSpeed, returnMaxRotateSpeed, turned),
                                 Share(returnSpeedLerp, delta));
        // For this time the car keeps the steering of the drift. Then the wanted value falls to 0
        // and the smoothing above brings the car back gently. In a jump the timer stands still.
        if (_resetRotationTimer > 0) {
            _resetRotationTimer -= delta;
        } else {
            _yRot = 0;
        }
    }
    if (IsPlayer) SetDriftSound();
    if (!_wheelFxController) return;
    _wheelFxController->IsRaceMechanicsDrifting = IsDrifting();
    // Reports a change and not the state, so the effects hear of a drift once when it begins and
    // once when it ends.
    if (std::exchange(_lastDriftState, IsDrifting()) != IsDrifting()) OnDriftingStateChanged();
    _wheelFxController->DriftEaseOnOnValueUpdatedForMechanics(turned);
}

void CarController::OnDriftingStateChanged() {
    if (_wheelFxController) _wheelFxController->OnRaceMechanicsDriftingChanged();
}

void CarController::SetDriftSound() const {
    constexpr float heard = 10;  // degrees
    const bool slides = std::abs(GetDriftAngle()) >= heard && !IsJumping() && !IsCrashed;
    // Called with false as well, since that is how a drift sound is ended.
    if (auto* sound = Audio::AudioManager::Instance())
        sound->PlayDriftSound(slides && !RaceHub::RaceFinishedBool);
}

void CarController::OnLateFrame() {
    // One way aside at a time, also for a car that has crashed, and none behind the finish.
    if (HittingRacer || RaceHub::RaceFinishedBool) EndLaneChange();
    // Its model leaves before the scene does.
    if (!_carBody || !RaceStarted || IsCrashed || RaceFinished || RaceHub::StopCarMovement) return;
    const float delta = Clock::Delta();
    const float yaw = DegreesOf(rotateTarget->transform.LocalRotation()).y;
    const glm::vec2 ends = rotateBoundary;
    // Turns the pivot's yaw into -1 to 1 between the boundaries: with -30 and 30, a yaw of -15
    // gives 0.5. The minus matches the one with which TurnBody sets the angle.
    const float turned = std::clamp(2 * (-yaw - ends.x) / (ends.y - ends.x) - 1, -1.0f, 1.0f);
    // Kept above zero, so that a curve at 0 can't leave the car stuck in its turn, and below a
    // limit at the other end.
    const float rate = std::clamp(driftGraph.At(turned), 0.1f, 300.0f);
    TurnBody(rate, delta);
    MoveAside(rate, delta);
}

void CarController::TurnBody(float rate, float delta) {
    const bool finished = RaceHub::RaceFinishedBool;
    const float steered = std::clamp(_rotateNormalizationValue, -1.0f, 1.0f);
    // When the race is over but this car hasn't stopped yet, it straightens. Otherwise -1 to 1
    // spreads over the boundaries: with -30 and 30, full steering gives 30 degrees, turned the
    // other way.
    const float angle = finished ? 0 : -std::lerp(rotateBoundary.x, rotateBoundary.y, (steered + 1) / 2);
    // Pivot and body use the same share, so turn and lean go together.
    const float share = std::min(rate * delta * _rotateSpeed, 1.0f);
    Transform& pivot = rotateTarget->transform;
    pivot.SetLocalRotation(glm::slerp(pivot.LocalRotation(), RotationFrom({0, angle, 0}), share));
    Transform& body = _carBody->transform;
    // At 30 degrees of turn the body leans 7.5. A gear change adds up to one degree of pitch
    // through _shiftUpNorm.
    body.SetLocalRotation(
        glm::slerp(body.LocalRotation(), RotationFrom({_shiftUpNorm, 0, angle * rollPerDrift}), share));

    // The pivot moves from 3.7 metres ahead when straight to 5 in a full drift, and back to 3.7
    // after the race.
    const float z = finished ? pivotZ : pivotZ + driftingZ * std::abs(steered);
    const glm::vec3 at = pivot.LocalPosition();
    pivot.SetLocalPosition(glm::mix(at, {0, at.y, z}, Share(4, delta)));
}

void CarController::MoveAside(float rate, float delta) {
    const float x = Place().Position().x;
    if (HittingRacer || RaceHub::RaceFinishedBool) {
        // The goal stays with the car here, so that it doesn't glide back to an older goal when
        // normal steering returns.
        _xGoal = std::clamp(x, minX, maxX);
    } else {
        _xGoal = std::clamp(_xGoal + _input->InputVector.x * horizontalSpeed, minX, maxX);
        // Without a drift the goal is drawn to the lane nearest to it, not nearest to the car:
        // with lanes at -3, 0 and 3, a goal of 1.8 goes to 3.
        if (!_drift && !lanes.empty()) {
            const auto away = [this](float lane) { return std::abs(lane - _xGoal); };
            const float lane = *std::ranges::min_element(lanes, {}, away);
            _xGoal = std::lerp(_xGoal, lane, Share(laneLerpSpeed, delta));
        }
    }
    // For the opponent the goal is kept up to date, but this method leaves its place alone.
    if (IsPlayer) SetX(std::lerp(x, _xGoal, Share(rate * horizontalLerpSpeed, delta)));
}

void CarController::SetX(float x) {
    const glm::vec3 at = Place().Position();
    Place().SetPosition({x, at.y, at.z});
}

void CarController::MoveHorizontal(float xGoal, std::function<void()> action) {
    // A lane change under way gives way to the new one, whose action takes the place of the old.
    _laneChange.Kill();
    _laneChanged = std::move(action);
    _laneChange = Tween::Value(this, &CarController::SetX, Place().Position().x, xGoal, 0.75f)
                      .Ease(Ease::InOutQuad)
                      .OnComplete(this, [this] {
                          if (_laneChanged) _laneChanged();
                      });
}

void CarController::EndLaneChange() {
    _laneChange.Kill();
    // Whoever waits for the lane change hears of its end even when it is cut short.
    if (_laneChanged) _laneChanged();
}

void CarController::OnGearShiftUp() {
    _shiftUpTween.Kill();
    // Starts from level each time, so a second shift soon after the first doesn't add to its tilt.
    // The nose moves for 0.3 seconds and returns in 0.25.
    _shiftUpNorm = 0;
    _shiftUpTween =
        Sequence()
            .Append(Tween::Value(this, &CarController::_shiftUpNorm, 1, 0.3f).Ease(Ease::InQuad))
            .Append(Tween::Value(this, &CarController::_shiftUpNorm, 0, 0.25f).Ease(Ease::OutQuad));
}

// Crashes.

bool CarController::BeginCrash(glm::vec3 point) {
    // Tells the caller whether a crash may go on. A car that has crashed already is refused, so a
    // second hit doesn't set a second Respawn.
    if (IsCrashed || RaceFinished || (_aiDriver && _aiDriver->Catching)) return false;
    // Remembered now, because ending the tweens can end the jump, and the crash point below still
    // has to know of it.
    const bool jumping = IsJumping();
    if (jumping) {
        animator->CompleteTweens();
        _crashModel->transform.SetLocalRotation({1, 0, 0, 0});
    }
    // Asked after the jump has been ended, so a car in the air at the end of the race has its jump
    // completed as well, though no crash follows.
    if (RaceHub::RaceFinishedBool) return false;
    // In the air the jump's target height is taken and not the car's own, or Respawn would set it
    // down above the road.
    _crashPoint = {point.x, jumping ? animator->TargetY : Place().Position().y, point.z};
    Tween::After(1.5f).Of(this).OnComplete(this, &CarController::Respawn);
    return true;
}

void CarController::EndCrash() {
    if (IsPlayer) {
        if (auto* camera = Camera::CameraController::Instance()) camera->ShakeScreen();
        if (auto* sound = Audio::AudioManager::Instance()) sound->PlayEffect(Audio::SFXType::CRASH);
        RaceHub::SendHapticPulse(Extensions::HapticType::Medium);
        if (_wheelFxController) {
            _wheelFxController->IsRaceMechanicsDrifting = false;
            _wheelFxController->StopSmokesInstantly();
        }
        IncreaseCrashCount(true);
        RaceHub::IsPlayerCrashed = true;
    }
    LockWheels(true);
    if (_vfxController) _vfxController->SetCrashFireActivity(true);
    IsCrashed = true;
    // Steer doesn't run for a crashed car, so the drift sound is ended from here. IsCrashed has to
    // be set before, as SetDriftSound reads it.
    if (IsPlayer) SetDriftSound();
}

void CarController::ObstacleCrash(glm::vec3 point) {
    if (!BeginCrash(point)) return;
    _currentSpeedKmh = 0;
    // MoveForward, which otherwise passes the speed on, rests during a crash, so the 0 is written
    // here.
    _carParameterProvider->Speed->SetValue(0);
    Sequence()
        .Append(Tween::LocalRotation(_carBody, RotationFrom({5, 0, 0}), 0.1f))
        .Append(Tween::LocalRotation(_carBody, RotationFrom({0, 0, 0}), 0.4f));
    EndCrash();
}

void CarController::Crashed(glm::vec3 point) {
    if (!BeginCrash(point)) return;
    const auto turn = static_cast<float>(random->Range(200, 300));
    // The car spins to the side it was steering to, by 200 to 300 degrees. Respawn comes after 1.5
    // seconds and cuts these longer tweens off.
    Tween::Turn(_crashModel, {0, 1, 0}, _input->InputVector.x < 0 ? -turn : turn, 3);
    Tween::LocalRotation(_carBody, {1, 0, 0, 0}, 3);
    _stopping = Tween::Value(this, &CarController::_currentSpeedKmh, 0, 2);
    EndCrash();
}

void CarController::Respawn() {
    constexpr float back = 20;  // metres
    if (RaceHub::RaceFinishedBool) return;
    // Killed before the rotations are reset below, or a spin still running would turn the car
    // again.
    for (const Ref<SceneObject>& part : {_carBody, _crashModel}) Tween::KillAll(part);
    // The tween of the speed belongs to this component and not to the parts above, so it is ended
    // on its own.
    _stopping.Kill();
    // A crash at z 300 puts the car back at 280, ahead of what it hit.
    Place().JumpTo(_crashPoint - glm::vec3(0, 0, back));
    // Without a new goal MoveAside would draw the player's car back to where it was heading
    // before.
    _xGoal = _crashPoint.x;
    _yRot = _rotateNormalizationValue = _shiftUpNorm = 0;
    _rotateSpeed = minRotateSpeed;
    for (const Ref<SceneObject>& part : {rotateTarget, _carBody, _crashModel})
        part->transform.SetLocalRotation({1, 0, 0, 0});
    LockWheels(false);
    if (_vfxController) _vfxController->SetCrashFireActivity(false);
    IsCrashed = false;
    if (!IsPlayer) return;
    // Cleared before the event, so that listeners already find the player driving again.
    RaceHub::IsPlayerCrashed = false;
    RaceHub::PlayerRespawned();
}

void CarController::IncreaseCrashCount(bool increase) const {
    // The count lies in the preferences and so outlasts the race. A call with false changes
    // nothing.
    constexpr auto key = "PlayerCrashCount";
    if (increase) Preferences::Set(key, Preferences::GetInt(key) + 1);
}

void CarController::LockWheels(bool locked) const {
    for (const auto& wheel : _wheels) wheel->SetLockState(locked);
}

// The end.

void CarController::Stop(bool rolling) {
    const Tween stop = Tween::Value(this, &CarController::_currentSpeedKmh, 0, 2).Ease(Ease::Linear);
    // OnFrame leaves a finished car alone, so the tween itself has to move it. From 180 km/h it
    // rolls about 50 metres in the 2 seconds.
    if (rolling) stop.OnUpdate(this, &CarController::MoveCar);
    LockWheels(true);
    RaceFinished = true;
}

void CarController::OnRaceFinished() {
    // A second call would start another tween on the same speed.
    if (!RaceFinished) Stop(true);
}

void CarController::TimeAgainstFinished() {
    if (RaceFinished) return;
    // OnLateFrame no longer turns a finished car, so tweens bring body and pivot straight. The car
    // isn't rolled on by Stop here.
    for (const Ref<SceneObject>& part : {_carBody, rotateTarget})
        Tween::LocalRotation(part, {1, 0, 0, 0}, 2.5f);
    Stop(false);
}

void CarController::SetValues(float newHorizontalSpeed, float newHorizontalLerpSpeed, float newMinRotateSpeed,
                              float newMaxRotateSpeed, float newReturnMinRotateSpeed,
                              float newReturnMaxRotateSpeed, float newReturnLerpSpeed,
                              float newRotationAcceleration, float /*newRotationLerpSpeed*/,
                              float forwardSpeed, float /*forwardAcceleration*/) {
    const auto set = [](float& value, float wanted) {
        // Zero means that a value stays as it is, so none can be set to zero through this method.
        // The current speed set this way is brought between idle and top by the next ChangeSpeed.
        if (wanted != 0) value = wanted;
    };
    set(horizontalSpeed, newHorizontalSpeed);
    set(horizontalLerpSpeed, newHorizontalLerpSpeed);
    set(minRotateSpeed, newMinRotateSpeed);
    set(maxRotateSpeed, newMaxRotateSpeed);
    set(returnMinRotateSpeed, newReturnMinRotateSpeed);
    set(returnMaxRotateSpeed, newReturnMaxRotateSpeed);
    set(returnSpeedLerp, newReturnLerpSpeed);
    set(rotationAcceleration, newRotationAcceleration);
    set(_currentSpeedKmh, forwardSpeed);
}

}  // namespace RaceMechanics::Scripts::Car
