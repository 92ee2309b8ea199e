/*
 * Builds the current level's track when RacePreStarted comes, then raises LevelStarted. Each entry
 * of the level becomes a copy placed in the scene, roads first; the stretches to drive on are
 * gathered in _roads and joined once they are all there. A win moves the level number on, and a
 * second after the end of a race the WIN or FAIL screen follows.
 */
#include "races/workshop/road/LevelManager.h"

#include "core/hub/RaceEventManager.h"
#include "core/vocabulary/Races.h"
#include "platform/data/Registry.h"
#include "platform/math/Angles.h"
#include "platform/motion/Tween.h"
#include "races/rival/road/Ocean.h"
#include "races/rival/road/Road.h"
#include "races/workshop/road/Obstacle.h"
#include "races/workshop/road/TrafficCreator.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace RaceMechanics::Scripts {

REGISTER(LevelManager)

// Marks for tools that collect what stands in a scene into a level.
class LevelGenerator final : public Component {};
class LevelObject final : public Component {};
REGISTER(LevelGenerator)  // spare
REGISTER(LevelObject)     // spare

using namespace Scriptables;

void LevelManager::OnEnabled() {
    Listen(RaceHub::RacePreStarted, &LevelManager::StartLevel);
    Listen(RaceHub::LevelCompleted, &LevelManager::LevelCompletedAction);
    Listen(RaceHub::LevelFailed, [this] { ShowSoon(UIScreenType::FAIL); });
}

void LevelManager::StartLevel() {
    // With TestingManually the road that stands in the scene is kept, and the start is just
    // announced.
    if (!TestingManually) CreateTrack();
    RaceHub::LevelStarted();
}

namespace {
SceneObject& Put(const LevelObjectData& data, SceneObject* holder) {
    return Copy(data.Object->Root(), {.parent = holder,
                                      .position = data.Position,
                                      .rotation = RotationFrom(data.Rotation),
                                      .scale = data.Scale});
}
}  // namespace

void LevelManager::CreateTrack() {
    const LevelSettings* level = LevelDataSO::Instance().GetCurrentLevel();
    // Without a level nothing is laid, and RoadsCreated isn't set.
    if (!level) return;
    for (const auto& road : level->RoadObjectData) PutRoad(road);
    for (const auto& data : level->ObstacleObjectData) {
        auto* obstacle = Put(data, obstacleHolder).GetComponentInChildren<Roads::Obstacle>(true);
        if (!obstacle) continue;
        // Initialize() reads the motion and, for axes that stay still, the position, so both must
        // be set before it.
        obstacle->motion = data.Motion;
        obstacle->Initialize();
    }
    for (const auto& prop : level->PropObjectData) Put(prop, propsHolder);
    Roads::Road::Join(_roads);
    if (auto* ocean = Roads::Ocean::Instance()) ocean->SetHeight(level->OceanHeight);
    // Set last, when roads, obstacles and props all stand.
    RaceHub::RoadsCreated = true;
}

void LevelManager::PutRoad(const RoadObjectData& data) {
    SceneObject& stretch = Put(data, roadsHolder);
    auto* road = stretch.GetComponent<Roads::Road>();
    if (road) road->Decoration = data.Decoration;
    // Roads enter the list in the order of the level's data. Decorations, and pieces without a
    // Road, move to the other holder and stay out of Join().
    if (road && !data.Decoration) {
        _roads.push_back(road);
    } else {
        stretch.SetParent(decorationRoadHolder);
    }
    if (auto* creator = stretch.GetComponent<Traffic::TrafficCreator>()) {
        creator->traffic = data.Traffic;
        creator->CreateCars();
    }
}

void LevelManager::LevelCompletedAction() {
    LevelDataSO& levels = LevelDataSO::Instance();
    // The number moves on at once, a second before the WIN screen, so what follows that screen
    // finds the next level.
    levels.SetLevelID(levels.LevelID() + 1);
    LevelCompleted = true;
    ShowSoon(UIScreenType::WIN);
}

void LevelManager::ShowSoon(UIScreenType screen) {
    Tween::After(1).Of(this).OnComplete(this, [screen] { RaceHub::OnChangeScreen(screen); });
}

}  // namespace RaceMechanics::Scripts
