#pragma once
#include <vector>

#include "core/util/Singleton.h"
#include "platform/assets/Template.h"
#include "races/workshop/data/LevelDataSO.h"

class Random;

namespace RaceMechanics::Scripts::Traffic {

class TrafficCar;

/// Cars of which copies become traffic.
class TrafficCarPool : public Extensions::Singleton<TrafficCarPool> {
public:
    std::vector<AssetRef<Template>> trafficCars;
    FIELDS(trafficCars)

    /// In any order; each comes again only once all have come. None of an empty pool.
    std::vector<const Template*> GetTrafficCars(int amount);

private:
    Inject<Random> random{this};
};

/// Cars for those who race against the player.
class OpponentCarPool : public Extensions::Singleton<OpponentCarPool> {
public:
    std::vector<AssetRef<Template>> opponentCars;
    FIELDS(opponentCars)

    /// Each only once. None when all are taken.
    AssetRef<Template> GetOpponentCar();

private:
    Inject<Random> random{this};
};

/// The traffic of one stretch of road. It stands until the player is near. One lane, another each time,
/// stays empty.
class TrafficCreator : public Component {
public:
    Scriptables::RoadTraffic traffic;
    Ref<SceneObject> carHolder;
    FIELDS(traffic, carHolder)

    void CreateCars();
    void RefreshCars();  // spare

private:
    void OnEnabled() override;
    void OnFrame() override;
    void GetPlayer();

    Inject<Random> random{this};
    std::vector<Ref<TrafficCar>> _createdCars;
    Ref<SceneObject> _player;
    bool _initialized = false;  // the cars drive
};

}  // namespace RaceMechanics::Scripts::Traffic
