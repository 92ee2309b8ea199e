#pragma once
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Driving.h"
#include "core/vocabulary/Races.h"
#include "driving/Forward.h"
#include "driving/path/PathFollower.h"
#include "driving/traffic/TrafficController.h"
#include "platform/tasks/Task.h"

namespace Interfaces {
class IPlayerCarBuilder;
}

/// Puts the cars on the main road: the player's, the traffic, and the rival of a race.
class TrafficBuilder : public Component {
public:
    using PathFollower = Mechanic::Path::PathFollower;

    Ref<Mechanic::Traffic::TrafficController> trafficController;
    Ref<SceneObject> playerCarParent;
    Ref<PathFollower> playerPathFollower;
    Ref<PathFollower> targetPathFollower;
    Ref<PathFollower> speedTargetPathFollower;
    Ref<PathFollower> finishLinePathFollower;
    Ref<SceneObject> rivalObject;
    Ref<PathFollower> rivalPathFollower;
    Ref<PathFollower> rivalSpeedTargetPathFollower;
    Ref<PathFollower> rivalDriftTargetPathFollower;
    Ref<SceneObject> rivalCarHolder;
    FIELDS(trafficController, playerCarParent, playerPathFollower, targetPathFollower,
           speedTargetPathFollower, finishLinePathFollower, rivalObject, rivalPathFollower,
           rivalSpeedTargetPathFollower, rivalDriftTargetPathFollower, rivalCarHolder)

    /// The player's car, new. What goes wrong is logged, and the game goes on.
    Task<> BuildCar();
    /// Sets the car that is there on the present road, for a new run.
    void FetchPlayerCar();
    Task<> CreateTraffic();
    Task<> ClearTrafficCars();
    Task<> ClearAllCars();  // spare

    /// The rival of a race on this road, just ahead of the player.
    Task<> CreateRivalCar();
    /// The rival for the race scene, which finds a place for it.
    Task<> CreateRivalCarForMechanics();
    void ShowFinishLine();
    /// Also takes the rival away.
    void CloseFinishLine();

private:
    void OnEnabled() override;
    void OnRacePreStarted() { playerPathFollower->Object().SetActive(false); }
    void OnRaceFinished() { playerPathFollower->Object().SetActive(true); }

    void Seat(SceneObject& car, SceneObject& holder) const;
    void BeginOnRoad();

    Inject<Interfaces::IPathSettingsProvider> pathSettings{this};
    Inject<Interfaces::ITrafficSettingsProvider> trafficSettings{this};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<Mechanic::Car::ICarContext> carContext{this, "Player"};
    Inject<Mechanic::Car::ICarContext> rivalCarContext{this, "Rival"};
    Inject<Interfaces::IPlayerCarBuilder> playerCarBuilder{this};
    Inject<GenericParameter<LaneType>> playerCurrentLane{this, "PlayerCurrentLane"};
    Inject<GenericParameter<RaceMode>> raceMode{this, "RaceMode"};
    CancelSource _carToken;  // of the latest car that is built
};
