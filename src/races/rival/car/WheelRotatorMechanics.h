#pragma once
#include "platform/motion/Tween.h"
#include "platform/objects/Component.h"

namespace RaceMechanics::Scripts::Car {

/// Spins a wheel of a race car, from the start until a crash locks it.
class WheelRotatorMechanics : public Component {
public:
    bool frontWheel = false;   // it looks along the road, however the car drifts
    float rotateSpeed = 1500;  // degrees a second
    float zRot = 0;            // degrees; other than 0, the wheel is mounted the other way round
    FIELDS(frontWheel, rotateSpeed, zRot)

    void SetLockState(bool state) { _locked = state; }
    bool IsFrontWheel() const { return frontWheel; }
    /// One turn.
    void RotateAnimation();

private:
    void OnEnabled() override;
    void OnFrame() override;

    float _xRot = 0;
    bool _locked = false;
    bool _raceStarted = false;
};

}  // namespace RaceMechanics::Scripts::Car
