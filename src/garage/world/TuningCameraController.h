#pragma once
#include <functional>

#include "core/parameters/GenericParameter.h"
#include "driving/ICarContext.h"
#include "garage/world/CameraPresets.h"
#include "platform/drawing/CameraView.h"

enum class PanelType;

/// Glides from the game's camera to what tuning changes on the car, and back when the player leaves the
/// panel. It keeps beside the car, which drives on meanwhile.
class TuningCameraController : public Component {
public:
    Ref<CameraView> customizationCamera;
    float positionSmoothTime = 0.6f, rotationSmoothTime = 0.5f, fovSmoothTime = 0.5f;
    float startFov = 65, targetFov = 60;  // on the way, and near its end
    float resettingSmoothTime = 0.5f;
    float secondsToLook = 1.2f;  // at what is new, before it goes back
    float turningDistance = 7;   // it turns around what lies so far before it, so that the car stays in view
    FIELDS(customizationCamera, positionSmoothTime, rotationSmoothTime, fovSmoothTime, startFov, targetFov,
           resettingSmoothTime, secondsToLook, turningDistance)

    /// Calls back once, on arrival; at once when it can't move. Until then, `ApplyingTuning` is set.
    void MoveCamera(CustomizationType type, std::function<void()> onComplete);

private:
    void OnEnabled() override;
    void OnLateFrame() override;
    void OnDisabled() override { GiveUp(); }
    void OnPanelChanged(PanelType panel);

    CameraView* MainCamera() const;
    /// Where the game's camera is, as seen from the car.
    void AimAtMainCamera(const CameraView& mainCamera);
    /// From a camera that is turned like this to the point around which it turns.
    glm::vec3 Before(glm::vec3 degrees) const;
    void Follow();
    /// No car of the traffic shows that drives between it and the player's car.
    void ClearView() const;
    void Arrive();
    void SwitchOff();
    /// Who waits for it goes on.
    void GiveUp();

    Inject<Scriptables::CustomizationCameraTransformSettingsHolderSO>
        customizationCameraTransformSettingsHolder{this};
    Inject<Mechanic::Car::ICarContext> carContext{this, "Player"};
    Inject<Mechanic::Car::ICameraContext> cameraContext{this};
    glm::vec3 position{0}, rotation{0}, _targetPosition{0}, _targetRotation{0}, _velocity{0},
        _angularVelocity{0};
    float _currentFovVelocity = 0;
    std::function<void()> _onComplete;
    float _resetTime = 0, _lookTime = 0;
    bool _leaving = false;  // as soon as the player has seen what is new
    bool _resetting = false;
};
