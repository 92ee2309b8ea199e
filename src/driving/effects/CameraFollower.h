#pragma once
#include "driving/Forward.h"
#include "platform/drawing/CameraView.h"

namespace Mechanic::Camera {

/// A camera rig that follows the player's car by itself, lower, flatter and wider the faster it is. No scene
/// needs it yet: the chase camera is a `CameraController`.
class CameraFollower : public Component {
public:
    bool isRendering = true;
    Ref<CameraView> actualCamera;  // without it, the first one below the rig
    Ref<CameraView> skyboxCamera;
    Ref<SceneObject> pivot;                        // "Pivot" below the rig, or a new one
    Ref<SceneObject> pivotx;                       // carries the offset to the side and the height
    float TPSHeight = 2, TPSHeightMax = 2;         // metres at top speed and at low speed
    float TPSPitch = 10, TPSPitchMax = 10;         // degrees, likewise
    float xFollowSpeed = 7.5f;                     // to the side, a second
    float TPSMinimumFOV = 40, TPSMaximumFOV = 60;  // degrees at low speed and at top speed
    bool tuningMode = false;                       // a fixed field of view between the two
    FIELDS(isRendering, actualCamera, skyboxCamera, pivot, pivotx, TPSHeight, TPSHeightMax, TPSPitch,
           TPSPitchMax, xFollowSpeed, TPSMinimumFOV, TPSMaximumFOV, tuningMode)

    void SetTarget(SceneObject* carBody) { target = carBody; }
    void ToggleCamera(bool state) { isRendering = state; }  // spare
    void SetForwardDistance(float distance);                // spare
    void InitializePivotX(float x);                         // spare
    void ResetCameraVariables();                            // spare

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;
    void OnStartGame();
    void Follow();

    Inject<GenericParameter<float>> speed{this, "Speed"};  // km/h
    Inject<Car::ICarContext> carContext{this, "Player"};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};

    Ref<SceneObject> target;  // none before the game starts
    // What the last frame asked for.
    float targetFieldOfView = 60;
    float targetHeight = 2;
    float targetPitch = 10;
};

}  // namespace Mechanic::Camera
