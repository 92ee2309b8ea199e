/*
 * Loads a road by its environment, tells the path settings which spline is active and announces
 * the environment. BuildRoad reuses the standing road if the environment is the same, but
 * announces it anyway. An exception is logged and not passed on, so the caller's build continues.
 */
#include "startup/world/RoadBuilder.h"

#include "assets/ProjectBuilder.h"
#include "core/data/looks/EnvironmentSettingsSO.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "driving/environment/PathFollowSplineIndicator.h"
#include "driving/path/IPathSettingsProvider.h"
#include "platform/assets/Assets.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/motion/SplinePath.h"
#include "platform/tasks/Waits.h"

namespace Hub = Managers::EventManager;
using Utilities::QualityLevel;

REGISTER(RoadBuilder)

namespace {
constexpr const char* group = "Generic-Environment";
const std::string folder = "assets/Generic/Environment/";  // of the same assets
}  // namespace

Task<> RoadBuilder::BuildRoad(EnvironmentType environmentType) {
    const std::string key = environmentSettings->GetEnvironmentAssetReferenceKey(environmentType);
    try {
        if (_instantiatedRoad && _instantiatedRoadKey == key) {
            co_await NextFrame();
        } else {
            co_await LoadRoad(key);
        }
        Announce();
    } catch (const std::exception& error) {
        Log::Error("Unexpected error in BuildRoad: {}", error.what());
    }
}

Task<> RoadBuilder::LoadRoad(std::string environmentKey) {
    ClearRoad();
    std::string key = environmentKey;
    const bool isWeak = gameSettings->GetQualityLevel() < QualityLevel::MidHigh;
    // On quality below MidHigh a "_Low" variant is taken if it exists. For a key "Town", assetKey
    // then becomes "Town_Low" while _instantiatedRoadKey stays "Town", so the next request for
    // "Town" keeps this road.
    if (const std::string simple = key + "_Low"; isWeak && Assets::Exists(folder + simple)) key = simple;
    SceneObject* road = co_await ProjectBuilder::GetGameAssetAsync(group, key);
    ClearRoad();  // of a build that ran at the same time
    // Changed only after ClearRoad, which destroys the old road by its old key.
    assetKey = std::move(key);
    _instantiatedRoad = road;
    _instantiatedRoadKey = std::move(environmentKey);
    road->SetParent(&Object());
    co_await Frames(5);  // the land settles before anything drives on it
}

void RoadBuilder::Announce() {
    const auto* marker = _instantiatedRoad->GetComponentInChildren<PathFollowSplineIndicator>(true);
    // Without a marker the spline is set to null, so the path of the former road doesn't remain.
    pathSettings->SetActiveSpline(marker ? marker->GetComponent<SplinePath>() : nullptr);
    Hub::EnvironmentInitialized();
}

void RoadBuilder::ClearRoad() {
    if (SceneObject* road = std::exchange(_instantiatedRoad, nullptr))
        ProjectBuilder::DestroyGameAsset(road, group, assetKey);
}
