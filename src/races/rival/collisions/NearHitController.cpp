#include <algorithm>
#include <cmath>
#include <vector>

#include "core/hub/RaceEventManager.h"
#include "platform/data/Registry.h"
#include "platform/physics/Collider.h"
#include "races/rival/traffic/TrafficCar.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace RaceMechanics::Scripts::Car {

/// Notices when the player has just missed a car of the traffic. While he passes whom he swerved around, he
/// can still hit him.
class NearHitController final : public Component, public TriggerHandler {
    void OnTriggerExit(Collider& other) override {
        const Ref<Traffic::TrafficCar> car = other.GetComponent<Traffic::TrafficCar>();
        if (!car || car->IsCrashed() || RaceHub::IsPlayerCrashed) return;
        if (std::ranges::find(_dodged, car) == _dodged.end()) _dodged.push_back(car);
    }

    void OnFrame() override {
        constexpr float near = 15;    // metres; farther away, one of the two was put elsewhere after a crash
        constexpr float passed = -7;  // by then the zone has let go of it, too, or it would count twice
        if (RaceHub::IsPlayerCrashed) _dodged.clear();
        std::erase_if(_dodged, [this](const Ref<Traffic::TrafficCar>& car) {
            const float ahead = car ? car->Place().Position().z - Place().Position().z : near;
            if (ahead > passed && ahead < near) return false;
            if (std::abs(ahead) < near) RaceHub::PlayerNearHitted();
            return true;
        });
    }

    std::vector<Ref<Traffic::TrafficCar>> _dodged;
};
REGISTER(NearHitController)

}  // namespace RaceMechanics::Scripts::Car
