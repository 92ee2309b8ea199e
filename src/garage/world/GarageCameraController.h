#pragma once
#include "garage/world/GarageCarPoint.h"
#include "platform/drawing/CameraView.h"
#include "platform/math/Angles.h"
#include "platform/motion/Tween.h"

class GarageInputManager;
namespace Scriptables {
class CustomizationCameraTransformSettingsHolderSO;
}
inline namespace Enums {
enum class CustomizationType;
}

/// Lets the player look around the car in the garage. A drag gives the camera a push, which dies away.
///
/// Its object stands at the car; `cameraParent` turns there, and carries the camera at a distance.
class GarageCameraController : public Component {
public:
    Ref<GarageInputManager> inputManager;
    Ref<SceneObject> cameraParent;
    Ref<CameraView> mainCamera;
    float rotationSpeedX = 5;
    float dampingX = 2;
    float minX = 0, maxX = 60;  // how far down it looks, in degrees
    float moveToTargetDuration = 0.6f;
    Ease moveToTargetEase = Ease::InOutSine;
    float baseFOV = 70;
    float fovSpeed = 8;
    // The camera comes near to a low bumper: there, what is too close is cut off.
    float nearClippingMaxX = -1.1f, minNearClipping = 0.75f, maxNearClipping = 2.12f,
          defaultNearClipping = 0.3f;
    float nearClippingMinAngle = -10, nearClippingMaxAngle = 10;
    // Seen from a corner, the car comes to the middle by a move to the side.
    bool diagonalCentering = true;
    float frontMaxDiagonalX = 0.72f, rearMaxDiagonalX = 0.72f;
    float yawFrontDeg = 90;  // of a stand that looks ahead
    float diagonalSharpness = 1.5f;
    float xLerpSpeed = 8;
    bool invertSideSign = false;
    // Cars that stand along an aisle, at x = 0, are seen from there: the camera stays, and the car turns.
    bool turnsCar = false;
    // While a customer speaks, it rests, so far from the stand: along x and z.
    glm::vec2 orderOffset{0};
    FIELDS(inputManager, cameraParent, mainCamera, rotationSpeedX, dampingX, minX, maxX, moveToTargetDuration,
           moveToTargetEase, baseFOV, fovSpeed, nearClippingMaxX, minNearClipping, maxNearClipping,
           defaultNearClipping, nearClippingMinAngle, nearClippingMaxAngle, diagonalCentering,
           frontMaxDiagonalX, rearMaxDiagonalX, yawFrontDeg, diagonalSharpness, xLerpSpeed, invertSideSign,
           turnsCar, orderOffset)

    void Initialize(GarageCarPoint& carPoint, bool animateStartPos);
    /// Turns to where items of the kind show best. A drag takes over.
    void MoveCamera(CustomizationType type);

private:
    void OnEnabled() override;
    void OnFrame() override;
    void OnDisabled() override;
    void StopMoving();
    glm::vec3 At(const GarageCarPoint& stand) const;
    void Orbit();
    void Turn();
    /// Looks at the car from there: down, and around, in degrees.
    void Show(glm::vec2 rotation);
    Tween TurnCarBack();
    void GlideToStand();
    void Widen();
    void CutOffWhatIsNear();
    void CentreDiagonals();

    Inject<Scriptables::CustomizationCameraTransformSettingsHolderSO>
        customizationCameraTransformSettingsHolder{this};
    Ref<GarageCarPoint> _carPoint;
    Tween _rotationTween;
    bool isMovingToTarget = false;
    bool _movedCameraInstantly = false;
    glm::vec2 rotationVelocity{0};  // around, and up and down, in degrees per frame
    glm::vec2 currentRotation{0};   // down, and around
    glm::vec2 _shownRotation{0};    // on its way there
    float _standYaw = 0;            // presets are as seen from a stand that looks ahead
    bool _isInitialized = false;
    bool _animateStartPos = false;
};
