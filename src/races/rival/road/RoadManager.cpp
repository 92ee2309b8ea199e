/*
 * Lays the road in the background when the hub asks for it, and later moves its rearmost piece to
 * the far end. CreateRoads starts BuildRoads, which catches what BuildRoadsAsync throws, while Lay
 * loads the pieces one after the other into _roads. That list is kept sorted by z, because both
 * Road::Join and OnUpdateRoadsOrder rely on its order.
 */
#include "races/rival/road/RoadManager.h"

#include <algorithm>

#include "assets/ProjectBuilder.h"
#include "core/hub/RaceEventManager.h"
#include "core/vocabulary/Races.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "races/rival/flow/Lanes.h"
#include "races/workshop/road/Obstacle.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace RaceMechanics::Scripts::Roads {

REGISTER(RoadManager)

void RoadManager::OnEnabled() {
    Listen(RaceHub::CreateRoads, &RoadManager::CreateRoads);
    Listen(RaceHub::UpdateRoadsOrder, &RoadManager::OnUpdateRoadsOrder);
}

void RoadManager::CreateRoads() {
    RaceHub::RoadsCreated = false;
    _cts.Renew();
    BuildRoads(_cts.Token()).Forget();
}

Task<> RoadManager::BuildRoads(CancelToken token) {
    try {
        co_await BuildRoadsAsync(token);
    } catch (const std::exception& error) {
        Log::Error("The road of the race is incomplete: {}", error.what());
    }
    // Reached after a caught error too, so a failed build still raises the flag.
    RaceHub::RoadsCreated = true;
}

Task<> RoadManager::BuildRoadsAsync(CancelToken token) {
    _roads.clear();
    co_await Lay(startAreaKey, 0, token);
    // The start has place 0, so a count of 8 fills places 1 to 8 and leaves 9 to the finish.
    for (int i = 0; i < trafficRoadCount; i++) co_await Lay(trafficRoadKey, i + 1, token);
    const SceneObject* finish = co_await Lay(finishAreaKey, trafficRoadCount + 1, token);
    if (auto* lane = finish ? finish->GetComponentInChildren<Finishlane>(true) : nullptr;
        lane && raceMode->Value() == RaceMode::TimeAgainst)
        lane->Object().SetActive(false);
    // Join takes neighbours from the order of the list, so sorting comes first.
    Sort();
    Road::Join(_roads);
    for (auto* obstacle : Object().GetComponentsInChildren<Obstacle>(true)) obstacle->Initialize();
}

Task<SceneObject*> RoadManager::Lay(std::string key, int place, CancelToken token) {
    token.ThrowIfCancelled();
    if (key.find_first_not_of(" \t") == key.npos) co_return nullptr;
    SceneObject* piece = nullptr;
    try {
        piece = co_await ProjectBuilder::GetGameAssetAsync(roadCatalog, key, token);
    } catch (const std::exception& error) {
        Log::Error("The road has a gap: {}", error.what());
    }
    if (!piece) co_return nullptr;
    piece->SetParent(&Object(), false);
    // The place alone decides where a piece lies, so one that fails leaves a gap and the next
    // doesn't move up. With the defaults, place 0 is at -210, place 1 at 0 and place 9 at 1680.
    piece->transform.SetLocalPosition({0, 0, startZ + segmentLength * static_cast<float>(place)});
    if (auto* road = piece->GetComponent<Road>()) _roads.push_back(road);
    co_return piece;
}

void RoadManager::Sort() {
    std::erase(_roads, nullptr);
    std::ranges::stable_sort(_roads, {},
                             [](const Ref<Road>& road) { return road->Place().LocalPosition().z; });
}

void RoadManager::OnUpdateRoadsOrder() {
    constexpr float length = 210;  // metres
    if (_roads.empty()) return;
    const float last = _roads.back()->Place().LocalPosition().z;
    // With the last piece at 1680, the first goes to 1890. Sorting then makes it the last, so the
    // next call moves the piece that followed it.
    _roads.front()->Place().SetLocalPosition({0, 0, last + length});
    Sort();
}

}  // namespace RaceMechanics::Scripts::Roads
