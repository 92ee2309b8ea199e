/*
 * Declares a component that works through references and injected services, in one chain from
 * OnStarted through PlaceCar to Begin. Most references are handed on: the road to the path
 * settings, the holder and the three followers to the car's context.
 */
#pragma once
#include "core/parameters/GenericParameter.h"
#include "driving/Forward.h"
#include "driving/path/PathFollower.h"
#include "platform/tasks/Task.h"
#include "platform/ui/CanvasGroup.h"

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
    Ref<CanvasGroup> curtain;  // until the traffic is there
    // Lists the seven references above; the injected members stay out of it.
    FIELDS(road, player, target, speedTarget, carHolder, traffic, curtain)

private:
    void OnStarted() override;
    void PlaceCar();
    // Takes a token because it goes on after OnStarted, and checks it once the traffic is there.
    Task<> Begin(CancelToken token);

    Inject<Interfaces::ILevelDatabaseProvider> cars{this};
    Inject<Scriptables::LevelSettingsSO> levels{this};
    Inject<Interfaces::ILevelSettingsProvider> level{this};
    Inject<GenericParameter<int>> levelId{this, "CurrentLevelID"};
    Inject<Interfaces::IPathSettingsProvider> paths{this};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<Interfaces::ITrafficSettingsProvider> trafficSettings{this};
    Inject<Mechanic::Car::ICarContext> car{this, "Player"};
    Inject<GenericParameter<LaneType>> lane{this, "PlayerCurrentLane"};
};
