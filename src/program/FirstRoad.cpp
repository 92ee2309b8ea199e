/*
 * Sets up a drive as soon as the component starts: it hands the current level, the road and a
 * random traffic pattern to the shared settings, places the car, and waits for the first traffic
 * before the game begins. Begin runs on as a task of its own after OnStarted has returned.
 */
#include "program/FirstRoad.h"

#include "assets/ProjectBuilder.h"
#include "core/data/levels/LevelSettingsSO.h"
#include "core/data/settings/TrafficPattern.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/EventManager.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/ILevelDatabaseProvider.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/util/CanvasUtilities.h"
#include "core/vocabulary/LiveEvents.h"
#include "core/vocabulary/Screens.h"
#include "driving/ICarContext.h"
#include "driving/path/IPathSettingsProvider.h"
#include "driving/traffic/ITrafficSettingsProvider.h"
#include "driving/traffic/TrafficController.h"
#include "platform/data/Registry.h"

using Managers::EventManager;
using Utilities::CanvasUtilities;

REGISTER(FirstRoad)

void FirstRoad::OnStarted() {
    level->SetLevelSettings(levels->GetCurrentLevelSettings(levelId->Value(), EventTypes::None));
    paths->SetActiveSpline(road);
    // This has to be chosen before PlaceCar, which takes the starting lane from the pattern.
    trafficSettings->TrafficPattern = gameSettings->GetRandomTrafficPattern();
    PlaceCar();
    Begin(Lifetime()).Forget();
}

void FirstRoad::PlaceCar() {
    const std::string type(NameOf(cars->GetCurrentLevelData()->CarType));
    // For a car type named Van this asks for PC_Van in Van-Van.
    SceneObject* model = ProjectBuilder::GetGameAsset(type + "-" + type, "PC_" + type, {.parent = carHolder});
    model->transform.SetLocalPosition({0, 0, gameSettings->GetCarPivotPos()});
    car->Car = model;
    car->CarHolder = carHolder;
    car->PathFollower = player;
    car->TargetPathFollower = target;
    car->SpeedTargetPathFollower = speedTarget;
    player->Initialize();
    target->Initialize();
    lane->SetValue(trafficSettings->TrafficPattern->playerStartLane);
    EventManager::SetInitialPlayerLane(lane->Value());
    EventManager::AdjustCameraPosition();
    EventManager::ResetCarSpeed();
}

Task<> FirstRoad::Begin(CancelToken token) {
    EventManager::CalculateReachableSpeed();
    co_await traffic->SpawnFirstTrafficSlots();
    // The component may have ended during the wait, so this stops before the game is started and
    // the curtain touched.
    token.ThrowIfCancelled();
    EventManager::GameStarted = true;
    EventManager::ChangeScreen(ScreenType::Idle);
    EventManager::StartGame();
    CanvasUtilities::DOFade(*curtain, 0, 0.4f);
}
