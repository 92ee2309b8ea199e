#pragma once
#include "core/parameters/GenericParameter.h"
#include "driving/Forward.h"
#include "driving/path/PathFollower.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/Label.h"

namespace Interfaces {
class ILevelDatabaseProvider;
}
namespace Mechanic::Traffic {
class TrafficController;
}
namespace Scriptables {
class LevelSettingsSO;
}

/// Puts the player's car on the road and lets the game begin, until there is a world builder for it.
class FirstRoad : public Component {
public:
    Ref<SplinePath> road;
    Ref<Mechanic::Path::PathFollower> player;
    Ref<Mechanic::Path::PathFollower> target;
    Ref<Mechanic::Path::PathFollower> speedTarget;
    Ref<SceneObject> carHolder;
    Ref<Mechanic::Traffic::TrafficController> traffic;
    Ref<Label> speedLabel;
    Ref<CanvasGroup> curtain;  // until the traffic is there
    FIELDS(road, player, target, speedTarget, carHolder, traffic, speedLabel, curtain)

    FirstRoad();

private:
    void OnStarted() override;
    void PlaceCar();
    Task<> Begin(CancelToken token);
    void ShowSpeed(float kmh);

    Inject<Interfaces::ILevelDatabaseProvider> cars;
    Inject<Scriptables::LevelSettingsSO> levels;
    Inject<Interfaces::ILevelSettingsProvider> level;
    Inject<GenericParameter<int>> levelId;
    Inject<Interfaces::IPathSettingsProvider> paths;
    Inject<Interfaces::IGameSettingsProvider> gameSettings;
    Inject<Interfaces::ITrafficSettingsProvider> trafficSettings;
    Inject<Mechanic::Car::ICarContext> car;
    Inject<GenericParameter<LaneType>> lane;
    Inject<GenericParameter<float>> speed;
    int shownSpeed = -1;
};
