#pragma once
#include "core/parameters/GenericParameter.h"
#include "platform/objects/Component.h"

namespace RaceMechanics::Scripts {

namespace Car {
class CarController;
}

namespace PowerUp {

/// The player's nitrous oxide: it fills while he drifts. A double tap burns it, and until it is empty his car
/// is faster than it can be.
class PowerUpController : public Component {
public:
    float nosDuration = 3;  // seconds that a full one burns, and before it fills again
    float nosFillAmount = 0, nosMaxFillValue = 100;
    float driftAngleDivideAmount = 24;  // degrees that fill 60 in a second
    FIELDS(nosDuration, nosFillAmount, nosMaxFillValue, driftAngleDivideAmount)

    /// From elsewhere, for so many seconds.
    void Boost(float seconds);

private:
    void OnStarted() override;
    void OnDisabled() override { SetBoost(false); }
    void OnFrame() override;
    void Burn();
    void SetBoost(bool on);

    Inject<GenericParameter<bool>> topSpeedBoost{this, "TopSpeedBoost"};
    Inject<GenericParameter<bool>> accelerationBoost{this, "AccelerationBoost"};

    Ref<Car::CarController> _controller;
    float _nosTimer = 0;   // seconds until it fills
    float _boostLeft = 0;  // seconds
};

}  // namespace PowerUp
}  // namespace RaceMechanics::Scripts
