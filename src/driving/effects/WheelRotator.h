#pragma once
#include "driving/effects/CarEffect.h"

/// Rolls a wheel with the speed of its car, and steers it against the drift when it is a front wheel.
class WheelRotator : public CarEffect {
public:
    bool isFrontWheel = false;
    bool isFxWheel = false;  // never rolls
    float rotationSpeedMultiplier = 1;
    float wheelSize = 0.36f;  // its diameter in metres
    FIELDS(isFrontWheel, isFxWheel, rotationSpeedMultiplier, wheelSize)

private:
    void OnEnabled() override;
    void OnLateFrame() override;
    void Follow() override;
    void OnDriftAngle(float angle);
    void Pause();
    void Resume() { _paused = false; }
    void Reset();
    void Blur(float speed);  // km/h

    float _blur = -1;                       // how far its gaps are filled, 0 to 1
    float _rollAngle = 0, _steerAngle = 0;  // degrees
    bool _paused = false;
};
