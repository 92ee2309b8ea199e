#pragma once
#include "driving/path/PathFollower.h"

namespace Mechanic::Path {

/// Carries the camera along the road, always as far as the player's car.
class CameraPathFollower : public PathFollower {
public:
    Ref<Camera::CameraController> cameraController;
    FIELDS(cameraController)

    void Initialize() override;
    void FollowPlayer();

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnInitialLane(LaneType lane);

    Inject<Car::ICarContext> carContext{this, "Player"};
    Inject<Car::ICameraContext> cameraContext{this};
};

}  // namespace Mechanic::Path
