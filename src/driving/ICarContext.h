#pragma once
#include "driving/Forward.h"
#include "platform/objects/Ref.h"

class SceneObject;

namespace Mechanic::Car {

/// What belongs to a car, the player's ("Player") or the rival's ("Rival"). Every build of the world sets it
/// anew: don't keep what is read here.
struct ICarContext {
    Ref<Path::PathFollower> PathFollower;             // carries the car
    Ref<Path::PathFollower> TargetPathFollower;       // where its next move to the side ends
    Ref<Path::PathFollower> SpeedTargetPathFollower;  // where it has its next speed
    Ref<SceneObject> Car;                             // the model
    Ref<SceneObject> CarHolder;                       // what the model hangs on
};

/// What belongs to the camera behind the player's car.
struct ICameraContext {
    Ref<Path::CameraPathFollower> CameraPathFollower;
    Ref<Camera::CameraController> CameraController;
};

}  // namespace Mechanic::Car
