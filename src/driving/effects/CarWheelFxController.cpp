/*
 * Runs the wheel smoke as one timed sequence at a time: throttle, brake or the race scene picks
 * it, and `Run` replaces whatever went before. The sequences start and stop the particle systems,
 * and tweens fade them in between. Skid marks take a separate path from the drift value through
 * `SkidFrom`, though both accelerating sequences also end them.
 */
#include "driving/effects/CarWheelFxController.h"

#include "core/data/events/WeekendEvent.h"
#include "core/hub/RaceEventManager.h"
#include "core/hub/SoundManager.h"
#include "core/hub/events/Driving.h"
#include "core/hub/events/LiveEvents.h"
#include "core/interfaces/ICurrentEventProvider.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/LiveEvents.h"
#include "core/vocabulary/Presentation.h"
#include "platform/data/Registry.h"
#include "platform/random/Random.h"
#include "platform/tasks/Waits.h"

namespace Hub = Managers::EventManager;
using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace Mechanic::VFX {

REGISTER(CarWheelFxController)

namespace {
constexpr float _tireSmokeStartColorAlpha = 0.55f;

void PlayAll(const std::vector<Ref<ParticleSystem>>& systems) {
    for (const auto& system : systems) system->Play();
}
void StopAll(const std::vector<Ref<ParticleSystem>>& systems) {
    for (const auto& system : systems) system->Stop();
}
}  // namespace

void CarWheelFxController::OnEnabled() {
    CarEffect::OnEnabled();
    Listen(Hub::OnCarBrake, &CarWheelFxController::OnBrake);
    Listen(RaceHub::RaceFinished, &CarWheelFxController::StopSmokesInstantly);
    Listen(RaceHub::TimeAgainstRaceFinished, &CarWheelFxController::StopSmokesInstantly);
}

void CarWheelFxController::OnStarted() {
    // On low quality the marks are switched off here once, and the later calls to start or stop
    // them do nothing.
    if (HasSkidMarks()) return;
    skidMarkLeft->Object().SetActive(false);
    skidMarkRight->Object().SetActive(false);
}

void CarWheelFxController::Follow() {
    // The event is looked up only once its data has loaded; until then, or if there is none, the
    // smoke has its default colour.
    const WeekendEvent* weekend =
        Hub::WeekendEventLoaded ? WeekendEvent::Find(currentEvent->GetCurrentEventType()) : nullptr;
    const bool inDesert = weekend && weekend->hasSandSmoke;
    for (const auto& smoke : smokeParticles) smoke->colour = inDesert ? sandSmokeColor : defaultSmokeColor;
    Listen(car->ThrottleInput->OnValueChanged, &CarWheelFxController::OnThrottle);
    Listen(car->EaseDpn->OnValueChanged, &CarWheelFxController::OnDrift);
}

void CarWheelFxController::OnThrottle(bool held) {
    // Throttle changes are ignored while braking. Letting go of the brake starts nothing by
    // itself; the next change of the throttle does.
    if (!braking) Run(held ? &CarWheelFxController::Accelerate : &CarWheelFxController::Release);
}

void CarWheelFxController::OnBrake(bool brake) {
    braking = brake;
    if (brake) Run(&CarWheelFxController::Release);
}

void CarWheelFxController::OnRaceMechanicsDriftingChanged() {
    // The flag has to be set before this call, as it decides which sequence runs.
    if (!gameSettings->RaceMechanicsWithoutStamina()) return;
    Run(IsRaceMechanicsDrifting ? &CarWheelFxController::AccelerateInRace : &CarWheelFxController::Release);
}

void CarWheelFxController::Run(Task<> (CarWheelFxController::*next)(CancelToken)) {
    sequence.Renew();
    // The tweens go on after the sequence that started them has finished, so they are stopped
    // separately. Otherwise an old fade would work against the new one.
    alphaTween.Kill();
    inheritTween.Kill();
    (this->*next)(sequence.Token()).Forget();
}

void CarWheelFxController::StopSmokesInstantly() {
    StopAll(smokeParticles);
    StopAll(tireSmokeParticles);
}

// After the press, tyre smoke plays unseen at 0.25 seconds and begins to fade in at 0.5, the other
// smoke starts at 0.75, and from 1.25 it is drawn along with the car. A tap shorter than the first
// wait starts no smoke.
Task<> CarWheelFxController::Accelerate(CancelToken token) {
    co_await Seconds(0.25f, token);
    // Set before playing, or the first puffs would show with the opacity left from the last time.
    SetTireSmoke(0);
    PlayAll(tireSmokeParticles);
    co_await Seconds(0.25f, token);
    StopSkidMarks();
    FadeTireSmoke(_tireSmokeStartColorAlpha, 1);
    co_await Seconds(0.25f, token);
    PlayAll(smokeParticles);
    co_await Seconds(0.5f, token);
    TakeSmokeAlong(1, 1.5f);
}

// The same steps nearly without waits: the tyre smoke has its full opacity after 0.1 seconds, and
// the smoke its full pull after 1.1.
Task<> CarWheelFxController::AccelerateInRace(CancelToken token) {
    SetTireSmoke(0);
    PlayAll(tireSmokeParticles);
    StopSkidMarks();
    FadeTireSmoke(_tireSmokeStartColorAlpha, 0.1f);
    PlayAll(smokeParticles);
    co_await Seconds(0.1f, token);
    TakeSmokeAlong(1, 1);
}

Task<> CarWheelFxController::Release(CancelToken token) {
    FadeTireSmoke(0, 0.33f);
    TakeSmokeAlong(0, 0.5f);
    // Both fades, of 0.33 and 0.5 seconds, get their time before the systems stop, so the smoke
    // thins out instead of breaking off.
    co_await Seconds(0.5f, token);
    co_await NextFrame(token);
    StopSmokesInstantly();
}

void CarWheelFxController::FadeTireSmoke(float alpha, float seconds) {
    // Starts from the opacity last set, so a fade that was cut short continues without a jump.
    alphaTween = Tween::Value(this, &CarWheelFxController::SetTireSmoke, tireSmokeAlpha, alpha, seconds)
                     .Ease(Ease::OutQuad);
}

void CarWheelFxController::SetTireSmoke(float alpha) {
    tireSmokeAlpha = alpha;
    for (const auto& smoke : tireSmokeParticles) smoke->colour.a = alpha;
}

void CarWheelFxController::TakeSmokeAlong(float share, float seconds) {
    inheritTween =
        Tween::Value(this, &CarWheelFxController::SetInheritVelocity, inheritVelocity, share, seconds)
            .Ease(Ease::Linear);
}

void CarWheelFxController::SetInheritVelocity(float share) {
    inheritVelocity = share;
    constexpr float most = 0.2f;  // more would keep the smoke on the car
    // A share of 0.5 gives the particles 0.1 of the velocity, and a full share 0.2.
    for (const auto& smoke : smokeParticles) smoke->inheritVelocity = share * most;
}

bool CarWheelFxController::HasSkidMarks() const {
    return gameSettings->GetQualityLevel() != Utilities::QualityLevel::Low;
}

// Without throttle the drift counts as zero, which ends the marks.
void CarWheelFxController::OnDrift(float dpn) { SkidFrom(car->ThrottleInput->Value() ? dpn : 0); }

void CarWheelFxController::SkidFrom(float dpn) {
    if (dpn < 0.25f) {
        StopSkidMarks();
    } else if (!skidMarksEmit && !skidMarksStart && HasSkidMarks()) {
        // Bound to the life of the component and not to the smoke sequence, so `Run` does not
        // cancel it.
        StartSkidMarks(Lifetime()).Forget();
    }
}

Task<> CarWheelFxController::StartSkidMarks(CancelToken token) {
    // One generator for all cars, with a fixed seed, so its series is the same in each run of the
    // program.
    static Random chance(1);
    skidMarksStart = true;
    co_await NextFrame(token);
    const float roll = chance.Value();
    const float alpha = chance.Range(0.55f, 0.8f);
    for (const auto& mark : {skidMarkLeft, skidMarkRight}) mark->colour.a = alpha;
    skidMarksStart = false;
    // A roll of 0.5 draws marks and one of 0.8 does not. After a miss `skidMarksEmit` stays false,
    // so the next drift value of 0.25 or more rolls again.
    ShowSkidMarks(0.4f < roll && roll < 0.7f);
    Managers::SoundManager::PlaySkidMark(true);
}

void CarWheelFxController::StopSkidMarks() {
    if (!HasSkidMarks()) return;
    ShowSkidMarks(false);
    Managers::SoundManager::PlaySkidMark(false);
}

void CarWheelFxController::ShowSkidMarks(bool emitting) {
    skidMarksEmit = emitting;
    for (const auto& mark : {skidMarkLeft, skidMarkRight}) mark->emitting = emitting;
}

}  // namespace Mechanic::VFX
