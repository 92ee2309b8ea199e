/*
 * Throttle, boost, pause and start events become planned changes of speed and a chain of moves
 * from target to target. A press or release cancels the process that runs and starts DriftProcess
 * or ReleaseProcess; both loop over TargetReached, which waits for the sideways move to end, picks
 * the next lane and begins another move. Neither loop ends by itself: it runs until
 * _cancellationToken is renewed. Throttle, shifting and resume events do nothing until StartGame
 * has set _initialized.
 */
#include "driving/MechanicController.h"

#include <utility>

#include "core/hub/events/Driving.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Pause.h"
#include "core/hub/events/Worlds.h"
#include "core/parameters/GenericParameter.h"
#include "driving/drift/DriftManager.h"
#include "driving/drift/HorizontalMovement.h"
#include "driving/drift/LaneManager.h"
#include "driving/engine/Engine.h"
#include "driving/target/CarTargetController.h"
#include "driving/target/TargetSlot.h"
#include "platform/data/Registry.h"
#include "platform/tasks/Waits.h"

namespace Hub = Managers::EventManager;

namespace Mechanic {

REGISTER(MechanicController)

void MechanicController::OnEnabled() {
    // The provider has to be fetched first: handing it out and the listeners on its values below
    // depend on it.
    _carParameterProvider = GetComponent<Car::ICarParameterProvider>();
    InjectParameters();
    Listen(Hub::StartGame, &MechanicController::StartGame);
    Listen(Hub::RestartIdleWithSameCar, &MechanicController::InjectParameters);
    Listen(Hub::CalculateReachableSpeed, &MechanicController::CalculateMaxSpeed);
    Listen(Hub::ResetGame, &MechanicController::ResetGame);
    Listen(Hub::ResumeGame, &MechanicController::ResumeGame);
    Listen(_carParameterProvider->ThrottleInput->OnValueChanged, &MechanicController::OnThrottle);
    Listen(_carParameterProvider->IsShifting->OnValueChanged, &MechanicController::OnShifting);
    if (!_carParameterProvider->IsPlayer()) return;
    Listen(topSpeedBoost->OnValueChanged, &MechanicController::OnTopSpeedBoost);
    Listen(accelerationBoost->OnValueChanged, &MechanicController::OnAccelerationBoost);
    // They may have ended while the player was in the garage.
    engine->TopSpeedBoost(topSpeedBoost->Value());
    engine->AccelerationBoost(accelerationBoost->Value());
}

void MechanicController::InjectParameters() {
    for (auto* receiver : Object().GetComponentsInChildren<Car::ICarParameterReceiver>(true))
        receiver->InjectParameters(*_carParameterProvider);
}

// Lanes are chosen before StartMove, in the same order as at each later target. _initialized is
// set last, so on a start after a reset CalculateMaxSpeed only updates the target speed and plans
// no change.
void MechanicController::StartGame() {
    constexpr float firstMetres = 20;
    _carParameterProvider->DriftHorizontalPosition =
        _carParameterProvider->IsPlayer() ? DriftHorizontalPosition::Out : DriftHorizontalPosition::In;
    InjectParameters();
    driftManager->Initialize();
    laneManager->Initialize();
    carTargetController->targetSlot->Initialize();
    carTargetController->speedTargetSlot->Initialize();
    StartMove();
    CalculateMaxSpeed();
    engine->Initialize();
    // It drives ahead as fast as the car: no change of speed.
    carTargetController->ConfigureSpeedSlot(firstMetres, _carParameterProvider->Speed->Value());
    _initialized = true;
}

void MechanicController::ResetGame() {
    // Ends the loop of the old game, which would otherwise go on starting moves.
    _cancellationToken.Renew();
    _initialized = false;
}

void MechanicController::ResumeGame() {
    if (!_initialized) return;
    // It may have been stopped meanwhile, or an offered boost has ended in the garage.
    engine->CalculateTargetSpeed();
    ChangeSpeed(engine->GetAccelerationInfo() ? engine->AccelerationInput() : engine->DecelerationInput());
}

void MechanicController::CalculateMaxSpeed() {
    engine->CalculateTargetSpeed();
    // A better car shows at once.
    if (_initialized && engine->GetAccelerationInfo()) ChangeSpeed(engine->AccelerationInput());
}

void MechanicController::OnThrottle(bool held) {
    // A press before the start is not recorded, so its release after the start is dropped here too
    // and does not slow the car.
    if (!_initialized || (!held && !_currentInputState)) return;
    _currentInputState = held;
    // The old process must end before the next begins, or two loops would start moves on the same
    // car.
    _cancellationToken.Renew();
    if (held) {
        horizontalMovement->SetSmoothCurve();
        DriftProcess(_cancellationToken.Token()).Forget();
    } else {
        ReleaseProcess(_cancellationToken.Token()).Forget();
    }
}

Task<> MechanicController::DriftProcess(CancelToken token) {
    constexpr float longestTap = 0.1f;  // seconds
    for (bool fresh = true;; fresh = false) {
        if (!engine->GetAccelerationInfo()) {
            // A tap let go within this wait is cancelled here. After 0.05 seconds, for example,
            // neither speed nor drift has changed and _releaseProcessBegin is still as it was, so
            // a car already slowing down keeps its plan.
            co_await Seconds(longestTap, token);
            ChangeSpeed(engine->AccelerationInput());
        }
        _releaseProcessBegin = false;
        driftManager->SetUserInputInfo(true, fresh);
        co_await TargetReached(token);
    }
}

Task<> MechanicController::ReleaseProcess(CancelToken token) {
    if (!_releaseProcessBegin) {
        // The slowing comes before the drift call, because DriftManager reads the length of the
        // release swing from the speed target.
        ChangeSpeed(engine->DecelerationInput());
        driftManager->SetUserInputInfo(false, true);
        _releaseProcessBegin = true;
    }
    // It may pass more than one car before it is as slow as they are.
    for (;;) co_await TargetReached(token);
}

Task<> MechanicController::TargetReached(CancelToken token) {
    co_await Until([this] { return horizontalMovement->operationDone; }, token);
    while (!carTargetController->UpdateFrontGroup()) co_await NextFrame(token);
    laneManager->UpdateProgressLane();
    StartMove();
}

// The target has to exist first: SetNewPositions reads its offset as the end of the move. That
// call also clears operationDone, without which the next TargetReached would pass its wait at
// once.
void MechanicController::StartMove() {
    carTargetController->CreateFirstSlotTarget();
    horizontalMovement->SetNewPositions();
    driftManager->TargetReached();
}

void MechanicController::ChangeSpeed(float metres) { carTargetController->ConfigureSpeedSlot(metres, 0); }

void MechanicController::OnShifting(bool shifting) {
    if (_initialized) carTargetController->OnShifting(shifting);
}

void MechanicController::OnTopSpeedBoost(bool on) {
    // True only when an earlier event here switched the boost on and this one switches it off; a
    // repeated "off" plans nothing. The engine hears of the boost before it is asked for metres.
    const bool ends = std::exchange(_topSpeedBoostEnabled, on) && !on;
    engine->TopSpeedBoost(on);
    if (!_carParameterProvider->ThrottleInput->Value()) return;
    if (on) ChangeSpeed(engine->AccelerationInput());
    if (ends) ChangeSpeed(engine->NormalSpeedInput());
}

void MechanicController::OnAccelerationBoost(bool on) {
    engine->AccelerationBoost(on);
    if (_carParameterProvider->ThrottleInput->Value()) ChangeSpeed(engine->AccelerationInput());
}

}  // namespace Mechanic
