/*
 * Sets a wheel's local rotation in each late frame from the car's speed and, for front wheels, its
 * drift angle, and recolours the rim's gaps as the speed grows. Pausing, stopping and opening the
 * garage lead to Reset, which puts angles and colour back to rest.
 */
#include "driving/effects/WheelRotator.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/constants.hpp>
#include <utility>

#include "core/hub/events/Driving.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/Pause.h"
#include "core/parameters/GenericParameter.h"
#include "driving/effects/CarAssembly.h"
#include "platform/data/Registry.h"
#include "platform/math/Angles.h"
#include "platform/math/Normalize.h"
#include "platform/time/Clock.h"

namespace Hub = Managers::EventManager;

REGISTER(WheelRotator)

namespace {
constexpr float _rotationDirection = -1;
constexpr float steepest = 45;  // degrees
}  // namespace

void WheelRotator::OnEnabled() {
    CarEffect::OnEnabled();
    Listen(Hub::PauseGame, &WheelRotator::Pause);
    Listen(Hub::StopAllCars, &WheelRotator::Pause);
    Listen(Hub::ResumeGame, &WheelRotator::Resume);
    Listen(Hub::OnGarageOpened, &WheelRotator::Reset);
}

void WheelRotator::Follow() {
    // The garage may have been opened before the car was there, and that event won't come again.
    _paused = Hub::IsGarageOpened;
    if (_paused) Reset();
    Listen(car->DriftAngle->OnValueChanged, &WheelRotator::OnDriftAngle);
}

void WheelRotator::OnLateFrame() {
    if (!Hub::GameStarted || _paused || !car) return;
    if (!isFxWheel) {
        // One turn for each circumference: a wheel of 0.36 m gives 360 / 1.131, about 318 degrees
        // a metre, with the sign of the direction.
        const float turnPerMetre = _rotationDirection * 360 / (wheelSize * glm::pi<float>());
        _rollAngle += rotationSpeedMultiplier * car->Speed->Value() * turnPerMetre * Clock::Delta();
        // Keeps the angle small, so that it doesn't lose precision on a long drive.
        _rollAngle = std::fmod(_rollAngle, 360.0f);
        if (!isFrontWheel) _steerAngle = 0;
    }
    Place().SetLocalRotation(RotationFrom({_rollAngle, _steerAngle, 0}));
    Blur(car->Speed->Value());
}

/// The eye sees spokes only on a slow wheel.
void WheelRotator::Blur(float speed) {
    constexpr float spokes = 15, disc = 50, steps = 12;  // km/h
    // Rounded to twelfths, so that the materials are touched only when a step is crossed. Halfway,
    // at 32.5 km/h, 9 * 0.5 = 4.5 rounds to 5 and the share is 5/12.
    const float share = std::round(0.75f * steps * Normalize(speed, spokes, disc, 0, 1)) / steps;
    if (std::exchange(_blur, share) == share) return;
    for (ModelView* view : Object().GetComponentsInChildren<ModelView>()) {  // it may wear another rim
        // With more than four materials, the rim at index 3 exists and isn't the last one, which
        // gets painted.
        if (view->materials.size() <= 4) continue;
        const Colour rim = view->materials[3].colour;
        view->materials.back().colour = Colour::Lerp(CarAssembly::gapColour, rim, share);
    }
}

void WheelRotator::OnDriftAngle(float angle) {
    if (isFrontWheel && !_paused) _steerAngle = std::clamp(-angle, -steepest, steepest);
}

void WheelRotator::Pause() {
    _paused = true;
    Reset();
}

void WheelRotator::Reset() {
    _rollAngle = _steerAngle = 0;
    Place().SetLocalRotation({1, 0, 0, 0});
    _blur = -1;  // whatever it wears by now
    Blur(0);
}
