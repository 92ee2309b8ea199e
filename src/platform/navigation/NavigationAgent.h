#pragma once
#include <glm/vec3.hpp>
#include <memory>

#include "platform/objects/Component.h"

class dtNavMeshQuery;
class dtPathCorridor;

/// Walks on the `NavigationMesh` where it stands: by itself to a destination, or step by step with `Move`.
/// Its object may be put elsewhere at any time.
class NavigationAgent : public Component {
public:
    float speed = 3.5f;          ///< Metres a second.
    float acceleration = 8;      ///< Metres a second, each second.
    float turnSpeed = 360;       ///< Degrees a second, towards where it walks; 0 leaves turning to others.
    float stoppingDistance = 0;  ///< So many metres before its destination it is there.
    bool autoBraking = true;     ///< Slows down in time, so that it stands when it is there.
    FIELDS(speed, acceleration, turnSpeed, stoppingDistance, autoBraking)

    bool isStopped = false;  ///< Stands, and keeps its path for later.
    glm::vec3 velocity{0};

    /// Sets out. What can't be reached, it approaches as far as it can. False where there is no ground.
    bool SetDestination(glm::vec3 destination);
    void ClearPath();
    /// Metres still to walk; 0 without a path.
    float RemainingDistance() const { return remaining; }
    /// As it would like to walk now, were it not for its inertia.
    glm::vec3 DesiredVelocity() const { return desired; }
    /// Goes so far at once, along walls and not through them. Its path goes on from there.
    void Move(glm::vec3 way);

    NavigationAgent();
    ~NavigationAgent() override;

private:
    void OnDisabled() override;
    void OnFrame() override;
    bool FindGround();
    void FindWay();
    void LookAhead();
    void Turn(float degrees);

    std::shared_ptr<dtNavMeshQuery> query;     // of the ground on which it stands
    std::unique_ptr<dtPathCorridor> corridor;  // from where it stands to where it goes
    glm::vec3 stand{0};
    bool hasPath = false;
    glm::vec3 destination{0};
    glm::vec3 next{0};  // the corner to which it walks
    float remaining = 0;
    glm::vec3 desired{0};
};
