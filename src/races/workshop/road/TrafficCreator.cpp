/*
 * Deals out car templates from two pools and fills a stretch of road with copies of them.
 * CreateCars places the copies, which wait until OnFrame finds the player near enough and sets
 * them all moving, once. Both share _createdCars, so the cars must exist before the player comes
 * into range: later ones would not be started unless RefreshCars made them.
 */
#include "races/workshop/road/TrafficCreator.h"

#include "core/hub/RaceEventManager.h"
#include "platform/data/Registry.h"
#include "platform/random/Random.h"
#include "races/rival/car/CarInputs.h"
#include "races/rival/traffic/TrafficCar.h"
#include "races/rival/traffic/TrafficManager.h"
#include "races/workshop/road/LevelManager.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace RaceMechanics::Scripts::Traffic {

REGISTER(TrafficCarPool)
REGISTER(OpponentCarPool)
REGISTER(TrafficCreator)

std::vector<const Template*> TrafficCarPool::GetTrafficCars(int amount) {
    std::vector<const Template*> cars;
    if (trafficCars.empty()) return cars;
    random->Shuffle(trafficCars);
    // The index wraps around: 7 cars from 3 templates take the first one three times and the
    // others twice.
    for (int i = 0; i < amount; i++) cars.push_back(trafficCars[i % trafficCars.size()].Get());
    return cars;
}

AssetRef<Template> OpponentCarPool::GetOpponentCar() {
    if (opponentCars.empty()) return {};
    // Shuffling and then taking the last one draws at random, and removing it keeps a second
    // caller from getting the same car.
    random->Shuffle(opponentCars);
    AssetRef<Template> car = opponentCars.back();
    opponentCars.pop_back();
    return car;
}

void TrafficCreator::OnEnabled() { Listen(RaceHub::PlayerCarCreated, &TrafficCreator::GetPlayer); }

void TrafficCreator::GetPlayer() {
    const auto* player = World::Find<Car::Input::PlayerCarInput>();
    // While this is null, OnFrame starts no car.
    _player = player ? &player->Object() : nullptr;
    if (auto* level = LevelManager::Instance(); level && level->TestingManually) CreateCars();
}

void TrafficCreator::CreateCars() {
    auto* pool = TrafficCarPool::Instance();
    _createdCars.clear();
    if (!traffic.HasTraffic || traffic.RoadLanes.empty() || !pool) return;
    int amount = 0;
    for (const auto& lane : traffic.RoadLanes) amount += lane.CarAmount;
    const std::vector<const Template*> cars = pool->GetTrafficCars(amount);
    // Lanes are compared by address below, so two with equal values still count as two. A road
    // with a single lane gets no cars.
    const auto* emptyLane = &random->Pick(traffic.RoadLanes);
    for (const auto& lane : traffic.RoadLanes) {
        float z = traffic.CarMinZPosition;
        for (int i = 0; i < lane.CarAmount && &lane != emptyLane && !cars.empty(); i++) {
            // The gap is added before placing, so even the first car keeps its distance from the
            // minimum. From 0 with gaps of 10 to 20 and a maximum of 50, a lane holds two to four
            // cars if its CarAmount allows.
            z += random->Range(traffic.MinSpacing, traffic.MaxSpacing);
            if (z >= traffic.CarMaxZPosition) break;
            SceneObject& car = Copy(cars[_createdCars.size()]->Root(), carHolder);
            // The number of cars made so far also picks the template above. It stays below amount,
            // since no lane makes more than its CarAmount.
            car.transform.JumpTo(Place().Position() + glm::vec3(lane.XPosition, 0, z));
            car.transform.SetRotation(alongTheRoad);
            auto& driver = car.Need<TrafficCar>();
            driver.Initialize();
            _createdCars.emplace_back(&driver);
        }
    }
}

void TrafficCreator::RefreshCars() {
    for (const auto& car : _createdCars)
        if (car) World::Destroy(&car->Object());
    _initialized = false;
    CreateCars();
}

void TrafficCreator::OnFrame() {
    if (_initialized || !traffic.HasTraffic || !_player) return;
    // Measured along z only and with its sign, so a stretch the player has already passed counts
    // as near too.
    if (Place().Position().z - _player->transform.Position().z >= traffic.CarCreateDistance) return;
    for (const auto& car : _createdCars)
        if (car) car->MoveCar();
    _initialized = true;
}

}  // namespace RaceMechanics::Scripts::Traffic
