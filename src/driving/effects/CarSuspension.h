#pragma once
#include "driving/effects/CarEffect.h"
#include "platform/motion/Tween.h"

namespace Interfaces {
class IGameSettingsProvider;
}

/// Lets the body of a car lean into drifts and nod when a gear goes up. The whole car, its parent, rocks when
/// it gathers or loses speed, and nods when it gets better.
class CarSuspension : public CarEffect {
public:
    Ref<SceneObject> wheels;  // stay level meanwhile
    FIELDS(wheels)

private:
    void OnEnabled() override;
    void OnDisabled() override { ResetSuspensions(); }
    void Follow() override;
    void OnDriftAngle(float angle);
    void OnShiftUp();
    void OnThrottle(bool held);
    void OnBrake(bool brake);
    void OnUpgraded();
    /// To an angle and back.
    void BumperAnimation(float endXEuler, float seconds);
    /// By itself, with no way back.
    Tween TurnBumper(float xEuler, float seconds) const;
    void ResetSuspensions();
    void Pause();
    void Resume() { _paused = false; }

    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Tween _bumperTween, _shiftUpTween;
    float _shiftUpNorm = 0;  // how deep it nods, from 0 to 1
    bool _bumperAnimationRunning = false;
    bool _paused = false;
    bool _brake = false;
};
