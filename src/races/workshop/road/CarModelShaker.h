#pragma once
#include "platform/motion/Ease.h"
#include "platform/objects/Component.h"

namespace RaceMechanics::Scripts::Car {

/// Shakes the body of a car, and lets it sink into its springs, when a part lands on it.
class CarModelShaker : public Component {
public:
    float duration = 0.3f;
    float strength = 3;  // degrees
    int vibration = 10;  // swings
    float randomness = 90;
    ::Ease ease = ::Ease::OutQuad;
    FIELDS(duration, strength, vibration, randomness, ease)

    void Shake();

private:
    void OnCreated() override { _height = Place().LocalPosition().y; }
    float _height = 0;
};

}  // namespace RaceMechanics::Scripts::Car
