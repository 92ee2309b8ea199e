/*
 * Hangs a camera on a pivot and makes it trail a target, with view, height and pitch set by speed.
 * OnCreated builds the pivot, StartGame supplies the player's car as target, and OnFrame then
 * eases the view and calls Follow. Follow applies the height and pitch of the frame before and
 * works out new ones at its end.
 */
#include "driving/effects/CameraFollower.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

#include "core/hub/events/GameFlow.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "driving/ICarContext.h"
#include "platform/data/Registry.h"
#include "platform/math/Angles.h"
#include "platform/math/Normalize.h"
#include "platform/time/Clock.h"

namespace Mechanic::Camera {

REGISTER(CameraFollower)  // spare

namespace {
constexpr float slow = 30;  // km/h, below which nothing changes any more

// The share of a gap to close in this frame; the limit of 1 prevents overshoot. At 2 a second and
// 0.02 seconds it is 0.04.
float StepOf(float perSecond) { return std::clamp(perSecond * Clock::Delta(), 0.0f, 1.0f); }
}  // namespace

void CameraFollower::OnCreated() {
    // References that are already assigned are kept; the search fills in just the empty ones, and
    // a pivot is made if none is found.
    if (!actualCamera) actualCamera = Object().GetComponentInChildren<CameraView>(true);
    if (!pivot) pivot = Object().Find("Pivot");
    if (!pivot) pivot = &SceneObject::New("Pivot", &Object());
    pivot->SetParent(&Object());
    pivot->transform.SetLocalPosition({0, 0, 0});
    pivot->transform.SetLocalRotation({1, 0, 0, 0});
    if (actualCamera) actualCamera->Object().SetParent(pivot);
}

void CameraFollower::OnEnabled() { Listen(Managers::EventManager::StartGame, &CameraFollower::OnStartGame); }

void CameraFollower::OnStartGame() { SetTarget(carContext->Car); }

void CameraFollower::OnFrame() {
    // While time stands still even the switch for rendering waits.
    if (Clock::TimeScale() == 0) return;
    actualCamera->Object().SetActive(isRendering);
    if (!isRendering) return;
    actualCamera->fieldOfView = glm::mix(actualCamera->fieldOfView, targetFieldOfView, StepOf(2));
    if (skyboxCamera) skyboxCamera->fieldOfView = actualCamera->fieldOfView;
    if (target) Follow();
}

void CameraFollower::Follow() {
    const auto flat = [](glm::vec3 way) { return glm::vec3(way.x, 0, way.z); };
    // Heights are dropped from both vectors, so slopes do not count as distance to the side. The
    // forward direction must not be vertical, or nothing would be left to normalize.
    const glm::vec3 way = flat(Place().Position() - target->transform.Position());
    const glm::vec3 ahead = glm::normalize(flat(Place().Forward()));
    // The distance to the side: what is left of the way when that ahead is taken off.
    const float lateral = glm::dot(way, glm::cross(ahead, glm::vec3(0, 1, 0)));
    const glm::vec3 at = pivotx->transform.LocalPosition();
    // Only the sideways part is eased; the height is set at once.
    pivotx->transform.SetLocalPosition({glm::mix(at.x, lateral, StepOf(xFollowSpeed)), targetHeight, at.z});
    pivot->transform.SetLocalRotation(RotationFrom({targetPitch, 0, 0}));

    const auto bySpeed = [&](float low, float high) {
        return Normalize(speed->Value(), slow, gameSettings->GetTopSpeedLimit(), low, high);
    };
    targetFieldOfView =
        tuningMode ? (TPSMinimumFOV + TPSMaximumFOV) / 2 : bySpeed(TPSMinimumFOV, TPSMaximumFOV);
    // Taking the mapped value from the sum turns the range round: with 3 and 5 the height is 5 at
    // 30 km/h and 3 at the top speed limit. The pitch below works alike.
    targetHeight = TPSHeight + TPSHeightMax - bySpeed(TPSHeight, TPSHeightMax);
    targetPitch = TPSPitch + TPSPitchMax - bySpeed(TPSPitch, TPSPitchMax);
}

void CameraFollower::SetForwardDistance(float distance) {
    Transform& place = pivot->transform;
    // Any sideways or vertical offset of the pivot fades too, since the goal has zeros there. A
    // frame of 0.05 seconds or more arrives at once.
    place.SetLocalPosition(glm::mix(place.LocalPosition(), glm::vec3(0, 0, distance), StepOf(20)));
    place.SetLocalRotation(RotationFrom({TPSPitch, 0, 0}));
}

void CameraFollower::InitializePivotX(float x) { pivotx->transform.SetLocalPosition({x, 0, 0}); }

void CameraFollower::ResetCameraVariables() {
    // Both are cleared, because the camera hangs below the pivot and their offsets add up.
    for (Transform* place : {&actualCamera->Place(), &pivot->transform}) {
        place->SetLocalPosition({0, 0, 0});
        place->SetLocalRotation({1, 0, 0, 0});
    }
}

}  // namespace Mechanic::Camera
