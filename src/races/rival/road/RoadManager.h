#pragma once
#include <string>
#include <vector>

#include "core/parameters/GenericParameter.h"
#include "core/util/Singleton.h"
#include "platform/tasks/Task.h"
#include "races/rival/road/Road.h"

inline namespace Enums {
enum class RaceMode;
}

namespace RaceMechanics::Scripts::Roads {

/// Lays the road of a race, piece by piece, from the start to the finish.
class RoadManager : public Extensions::Singleton<RoadManager> {
public:
    std::string roadCatalog = "Generic-RM_Roads";
    std::string startAreaKey = "StartArea", trafficRoadKey = "TrafficRoad", finishAreaKey = "FinishArea";
    int trafficRoadCount = 8;
    float segmentLength = 210, startZ = -210;  // metres
    FIELDS(roadCatalog, startAreaKey, trafficRoadKey, finishAreaKey, trafficRoadCount, segmentLength, startZ)

    void CreateRoads();

private:
    void OnEnabled() override;
    void OnDisabled() override { _cts.Cancel(); }
    void OnUpdateRoadsOrder();

    /// Logs what stops it; the race begins all the same.
    Task<> BuildRoads(CancelToken token);
    Task<> BuildRoadsAsync(CancelToken token);
    Task<SceneObject*> Lay(std::string key, int place, CancelToken token);
    void Sort();

    Inject<GenericParameter<::RaceMode>> raceMode{this, "RaceMode"};
    std::vector<Ref<Road>> _roads;  // from the start on
    CancelSource _cts;              // of the latest build
};

}  // namespace RaceMechanics::Scripts::Roads
