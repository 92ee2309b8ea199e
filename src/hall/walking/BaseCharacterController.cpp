/*
 * Moves a character either by direct input or along a path to a destination, and tells its figure
 * how fast to look. Input has precedence: MoveAnalog cancels a walk before it steps. A walk runs
 * as a task, frame by frame, with _isNavMoving set from its start until StopMovement, and raises
 * OnMovementComplete when it is done.
 */
#include "hall/walking/BaseCharacterController.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "inventory/figure/CharacterFigure.h"
#include "platform/navigation/NavigationAgent.h"
#include "platform/tasks/Waits.h"
#include "platform/time/Clock.h"

void BaseCharacterController::OnCreated() {
    _agent = GetComponent<NavigationAgent>();
    // It keeps references to the agent and the model, so both have to outlive it.
    _moveCtrl.emplace(*_agent, _model);
    _figure = Object().GetComponentInChildren<InventorySystem::CharacterFigure>(true);
}

void BaseCharacterController::Animate(float speed) const {
    if (_figure) _figure->Speed = speed;
}

void BaseCharacterController::MoveAnalog(glm::vec2 input) {
    if (_isNavMoving) {
        _movementCts.Cancel();  // else it would soon find itself arrived
        StopMovement();
    }
    _moveCtrl->MoveAnalog(input);
    Animate(glm::length(input));
}

void BaseCharacterController::StopMovement() {
    if (!_isNavMoving) return;
    _agent->isStopped = true;
    _agent->ClearPath();
    _agent->velocity = {0, 0, 0};
    _isNavMoving = false;
    Animate(0);
}

void BaseCharacterController::MoveToPosition(glm::vec3 destination) { Walk(destination, false); }

void BaseCharacterController::Walk(glm::vec3 destination, bool facesItFirst) {
    _movementCts.Renew();
    // Without the height, so that he turns but doesn't tilt. Nearer than about 0.03 metres he
    // keeps his facing.
    const glm::vec3 way = (destination - Place().Position()) * glm::vec3(1, 0, 1);
    if (facesItFirst && glm::dot(way, way) > 0.001f) Place().LookAt(Place().Position() + way);
    WalkTo(destination, _movementCts.Token()).Forget();
}

/// He sets out at a walk, runs when it is far, and comes to a stop at a walk.
Task<> BaseCharacterController::WalkTo(glm::vec3 destination, CancelToken token) {
    _isNavMoving = true;
    _agent->isStopped = false;
    _agent->autoBraking = true;
    _agent->stoppingDistance = _model.ArrivalThreshold;
    _agent->speed = _model.WalkSpeed;
    _moveCtrl->MoveToDestination(destination);
    // 2 of 4 metres a second gives 0.5, held while he sets out.
    Animate(_model.WalkSpeed / _model.RunSpeed);

    float walked = 0;
    while (_agent->RemainingDistance() > _agent->stoppingDistance) {
        // Taken before the time is added, so that the test below can be true in one frame alone,
        // when the 0.5 seconds are over. Whether he runs is decided there once.
        const bool wasSettingOut = walked < _model.InitialWalkDuration;
        walked += Clock::Delta();
        if (wasSettingOut && walked >= _model.InitialWalkDuration &&
            glm::distance(Place().Position(), destination) > _model.RunDistanceThreshold)
            _agent->speed = _model.RunSpeed;
        // The last metre, twice the threshold of 0.5, he walks.
        if (_agent->RemainingDistance() <= 2 * _model.ArrivalThreshold) _agent->speed = _model.WalkSpeed;
        _moveCtrl->UpdateNavMeshRotation();
        if (!wasSettingOut) Animate(std::min(glm::length(_agent->velocity) / _model.RunSpeed, 1.0f));
        co_await NextFrame(token);
    }
    // Comes before the event, so that a listener can send him on at once; stopping afterwards
    // would end the new walk.
    StopMovement();
    RaiseMovementComplete();
}
