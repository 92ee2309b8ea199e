#pragma once
#include "driving/Forward.h"
#include "platform/drawing/CameraView.h"
#include "platform/motion/Tween.h"

namespace Mechanic::Camera {

/// Shapes the view from behind the player's car: the faster, the wider; to the side with the drift; up and
/// down with the car's body. Its follower carries it along the road.
class CameraController : public Component {
public:
    float tpsHeight = 0;  // metres above the follower
    float tpsPitch = 0;   // degrees
    float tpsDefaultFov = 0;
    float tpsMaxSpeedFov = 0;
    FIELDS(tpsHeight, tpsPitch, tpsDefaultFov, tpsMaxSpeedFov)

    /// Once a frame, when the car has moved.
    void Tick();
    /// Metres to the right of the middle of the road at which it aims.
    float GetLinearPositionX() const;

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnStartGame();
    void OnPlayerMoved();
    void OnReachableSpeed();
    void OnThrottle(bool held);
    void Rest();
    void Adjust();
    /// Degrees by which it looks down more on a short screen, where the buttons below reach higher.
    float Bow() const;

    Inject<GenericParameter<float>> speed{this, "Speed"};                                      // km/h
    Inject<GenericParameter<float>> playerCurrentDriftAngle{this, "PlayerCurrentDriftAngle"};  // degrees
    Inject<GenericParameter<bool>> carThrottleInput{this, "CarThrottleInput"};
    Inject<GenericParameter<bool>> stopCar{this, "StopCar"};
    Inject<Car::ICarContext> carContext{this, "Player"};
    Inject<Car::ICameraContext> cameraContext{this};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};

    Ref<CameraView> view;   // on the same object; none before the game starts
    float followSpeed = 0;  // to the side, a second
    float height = 0;
    float pitch = 0;
    Tween pitchTween;
};

}  // namespace Mechanic::Camera
