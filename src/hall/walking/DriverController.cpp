/*
 * Puts the driver at his place in the hall: at a door set for this one time, else at his stand
 * point, else at the tutorial's start.
 */
#include "hall/walking/DriverController.h"

#include <utility>

#include "core/hub/events/Hall.h"
#include "platform/data/Registry.h"

REGISTER(DriverController)

void DriverController::InitializeDriver(bool allSlotsAreLocked) {
    // Taking it empties arrival, so the next call chooses by the stand point again.
    if (const Ref<SceneObject> door = std::exchange(arrival, nullptr)) return SetTransformTo(*door);
    const SceneObject* stand = Managers::EventManager::GetPlayerStandPoint();
    SetTransformTo(stand && !allSlotsAreLocked ? *stand : *tutorialStartPoint);
}

void DriverController::SetTransformTo(const SceneObject& target) {
    Place().JumpTo(target.transform.Position());
    Place().SetRotation(target.transform.Rotation());
}
