/*
 * Takes the traffic cars of a race from their pools, spaces them into a convoy and keeps that
 * convoy ahead of the player. CreateTraffic collects the cars over several frames, makes the
 * rearmost the reference, spaces the others from it and then lets them all drive. OnFrame hands
 * the cars that drop behind to RecycleCar. Both halves share _cars and _referenceCar, and OnFrame
 * does nothing until the reference is set.
 */
#include "races/rival/traffic/TrafficManager.h"

#include <algorithm>
#include <cmath>

#include "assets/ProjectBuilder.h"
#include "core/hub/RaceEventManager.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/vocabulary/Races.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/math/Normalize.h"
#include "platform/physics/Rigidbody.h"
#include "platform/random/Random.h"
#include "platform/tasks/Waits.h"
#include "races/rival/camera/CameraController.h"
#include "races/rival/traffic/TrafficCar.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace RaceMechanics::Scripts::Traffic {

REGISTER(TrafficManager)

namespace {
float Z(const Ref<TrafficCar>& car) { return car->Place().Position().z; }
}  // namespace

void TrafficManager::OnEnabled() { Listen(RaceHub::CreateTrafficCars, &TrafficManager::Initialize); }

void TrafficManager::Initialize() {
    // Gives up a creation still under way, so that two of them don't fill _cars together.
    _tokenSource.Renew();
    _cars.clear();
    _referenceCar = nullptr;
    for (const auto& parent : {moneyRaceTraffic, moneyRaceTrafficOnboarding, rivalRaceTraffic})
        if (parent) parent->SetActive(false);
    CreateTraffic(_tokenSource.Token()).Forget();
}

// Where it comes from.

Task<> TrafficManager::CreateTraffic(CancelToken token) {
    // The flag goes up again even if the set was empty and no car came.
    RaceHub::TrafficCarsCreated = false;
    co_await TakeCars(token);
    RaceHub::TrafficCarsCreated = true;
    if (_cars.empty()) co_return;
    // Needs at least one car, hence the return above. As the rearmost is chosen, no spacing comes
    // out negative.
    _referenceCar = *std::ranges::min_element(_cars, {}, Z);
    SetSpacings();
    for (const auto& car : _cars) car->MoveCar();
}

Task<> TrafficManager::TakeCars(CancelToken token) {
    const Set set = SelectDictAndParent();
    if (!set.parent || set.cars->empty()) co_return;
    const Ref<SceneObject> parent = set.parent;
    parent->SetActive(true);
    // Drawn once for the whole set, so the gaps between the cars stay as they were laid out.
    const glm::vec3 ahead(0, 0, random->Range(0.0f, startRange));
    for (const TrafficPlace& place : *set.cars) {
        token.ThrowIfCancelled();
        if (place.poolKey.find_first_not_of(" \t") == std::string::npos) continue;
        try {
            const Ref<SceneObject> object = &ProjectBuilder::GetObjectFromPool(place.poolKey, false);
            object->SetParent(parent);
            object->transform.SetRotation(alongTheRoad);
            object->transform.JumpTo(place.position + ahead);
            co_await NextFrame(token);
            object->SetActive(true);
            if (auto* car = object->GetComponent<TrafficCar>()) _cars.push_back(car);
        } catch (const std::exception& error) {  // the others come all the same
            Log::Error("The race lacks a car: {}", error.what());
        }
    }
}

TrafficManager::Set TrafficManager::SelectDictAndParent() const {
    switch (raceMode->Value()) {
        case RaceMode::Rivalry:
            return {&rivalRaceTrafficCarKeys, rivalRaceTraffic};
        case RaceMode::TimeAgainst:
            if (currentLevelID->Value() == 1)
                return {&moneyRaceTrafficOnboardingCarKeys, moneyRaceTrafficOnboarding};
            return {&moneyRaceTrafficCarKeys, moneyRaceTraffic};
        default:
            return {};
    }
}

// How it keeps together.

/// The faster the player can be, the wider apart they are.
void TrafficManager::SetSpacings() {
    // It is 1 at a target speed of 75 and 2 at the top speed limit. At 1.5, a car placed 40 m
    // ahead of the reference gets a spacing of 60 m.
    const float factor = Normalize(targetSpeed->Value(), 75, gameSettings->GetTopSpeedLimit(), 1, 2);
    const float first = Z(_referenceCar);
    for (const auto& car : _cars) {
        car->InitialSpacing = factor * (Z(car) - first);
        car->LaneIndex = NearestLane(car->Place().Position().x);
        car->Initialize();
        // RecycleCar reads the spacing and the lane, so both are set before. The reference stays
        // put, since the others are measured from it.
        if (car != _referenceCar) RecycleCar(*car);
    }
}

int TrafficManager::NearestLane(float x) const {
    const auto lane =
        std::ranges::min_element(laneXPositions, {}, [x](float lane) { return std::abs(lane - x); });
    return static_cast<int>(lane - laneXPositions.begin());
}

void TrafficManager::OnFrame() {
    if (_cars.empty() || !_referenceCar || !playerCar) return;
    float last = playerCar->transform.Position().z - recycleOffset;
    // The winner leaves the camera behind: what it sees stays, and nothing comes from behind it but racers.
    if (const auto* camera = Camera::CameraController::Instance(); camera && RaceHub::RaceFinishedBool)
        last = camera->Place().Position().z;
    for (const auto& car : _cars)
        if (car && Z(car) < last) RecycleCar(*car);
}

void TrafficManager::RecycleCar(TrafficCar& car) {
    if (!_referenceCar) return;
    constexpr float ahead = 30;  // metres
    const bool isReference = _referenceCar == &car;
    // The reference leaps 30 m past the foremost car, and the others then line up on it again.
    // With cars at 0, 60 and 100 the reference goes to 130; when the second falls behind, it goes
    // to 130 + 60 = 190, plus what the reference has driven since.
    float z = Z(_referenceCar) + car.InitialSpacing;
    if (isReference) {
        for (const auto& other : _cars)
            if (other) z = std::max(z, Z(other));
        z += ahead;
    }
    if (auto* body = car.GetComponent<Rigidbody>(); body && (isReference || !body->isKinematic))
        body->velocity = body->angularVelocity = {0, 0, 0};
    const float x = laneXPositions.empty() ? car.Place().Position().x : laneXPositions.at(car.LaneIndex);
    car.Place().JumpTo({x, car.GetYPos(), z});
}

}  // namespace RaceMechanics::Scripts::Traffic
