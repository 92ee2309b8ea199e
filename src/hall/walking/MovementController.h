#pragma once
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>

class NavigationAgent;

/// How the driver walks. Metres a second, metres and seconds.
struct PlayerModel {
    float WalkSpeed = 2;
    float RunSpeed = 4;
    float RotationSpeed = 10;        // the share of a turn that is left decays by so much a second
    float RunDistanceThreshold = 5;  // to what is farther away, he runs
    float ArrivalThreshold = 0.5f;
    float InitialWalkDuration = 0.5f;
};

/// Moves someone on the ground, and turns him to where he goes.
class MovementController {
public:
    MovementController(NavigationAgent& agent, const PlayerModel& model);

    /// This frame's step, to x and z of the world. As long as 1 he runs.
    void MoveAnalog(glm::vec2 input);
    void MoveToDestination(glm::vec3 destination);
    void UpdateNavMeshRotation();
    void SmoothRotate(glm::vec3 direction);

private:
    NavigationAgent& _agent;
    const PlayerModel& _model;
};
