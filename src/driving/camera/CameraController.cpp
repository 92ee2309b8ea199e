/*
 * Keeps a height, a pitch and a field of view that follow the car's state, and writes them to the
 * camera. Tick eases height and field of view each frame, while a tween started by the throttle
 * moves the pitch. Adjust is the one place where height and pitch reach the transform; it runs
 * when the player's offset changes, on request and on each tween update. Sideways motion goes to
 * the path follower instead.
 */
#include "driving/camera/CameraController.h"

#include <algorithm>

#include "core/hub/events/Driving.h"
#include "core/hub/events/GameFlow.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/util/Easings.h"
#include "driving/ICarContext.h"
#include "driving/path/CameraPathFollower.h"
#include "platform/data/Registry.h"
#include "platform/input/Input.h"
#include "platform/math/Angles.h"
#include "platform/math/Normalize.h"
#include "platform/time/Clock.h"

namespace Hub = Managers::EventManager;

namespace Mechanic::Camera {

REGISTER(CameraController)

void CameraController::OnCreated() { Rest(); }

void CameraController::OnEnabled() {
    Listen(Hub::StartGame, &CameraController::OnStartGame);
    Listen(Hub::PlayerOffsetUpdated, &CameraController::OnPlayerMoved);
    Listen(Hub::AdjustCameraPosition, &CameraController::Adjust);
    Listen(Hub::OnReachableTopSpeedChanged, &CameraController::OnReachableSpeed);
    Listen(carThrottleInput->OnValueChanged, &CameraController::OnThrottle);
}

void CameraController::OnStartGame() {
    view = GetComponent<CameraView>();
    view->fieldOfView = gameSettings->GetIdleSpeedCameraFov();
    followSpeed = gameSettings->GetCameraXFollowSpeed();
    Rest();
}

void CameraController::Rest() {
    height = tpsHeight;
    pitch = tpsPitch;
}

void CameraController::Tick() {
    if (!view) return;
    const float delta = Clock::Delta();

    const float share = Normalize(speed->Value(), 0, gameSettings->GetTopSpeedLimit(), 0, 1);
    // Ease-out widens the view early: at half the top speed the share is already 1 - 0.5 * 0.5 *
    // 0.5 = 0.875.
    const float wanted = glm::mix(tpsDefaultFov, tpsMaxSpeedFov, Utilities::Easings::EaseOutCubic(share));
    // The cap at 1 keeps a long frame from overshooting. A frame of 0.02 seconds gives a step of
    // 0.2, which the smoothing below turns into 0.104 of the gap.
    const float step = std::min(delta * (stopCar->Value() ? 5 : 10), 1.0f);
    view->fieldOfView = glm::mix(view->fieldOfView, wanted, step * step * (3 - 2 * step));

    const float nod = DegreesOf(carContext->Car->transform.LocalRotation()).x;
    // A nod of 2.5 degrees shifts the height by 0.4 metres, one of 1.25 degrees by 0.2.
    const float wantedHeight = tpsHeight + 0.4f * Normalize(nod, -2.5f, 2.5f, -1, 1);
    height += (wantedHeight - height) * std::min(1.6f * delta, 1.0f);
}

float CameraController::GetLinearPositionX() const {
    // Each degree of yaw moves the aim 2 cm against its sign: at an offset of 1.5 metres and a yaw
    // of 30 degrees it is 0.9.
    return carContext->PathFollower->GetOffsetRadius() - 0.02f * playerCurrentDriftAngle->Value();
}

void CameraController::OnPlayerMoved() {
    Path::CameraPathFollower& follower = *cameraContext->CameraPathFollower;
    const float offset = follower.GetOffsetRadius();
    const float share = std::min(Clock::Delta() * followSpeed * 1.5f, 1.0f);
    follower.SetOffsetRadius(offset + (GetLinearPositionX() - offset) * share);
    Adjust();
}

void CameraController::Adjust() {
    Transform& place = Place();
    // Sideways it stays at 0, since the follower carries that offset; the distance along z is
    // kept.
    place.SetLocalPosition({0, height, place.LocalPosition().z});
    glm::vec3 angles = DegreesOf(place.LocalRotation());
    angles.x = pitch + Bow();
    place.SetLocalRotation(RotationFrom(angles));
}

float CameraController::Bow() const {
    constexpr float tall = 9 / 20.0f, small = 9 / 16.0f, most = 0.055f;  // of the picture's height
    const glm::vec2 screen = Input::ScreenSize();
    // A 9:18 screen gives (0.5 - 0.45) / 0.1125 = 0.44, so with a field of view of 60 degrees the
    // bow is about 1.5 degrees. Screens of 9:20 and taller get none.
    const float share = std::clamp((screen.x / screen.y - tall) / (small - tall), 0.0f, 1.0f);
    return view ? share * most * view->fieldOfView : 0;
}

void CameraController::OnReachableSpeed() {
    followSpeed = Normalize(speed->Value(), 100, gameSettings->GetTopSpeedLimit(),
                            gameSettings->GetCameraXFollowSpeed(), 5.5f);
}

void CameraController::OnThrottle(bool held) {
    // The old tween must go first, or both would write the pitch.
    pitchTween.Kill();
    pitchTween = Tween::Value(this, &CameraController::pitch, held ? tpsPitch - 2 : tpsPitch, held ? 4 : 2)
                     .Ease(Ease::OutSine)
                     .Delay(0.15f)
                     .OnUpdate(this, &CameraController::Adjust);  // also while the road rests behind a window
}

}  // namespace Mechanic::Camera
