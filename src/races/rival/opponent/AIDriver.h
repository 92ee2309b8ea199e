#pragma once
#include <glm/vec2.hpp>
#include <vector>

#include "platform/objects/Component.h"

class Random;

namespace RaceMechanics::Scripts::Car {

class CarAnimationController;
class CarController;

namespace Actors {

/// A look ahead.
struct AIRaycast {
    Ref<SceneObject> RayOrigin;
    float RayDistance = 0;      // metres
    bool Hitting = false;       // when it last looked
    bool LocalForward = false;  // where its origin looks, not along the road
    FIELDS(RayOrigin, RayDistance, LocalForward)
};

/// The looks ahead in one lane. The second one stands in its middle.
struct AIRaycastGroup {
    std::vector<AIRaycast> rayGroup;
    FIELDS(rayGroup)

    SceneObject* Reference() const { return rayGroup.at(1).RayOrigin; }
    int Hits() const;
};

/// Looks for a free lane for a rival's car, and steers there.
class AIDriver : public Component {
public:
    float laneDetectionDistance = 90, carDetectionDistance = 60;  // metres
    std::vector<AIRaycastGroup> rays;                             // lane by lane, from the left
    std::vector<AIRaycast> carRays;                               // from the car itself
    uint32_t hitLayer = 1;                                        // what they see: a bit for each layer
    Ref<SceneObject> rayHolder;                                   // of the lanes' rays
    float idleModeTimer = 4;   // seconds of free road, then it changes lanes all the same
    float stopsShort = 0.95f;  // metres beside a lane's ray, where a change of lanes ends
    Ref<CarAnimationController> animator;
    FIELDS(laneDetectionDistance, carDetectionDistance, rays, carRays, hitLayer, rayHolder, idleModeTimer,
           stopsShort, animator)

    // What the car's input copies.

    glm::vec2 InputVector{0};
    bool TouchDown = false, TouchUp = false, Touching = false;

    bool Catching = false;  ///< Crashes don't stop it.

    /// `carPoint` is what of the model shows where the car is.
    void Initialize(SceneObject& carPoint) { _carPoint = &carPoint; }
    /// It has arrived, or was pushed off its way.
    void ResetDrift();

private:
    void OnStarted() override;
    void OnFrame() override;
    void Look();
    bool Ray(const SceneObject& origin, glm::vec3 direction, float distance) const;
    bool Hit() const;
    void ChangeLane();
    void Steer();
    SceneObject* GetCleanLane();

    Inject<Random> random{this};
    Ref<CarController> _carController;
    Ref<SceneObject> _carPoint;
    Ref<SceneObject> _cleanLane;  // where it goes, while it changes lanes
    int _lastLaneIndex = -1;
    float _idleTimer = 0;
    bool _idleModeActivated = false;
    std::vector<int> _candidates;
};

}  // namespace Actors
}  // namespace RaceMechanics::Scripts::Car
