/*
 * Pushes a race car sideways for half a second when another racer's solid collider is inside its
 * trigger. OnTriggerStay picks the side and starts the tween, and SetX carries it out.
 * HittingRacer on the car is set when the push starts and cleared when it completes.
 */
#include <algorithm>

#include "platform/data/Registry.h"
#include "platform/motion/Tween.h"
#include "platform/physics/Collider.h"
#include "races/rival/car/CarController.h"

namespace RaceMechanics::Scripts::Car {

/// Two racers that touch push each other aside.
class RaceCollision final : public Component, public TriggerHandler {
    void OnCreated() override { _car = Object().GetComponentInParent<CarController>(true); }

    void OnTriggerStay(Collider& other) override {
        constexpr float metres = 2;
        const auto* racer = other.isTrigger ? nullptr : other.Object().GetComponentInParent<CarController>();
        // A running push is not restarted; if the two still touch afterwards, the next one starts
        // from where the car is then.
        if (!racer || racer == _car || _push.IsRunning()) return;
        _car->HittingRacer = true;
        const float x = _car->Place().Position().x;
        const float aside = x - racer->Place().Position().x;
        // One behind the other in the same lane: each gives way to his own side.
        const float away = aside > 0 || (aside == 0 && _car->IsPlayer) ? metres : -metres;
        // The car's own limits cut the push short: from x = 3 with maxX = 4 it ends at 4, not 5.
        _push =
            Tween::Value(this, &RaceCollision::SetX, x, std::clamp(x + away, _car->minX, _car->maxX), 0.5f)
                .OnComplete(this, [this] { _car->HittingRacer = false; });
    }
    // Takes y and z as they are now, so driving and jumping go on during the push.
    void SetX(float x) {
        const glm::vec3 at = _car->Place().Position();
        _car->Place().SetPosition({x, at.y, at.z});
    }

    Ref<CarController> _car;
    Tween _push;
};
REGISTER(RaceCollision)

}  // namespace RaceMechanics::Scripts::Car
