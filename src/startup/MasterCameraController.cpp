/*
 * Switches one camera on or off as the player moves between the game, the garages and the race
 * mechanics. Each hub event it listens to is turned into a CameraType, and the camera is enabled
 * only if that equals its own cameraType. Nothing is remembered between events, so the latest one
 * decides.
 */
#include "core/hub/RaceEventManager.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/Scenes.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/drawing/CameraView.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace Managers {

ENUM(CameraType, Game, Garage, EventGarage = 5, RaceMechanics)

/// Lets a camera see only while the player is where it stands. Each scene has its own.
class MasterCameraController : public Component {
public:
    Ref<CameraView> cam;
    CameraType cameraType{};
    FIELDS(cam, cameraType)

private:
    void OnEnabled() override {
        Listen(EventManager::OnGarageOpened, &MasterCameraController::GarageOpened);
        Listen(EventManager::OnGarageOpenedForNewDivision, &MasterCameraController::GarageOpened);
        Listen(EventManager::NewGarageUnlockedYet, &MasterCameraController::GarageOpened);
        Listen(EventManager::OnGarageClosed, &MasterCameraController::GarageClosed);
        Listen(EventManager::AdditiveSceneChanged, &MasterCameraController::AdditiveSceneChanged);
        Listen(RaceHub::RaceStarted, &MasterCameraController::RaceMechanicsOpened);
    }
    void GarageOpened() {
        // The flag is read at the moment the garage opens, so it must be set before the event is
        // sent.
        Show(EventManager::WeekendEventLoaded ? CameraType::EventGarage : CameraType::Garage);
    }
    void GarageClosed() { Show(CameraType::Game); }
    void RaceMechanicsOpened() { Show(CameraType::RaceMechanics); }
    void AdditiveSceneChanged(SceneType scene) {
        // The RaceMechanics scene is left out here because RaceStarted shows that camera; Game
        // would turn it off.
        if (scene != SceneType::RaceMechanics) Show(CameraType::Game);
    }
    void Show(CameraType type) {
        if (cam) cam->SetEnabled(type == cameraType);
    }
};
REGISTER(MasterCameraController)

}  // namespace Managers
