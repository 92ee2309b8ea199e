/*
 * Declares the smoke and skid marks of a car, driven by its throttle and drift values, by the
 * brake, and by direct calls from the race scene. The smoke steps are cancellable tasks that share
 * one `CancelSource`, while the skid marks have their own task and flags.
 */
#pragma once
#include <vector>

#include "driving/effects/CarEffect.h"
#include "platform/drawing/ParticleSystem.h"
#include "platform/drawing/TrailView.h"
#include "platform/motion/Tween.h"
#include "platform/tasks/Task.h"

namespace Events::Interface {
class ICurrentEventProvider;
}
namespace Interfaces {
class IGameSettingsProvider;
}

namespace Mechanic::VFX {

/// Smoke and tyre marks behind the wheels: while the car gathers speed, and while it drifts.
class CarWheelFxController : public CarEffect {
public:
    // Coloured for the event, and drawn along with the car by `SetInheritVelocity`.
    std::vector<Ref<ParticleSystem>> smokeParticles;
    // Only the opacity of these is changed, by `SetTireSmoke`.
    std::vector<Ref<ParticleSystem>> tireSmokeParticles;
    Ref<TrailView> skidMarkLeft, skidMarkRight;
    Colour sandSmokeColor, defaultSmokeColor;
    FIELDS(smokeParticles, tireSmokeParticles, skidMarkLeft, skidMarkRight, sandSmokeColor, defaultSmokeColor)

    // For the race scene.

    bool IsRaceMechanicsDrifting = false;
    void OnRaceMechanicsDriftingChanged();
    // Unlike `OnDrift`, this takes the value as it is, whatever the throttle does.
    void DriftEaseOnOnValueUpdatedForMechanics(float dpn) { SkidFrom(dpn); }
    // Ends the emission only; a sequence that is still waiting goes on.
    void StopSmokesInstantly();

private:
    void OnEnabled() override;
    void OnStarted() override;
    void Follow() override;
    void OnThrottle(bool held);
    void OnBrake(bool brake);
    void OnDrift(float dpn);

    /// Ends the sequence that runs, and starts another.
    void Run(Task<> (CarWheelFxController::*next)(CancelToken));
    Task<> Accelerate(CancelToken token);
    Task<> AccelerateInRace(CancelToken token);
    Task<> Release(CancelToken token);
    void FadeTireSmoke(float alpha, float seconds);
    void SetTireSmoke(float alpha);
    void TakeSmokeAlong(float share, float seconds);
    void SetInheritVelocity(float share);

    void SkidFrom(float dpn);
    Task<> StartSkidMarks(CancelToken token);
    void StopSkidMarks();
    void ShowSkidMarks(bool emitting);
    bool HasSkidMarks() const;

    Inject<Events::Interface::ICurrentEventProvider> currentEvent{this};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    CancelSource sequence;
    Tween alphaTween, inheritTween;
    // This and `inheritVelocity` hold the values last set, from which the next tween starts.
    float tireSmokeAlpha = 0;
    float inheritVelocity = 0;
    // While true, `OnThrottle` does nothing.
    bool braking = false;
    bool skidMarksStart = false;  // in the next frame
    bool skidMarksEmit = false;
};

}  // namespace Mechanic::VFX
