/*
 * Moves a navigation agent, either by a step in a given direction or to a destination, and turns
 * it smoothly itself. During a walk to a destination the caller has to call UpdateNavMeshRotation
 * every frame, as the agent's own turning is off.
 */
#include "hall/walking/MovementController.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

#include "platform/math/Angles.h"
#include "platform/navigation/NavigationAgent.h"
#include "platform/time/Clock.h"

namespace {
constexpr float noWay = 0.01f;  // squared: what is shorter moves and turns nobody
}

MovementController::MovementController(NavigationAgent& agent, const PlayerModel& model)
    : _agent(agent), _model(model) {
    _agent.turnSpeed = 0;  // he turns here
}

void MovementController::MoveAnalog(glm::vec2 input) {
    if (glm::dot(input, input) < noWay) return;
    const glm::vec3 way(input.x, 0, input.y);
    // Input of length 0.5, at 4 metres a second and 0.02 seconds a frame, moves him 0.04 metres.
    _agent.Move(way * _model.RunSpeed * Clock::Delta());
    SmoothRotate(glm::normalize(way));
}

void MovementController::MoveToDestination(glm::vec3 destination) { _agent.SetDestination(destination); }

void MovementController::UpdateNavMeshRotation() {
    if (_agent.RemainingDistance() > _agent.stoppingDistance) SmoothRotate(_agent.DesiredVelocity());
}

void MovementController::SmoothRotate(glm::vec3 direction) {
    if (glm::dot(direction, direction) < noWay) return;
    const glm::quat goal = RotationFrom({0, glm::degrees(std::atan2(direction.x, direction.z)), 0});
    // With a RotationSpeed of 10, a frame longer than 0.1 seconds would pass 1; capped, he faces
    // the goal at once instead of turning past it.
    const float share = std::min(_model.RotationSpeed * Clock::Delta(), 1.0f);
    _agent.Place().SetRotation(glm::slerp(_agent.Place().Rotation(), goal, share));
}
