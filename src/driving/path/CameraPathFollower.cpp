/*
 * Keeps the camera's place on the road in step with the player's car. Initialize makes this
 * follower and its controller known through the shared camera context, and each initial lane event
 * sets the camera up anew.
 */
#include "driving/path/CameraPathFollower.h"

#include "core/hub/events/Driving.h"
#include "core/hub/events/GameFlow.h"
#include "driving/ICarContext.h"
#include "driving/camera/CameraController.h"
#include "platform/data/Registry.h"

namespace Hub = Managers::EventManager;

namespace Mechanic::Path {

REGISTER(CameraPathFollower)

void CameraPathFollower::OnCreated() { Hub::GameStarted = false; }

void CameraPathFollower::OnEnabled() {
    PathFollower::OnEnabled();
    Listen(Hub::SetInitialPlayerLane, &CameraPathFollower::OnInitialLane);
}

void CameraPathFollower::Initialize() {
    PathFollower::Initialize();
    cameraContext->CameraPathFollower = this;
    cameraContext->CameraController = cameraController;
}

void CameraPathFollower::FollowPlayer() {
    SetAbsolutePosition(carContext->PathFollower->GetAbsolutePosition());
}

// The lane comes after the player's distance is copied, and the manual update then applies both.
void CameraPathFollower::OnInitialLane(LaneType lane) {
    Initialize();  // the road may be new
    FollowPlayer();
    SetLanePosition(lane);
    SplineManualUpdate();  // it shows before the game starts
}

}  // namespace Mechanic::Path
