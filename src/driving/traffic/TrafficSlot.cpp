/*
 * Gives a place on the road a position, a lane and, when wanted, a car. A slot comes from the
 * pool, is initialized, and is then registered by the caller, which sets its lane. Position and
 * speed are handled by the path follower on the same object, so Initialize must run before
 * anything that moves the slot. The car is a pooled object of its own that hangs below the slot
 * and follows it.
 */
#include "driving/traffic/TrafficSlot.h"

#include "assets/ProjectBuilder.h"
#include "core/interfaces/INpcSpawnerProvider.h"
#include "core/parameters/GenericParameter.h"
#include "driving/DriftUtils.h"
#include "driving/path/PathFollower.h"
#include "driving/traffic/ITrafficSettingsProvider.h"
#include "driving/traffic/NpcIdentifier.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"

namespace Mechanic::Traffic {

REGISTER(TrafficSlot)
REGISTER(NpcIdentifier)

TrafficSlot& TrafficSlot::TakeFromPool(SceneObject& parent) {
    SceneObject& object = ProjectBuilder::GetObjectFromPool("TrafficSlot");
    object.SetParent(&parent);
    return object.Need<TrafficSlot>();
}

void TrafficSlot::ReturnToPool() {
    // The car has its own pool and must leave first, or it would go away with the slot.
    RemoveNpcFromSlot();
    ProjectBuilder::ReleaseObjectToPool(Object());
}

// The path follower must be there before the distance is set. The slot must not be registered yet,
// or it could be measured from itself.
void TrafficSlot::Initialize(WayType way, bool first) {
    InitializePath();
    ConfigureDistance(trafficSettings->GetLeadSlotDistance(way), way, first);
}

void TrafficSlot::InitializePath() {
    _pathFollower = GetComponent<Path::PathFollower>();
    _pathFollower->Initialize();
}

// With a distance of 60 m and `from` at 1000, a slot goes to 1060 ahead or 940 behind; the first
// one goes to 1030 or 970.
void TrafficSlot::ConfigureDistance(double from, WayType way, bool first) {
    double distance = Drift::DriftUtils::CalculateDistanceFromSpeed(targetSpeed->Value());
    if (first) distance /= 2;
    SetTotalDistanceTravelled(way == WayType::Front ? from + distance : from - distance);
}

void TrafficSlot::SetTotalDistanceTravelled(double distance) {
    // `distance` runs over all laps, so the count starts again from 0 before it is set.
    _pathFollower->SetLoopId(0);
    _pathFollower->SetAbsolutePosition(distance);  // counts the laps
    _pathFollower->SplineManualUpdate();
}

double TrafficSlot::GetTotalDistanceTravelled() const { return _pathFollower->GetTotalDistanceTravelled(); }
double TrafficSlot::GetAbsolutePosition() const { return _pathFollower->GetAbsolutePosition(); }
int TrafficSlot::GetLoopId() const { return _pathFollower->GetLoopId(); }

void TrafficSlot::SetLaneType(LaneType lane) {
    _pathFollower->SetLanePosition(lane);
    _pathFollower->SplineManualUpdate();
}
LaneType TrafficSlot::GetLaneType() const { return _pathFollower->GetLaneType(); }

void TrafficSlot::PathUpdate() { _pathFollower->Tick(); }

void TrafficSlot::SetSpeed(float kmh) { _pathFollower->SetIdleSpeed(kmh); }
float TrafficSlot::GetSpeedKmh() const { return _pathFollower->GetSpeedKmh(); }
float TrafficSlot::GetSpeedMs() const { return _pathFollower->GetSpeedMetersPerSecond(); }

void TrafficSlot::SpawnNpcAtSlot(bool allowLongVehicle) {
    // A slot keeps the car it has, so callers may ask without checking.
    if (_slotCar) return;
    const bool longVehicle = allowLongVehicle && !trafficSettings->IsRivalRace();
    const std::string& key = longVehicle ? npcSpawner->GetRandomNpc() : npcSpawner->GetRandomSedanNpc();
    try {
        _slotCar = &ProjectBuilder::GetObjectFromPool(key);
    } catch (const std::exception& error) {
        // _slotCar is still null here, so the slot stays empty and can be tried again later.
        Log::Error("The traffic goes on without a car: {}", error.what());
        return;
    }
    _slotCar->SetParent(&Object(), false);
    _slotCar->transform.SetLocalPosition({0, 0, 0});
    _slotCar->transform.SetLocalRotation({0, 0, 1, 0});  // half a turn: the models look backward
    _npcIdentifier = _slotCar->GetComponentInChildren<NpcIdentifier>();
}

void TrafficSlot::RemoveNpcFromSlot() {
    if (!_slotCar) return;
    // Moved up beside the slot before its release, so that it no longer hangs below a slot that
    // may itself go to the pool next.
    _slotCar->SetParent(Object().Parent());
    ProjectBuilder::ReleaseObjectToPool(*_slotCar);
    _slotCar = nullptr;
    // Cleared along with the car, or the slot would go on reporting the length of a car that may
    // now drive elsewhere.
    _npcIdentifier = nullptr;
}

bool TrafficSlot::IsLongVehicle() const { return _npcIdentifier && _npcIdentifier->isLongVehicle; }
// An empty slot counts as 5 m long, so DummySlotConfig can work out its offsets without a car.
float TrafficSlot::GetNpcLength() const {
    constexpr float usual = 5;
    return _npcIdentifier ? _npcIdentifier->npcLength : usual;
}

}  // namespace Mechanic::Traffic
