/*
 * Moves a car's speed by distance travelled, not by time. An input method chooses the goal, and
 * PlanSpeed notes the starting speed and returns the metres that the change takes. OnFrame then
 * blends from start to goal by the progress that speedTarget reports for the car's way. Nothing
 * moves before Initialize, nor during a pause, a stop or a gear shift.
 */
#include "driving/engine/Engine.h"

#include <algorithm>
#include <cmath>

#include "core/hub/AttributesTriggerManager.h"
#include "core/hub/events/Driving.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Pause.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/interfaces/IMetaAttributesValueDataProvider.h"
#include "core/parameters/GenericParameter.h"
#include "driving/ICarContext.h"
#include "driving/target/TargetSlot.h"
#include "platform/data/Registry.h"

using InventorySystem::AttributesTriggerManager;
using InventorySystem::StaticAttributeTriggerCondition;
using InventorySystem::StaticAttributeType;
namespace Hub = Managers::EventManager;

namespace Mechanic::Engine {

REGISTER(Engine)

namespace {
// Without any gain per second the answer is zero, not a division by zero.
float SecondsToGain(float speed, float perSecond) { return perSecond > 0 ? speed / perSecond : 0; }
}  // namespace

void Engine::OnEnabled() {
    Listen(Hub::StartGame, &Engine::StartGame);
    Listen(Hub::PauseGame, &Engine::PauseGame);
    Listen(Hub::ResumeGame, &Engine::ResumeGame);
    Listen(Hub::ResetCarSpeed, &Engine::ResetCarSpeed);
    Listen(Hub::StopAllCars, &Engine::Stop);
}

void Engine::StartGame() {
    _idleSpeed = levelSettings->GetIdleSpeed();
    _engineMaxSpeedMultiplier = _engineAccelerationMultiplier = 1;
    _stop = false;
    car->Speed->SetValue(_idleSpeed);
}

void Engine::Initialize() {
    StartGame();
    // With start and goal both at idle speed, OnFrame gives idle speed at any progress until a
    // change is planned.
    _backupSpeed = _engineMaxSpeed = _idleSpeed;
    _acceleration = _rollTopSpeed = false;
    _initialized = true;
}

// A resume lifts a stop as well, so a car halted by StopAllCars doesn't need a new start of the
// game.
void Engine::ResumeGame() { _pause = _stop = false; }

void Engine::ResetCarSpeed() {
    _engineMaxSpeedMultiplier = 1;
    _backupSpeed = _idleSpeed;
    _acceleration = false;
    if (!car) return;
    car->TargetSpeed->SetValue(_idleSpeed);
    car->Speed->SetValue(_idleSpeed);
}

void Engine::OnFrame() {
    // The speed holds still while the gears change.
    if (!_initialized || _pause || _stop || car->IsShifting->Value()) return;
    // While the car rolls, a boost that comes or goes doesn't touch it.
    const float goal = _acceleration ? _engineMaxSpeed * _engineMaxSpeedMultiplier : _engineMaxSpeed;
    const float progress =
        speedTarget->GetProgress(car->CarContext->PathFollower->GetTotalDistanceTravelled());
    // From 60 to a goal of 100, a progress of 0.25 gives 70.
    const float speed = std::lerp(_backupSpeed, goal, progress);
    car->Speed->SetValue(speed);
    if (speed >= goal && _rollTopSpeed && car->IsPlayer()) {
        // Cleared at the goal, so that the attribute is tried once for an acceleration and not in
        // each frame after it.
        _rollTopSpeed = false;
        AttributesTriggerManager::TriggerAttribute(StaticAttributeType::TopSpeedBoost,
                                                   StaticAttributeTriggerCondition::TopSpeed);
    }
}

void Engine::CalculateTargetSpeed() {
    _idleSpeed = levelSettings->GetIdleSpeed();
    const float limit = levelSettings->GetTopSpeedLimit();
    const float velocity = levelSettings->GetVelocityAdditionPerSecond();
    // Power counts twice: stamina lasts longer and speed grows faster. With idle 40, limit 200,
    // velocity 10, stamina 10 and power 1.2, the time is min(16, 12) = 12 s and the reachable
    // speed is 40 + 12 * 10 * 1.2 = 184.
    const float seconds = std::min(SecondsToGain(limit - _idleSpeed, velocity),
                                   levelSettings->GetStartingStamina() * car->Power);
    const float reachable = _idleSpeed + seconds * velocity * car->Power;
    const float target = std::max(std::min(reachable, limit), _idleSpeed);
    car->TargetSpeed->SetValue(target);
    // The new target is stored in any case. The tolerance grows with the target, so rounding alone
    // doesn't raise the event.
    const bool changed = std::abs(target - std::exchange(_playerTarget, target)) > 1e-6f * target;
    if (changed && car->IsPlayer()) Hub::OnReachableTopSpeedChanged();
}

float Engine::AccelerationInput() {
    const float target = car->TargetSpeed->Value();
    const float limit = levelSettings->GetTopSpeedLimit() * _engineMaxSpeedMultiplier;
    const float velocity = levelSettings->GetVelocityAdditionPerSecond() * _engineAccelerationMultiplier;
    const float seconds = std::min(SecondsToGain(limit - car->Speed->Value(), velocity * car->Power),
                                   levelSettings->GetStartingStamina() * car->Power);
    _engineMaxSpeed = car->ThrottleInput->Value() ? target * car->Power : _idleSpeed;
    _acceleration = _rollTopSpeed = true;
    // The formula car may have been faster than its own.
    const bool brakes = car->Speed->Value() > limit;
    // The half second at least keeps the distance above zero when the car is already at its limit
    // or gains nothing.
    return PlanSpeed(target, brakes ? GetBrakeTime() : std::clamp(seconds, 0.5f, 1000.0f));
}

float Engine::DecelerationInput() {
    _engineMaxSpeed = _idleSpeed;
    // Without this, arriving at idle speed would count as reaching top speed in OnFrame.
    _acceleration = _rollTopSpeed = false;
    return PlanSpeed(_idleSpeed, GetBrakeTime());
}

float Engine::NormalSpeedInput() {
    const float target = car->TargetSpeed->Value();
    _engineMaxSpeed = car->ThrottleInput->Value() ? target : _idleSpeed;
    // This keeps the multiplier in force in OnFrame, so TopSpeedBoost(false) has to come first if
    // the car is to return to its own speed.
    _acceleration = true;
    // The car may start above the goal, where the check in OnFrame would pass at once.
    _rollTopSpeed = false;
    return PlanSpeed(target, GetBrakeTime());
}

float Engine::GetBrakeTime() const { return std::clamp(levelSettings->GetBrakeTime(), 0.1f, 100.0f); }

float Engine::PlanSpeed(float goal, float seconds) {
    // From a standstill it would never come nearer to the place where it has its next speed.
    constexpr float slowest = 5;
    _backupSpeed = std::max(car->Speed->Value(), slowest);
    // Mean speed times time, turned from km/h into metres: from 60 to 100 in 9 s is 80 * 9 / 3.6 =
    // 200 m.
    return (_backupSpeed + goal) / 2 * seconds * 1000 / 3600;
}

void Engine::TopSpeedBoost(bool on) {
    _engineMaxSpeedMultiplier =
        on ? metaAttributesValueData->GetAttributeValue(StaticAttributeType::TopSpeedBoost) : 1;
}

void Engine::AccelerationBoost(bool on) {
    _engineAccelerationMultiplier =
        on ? metaAttributesValueData->GetAttributeValue(StaticAttributeType::AccelerationBoost) : 1;
}

void Engine::SetEngineMaxSpeed(float maxSpeed) {
    _backupSpeed = car->Speed->Value();
    _engineMaxSpeed = maxSpeed;
}

}  // namespace Mechanic::Engine
