#pragma once
#include "platform/physics/Collider.h"

namespace RaceMechanics::Scripts::Car {

class CarController;

/// Feels what a race car runs into and drives through. It sits beside the car's solid collider.
class CarCollisionBase : public Component, public CollisionHandler, public TriggerHandler {
public:
    // What a hit body gets, in kilograms times metres a second: away from the car, and along the road.
    float forceMagnitude = 1500;
    float forwardForceMagnitude = 2500;
    FIELDS(forceMagnitude, forwardForceMagnitude)

    /// Pushes all aside and drives on.
    bool DontCrash = false;

    CarController& Car() const;
    /// To the height of the road ahead. `animate` is a ramp up; otherwise the car drops.
    void Jump(float height, bool animate) const;

private:
    void OnCreated() override;
    void OnCollision(Collider& other, std::span<const glm::vec3> points) override;
    void OnTriggerEnter(Collider& other) override;
    void CrashInto(const Collider& other) const;

    bool _isPlayer = false;
};

}  // namespace RaceMechanics::Scripts::Car
