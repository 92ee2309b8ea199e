#include <cmath>

#include "core/hub/RaceEventManager.h"
#include "platform/data/Registry.h"
#include "platform/physics/Collider.h"
#include "races/rival/traffic/TrafficCar.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace RaceMechanics::Scripts::Car {

/// Notices when the player has just missed a car of the traffic.
class NearHitController final : public Component, public TriggerHandler {
    void OnTriggerExit(Collider& other) override {
        constexpr float near = 15;  // metres; farther away, one of the two was put elsewhere after a crash
        const auto* car = other.GetComponent<Traffic::TrafficCar>();
        if (!car || car->IsCrashed() || RaceHub::IsPlayerCrashed) return;
        if (std::abs(other.Place().Position().z - Place().Position().z) < near) RaceHub::PlayerNearHitted();
    }
};
REGISTER(NearHitController)

}  // namespace RaceMechanics::Scripts::Car
