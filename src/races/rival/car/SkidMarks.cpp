/*
 * Sets the strength of a car's tyre marks and smoke from its drift angle at each physics step. It
 * does nothing until the car is found and its race has started. Marks are drawn while the car
 * drifts and has not crashed; smoke starts with a drift and is stopped by a crash or a jump.
 */
#include <algorithm>
#include <cmath>
#include <vector>

#include "platform/data/Registry.h"
#include "platform/drawing/ParticleSystem.h"
#include "platform/drawing/TrailView.h"
#include "races/rival/car/CarController.h"
#include "races/rival/collisions/CarAnimationController.h"

namespace RaceMechanics::Scripts::Car {

/// Tyre marks and smoke of a race car, the stronger the more it drifts.
class SkidMarks final : public Component {
public:
    std::vector<Ref<TrailView>> tyreMarks;
    std::vector<Ref<ParticleSystem>> tyreSmoke;
    float width = 0.2f;  // metres
    // How much shows of them at 45 and at 90 degrees, and never more.
    float maxSmokeAlpha = 0.6f, maxSkidAlpha = 0.6f;
    FIELDS(tyreMarks, tyreSmoke, width, maxSmokeAlpha, maxSkidAlpha)

private:
    void OnPhysicsStep() override {
        if (!_car) _car = Object().GetComponentInParent<CarController>();
        if (!_car || !_car->RaceStarted) return;
        const bool drifts = _car->IsDrifting();
        const float angle = std::abs(_car->GetDriftAngle());
        for (const auto& mark : tyreMarks) {
            mark->width = width;
            mark->emitting = drifts && !_car->IsCrashed;
            // Left alone when the car does not drift, so marks keep the strength that the last
            // drifting step gave them.
            if (drifts) mark->colour.a = Alpha(angle / 90, maxSkidAlpha);
        }
        const bool flies = _car->IsCrashed || (_car->animator && _car->animator->Jumping);
        for (const auto& smoke : tyreSmoke) {
            if (drifts) {
                if (!smoke->IsPlaying()) smoke->Play();
                smoke->colour.a = Alpha(angle / 45, maxSmokeAlpha);
            }
            // Comes after the drift branch to have the last word: a car that drifts in mid-air
            // ends the step with its smoke stopped.
            if (flies) smoke->Stop();
        }
    }
    // Grows with the square of the share, up to the given limit or 1, whichever is less. Smoke at
    // 22.5 degrees has a share of 0.5 and gets 0.25 * 0.6 = 0.15; from 45 degrees on it gets 0.6.
    static float Alpha(float share, float most) {
        return std::min(share * share * most, std::min(most, 1.0f));
    }

    Ref<CarController> _car;
};
REGISTER(SkidMarks)

}  // namespace RaceMechanics::Scripts::Car
