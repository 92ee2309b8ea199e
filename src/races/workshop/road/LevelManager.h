#pragma once
#include <vector>

#include "core/util/Singleton.h"
#include "platform/assets/Template.h"
#include "races/workshop/data/LevelDataSO.h"

namespace RaceMechanics::Scripts {

enum class UIScreenType;
namespace Roads {
class Road;
}

/// Lays a level that somebody designed, before its race begins, and goes on to the next one when it is won.
class LevelManager : public Extensions::Singleton<LevelManager> {
public:
    Ref<SceneObject> roadsHolder, decorationRoadHolder, propsHolder, obstacleHolder;
    bool TestingManually = false;  // the road stands in the scene
    FIELDS(roadsHolder, decorationRoadHolder, propsHolder, obstacleHolder, TestingManually)

    bool LevelCompleted = false;

    void CreateTrack();

private:
    void OnEnabled() override;
    void StartLevel();
    void LevelCompletedAction();
    void ShowSoon(UIScreenType screen);
    void PutRoad(const Scriptables::RoadObjectData& data);

    std::vector<Ref<Roads::Road>> _roads;
};

}  // namespace RaceMechanics::Scripts
