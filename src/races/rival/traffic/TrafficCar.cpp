#include "races/rival/traffic/TrafficCar.h"

#include <algorithm>
#include <cmath>

#include "core/hub/RaceEventManager.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "platform/data/Registry.h"
#include "platform/motion/Tween.h"
#include "platform/physics/Rigidbody.h"
#include "platform/time/Clock.h"
#include "races/rival/car/CarController.h"
#include "races/rival/traffic/TrafficManager.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace RaceMechanics::Scripts::Traffic {

REGISTER(TrafficCar)

/// Traffic that drives into it stops.
class TrafficCarKiller final : public Component {};
REGISTER(TrafficCarKiller)

void TrafficCar::Initialize() {
    _rb = GetComponent<Rigidbody>();
    if (!_rb) return;
    _rb->isKinematic = _rb->useGravity = true;
    _forwardSpeed = Car::CarController::KmhToMs(levelSettings->GetIdleSpeed());
}

void TrafficCar::MoveCar() {
    if (!_rb) return;
    _move = true;
    _laneX = Place().Position().x;
    _rb->isKinematic = false;
}

void TrafficCar::StopCar() {
    if (_rb) _rb->velocity = {0, 0, 0};
    _move = false;
}

void TrafficCar::Activate() {
    Object().SetActive(true);
    _isDead = false;
}

void TrafficCar::OnPhysicsStep() {
    _behind += 0.02f;
    if (!_rb || _isDead) return;
    if (!_move || RaceHub::IsPlayerCrashed) {
        _rb->velocity = {0, 0, 0};
        return;
    }
    constexpr float rollOut = 0.1f;  // metres a second, each 0.02 seconds
    if (RaceHub::StopCarMovement) _forwardSpeed = std::max(_forwardSpeed - rollOut, 0.0f);
    // The ground rubs it out of its lane.
    _rb->velocity = {(_laneX - Place().Position().x) * 5, 0, Speed()};
    if (Place().Rotation() != alongTheRoad) Place().SetRotation(alongTheRoad);
}

/// Behind the finish line nobody steers or crashes any more: who has a racer at his back keeps ahead of him.
float TrafficCar::Speed() const {
    constexpr float width = 1.8f;  // metres, of a car
    constexpr float closest = 10;  // metres from place to place, half of them free
    float speed = _forwardSpeed;
    if (!RaceHub::RaceFinishedBool) return speed;
    for (const Car::CarController* racer : RaceHub::GetRacerCars()) {
        const glm::vec3 ahead = Place().Position() - racer->Place().Position();
        if (ahead.z < 0 || std::abs(ahead.x) > width) continue;
        // Only as fast as he must: in a second the racer comes nearer by what is left between them.
        const float left = std::max(ahead.z - closest, 0.0f);
        speed = std::max(speed, Car::CarController::KmhToMs(racer->GetForwardSpeed()) - left);
    }
    return speed;
}

/// Its body moves 50 times a second, which would show: its model follows evenly, up to one step behind.
void TrafficCar::OnFrame() {
    _behind = std::clamp(_behind - Clock::Delta(), 0.0f, 0.02f);
    if (_rb && model) model->transform.SetPosition(Place().Position() - _rb->velocity * _behind);
}

void TrafficCar::Crash() {
    if (_isDead) return;
    StopCar();
    _isDead = true;
    Tween::After(1.5f).Of(this).OnComplete(this, &TrafficCar::Respawn);
}

void TrafficCar::Respawn() {
    _isDead = false;
    if (auto* traffic = TrafficManager::Instance()) traffic->RecycleCar(*this);
    MoveCar();
}

void TrafficCar::OnTriggerEnter(Collider& other) {
    if (other.GetComponent<TrafficCarKiller>()) StopCar();
}

}  // namespace RaceMechanics::Scripts::Traffic
