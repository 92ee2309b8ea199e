/*
 * Plays a random crackle when the throttle is let go, when a gear change begins or while the
 * engine is at its rev limit. The first two go through one delayed task, while the limiter plays
 * at once from OnFrame. They share wasHeld: throttle or limiter sets it, and the task clears it.
 */
#include "driving/effects/MufflerCrackleRandom.h"

#include "core/parameters/GenericParameter.h"
#include "platform/data/Registry.h"
#include "platform/random/Random.h"
#include "platform/tasks/Waits.h"

REGISTER(MufflerCrackleRandom)

namespace {
constexpr float unheard = 0.09f;  // volume
Random chance(3);
}  // namespace

void MufflerCrackleRandom::OnCreated() {
    // Needed before the source is set up, which takes its rolloff and Doppler level from the
    // engine.
    res = Object().GetComponentInParent<RealisticEngineSound>(true);
    crackleSound = &AddComponent<AudioSource>();
    crackleSound->spatialBlend = 1;
    crackleSound->minDistance = minDistance;
    crackleSound->maxDistance = maxDistance;
    crackleSound->rolloff = res->audioRolloffMode;
    crackleSound->dopplerLevel = res->dopplerLevel;
}

void MufflerCrackleRandom::OnEnabled() {
    Listen(carThrottleInput->OnValueChanged, &MufflerCrackleRandom::OnThrottle);
    Listen(shifting->OnValueChanged, &MufflerCrackleRandom::OnShifting);
}

void MufflerCrackleRandom::OnFrame() {
    if (!playWithRevLimiter || !res->IsAtRevLimit()) return;
    wasHeld = true;
    if (!crackleSound->IsPlaying()) PlayOne();
}

void MufflerCrackleRandom::PlayOne() {
    if (crackleClip.empty()) return;
    crackleSound->group = audioMixer ? audioMixer : res->Mixer();
    crackleSound->pitch = pitchMultiplier * chance.Range(0.9f, 1.1f);
    crackleSound->PlayOnce(chance.Pick(crackleClip), Volume());
}

float MufflerCrackleRandom::Volume() const {
    return crackleVolCurve.At(res->ClipsValue()) * masterVolume * res->Loudness();
}

void MufflerCrackleRandom::OnThrottle(bool held) {
    if (held) {
        wasHeld = true;
    } else if (wasHeld && Volume() > unheard) {
        Crackle(Lifetime()).Forget();
    }
}

void MufflerCrackleRandom::OnShifting(bool isShifting) {
    if (isShifting && playDuringShifting && wasHeld) Crackle(Lifetime()).Forget();
}

Task<> MufflerCrackleRandom::Crackle(CancelToken token) {
    if (isGoingToPlay) co_return;
    isGoingToPlay = true;
    // Calls during this wait or the one after it end at the check above. With the default 0.5 and
    // 2 seconds, tasks start at least 2.5 seconds apart.
    co_await Seconds(isDelayRandom ? chance.Range(minDelayValue, maxDelayValue) : startDelay, token);
    const bool isSkipped = randomlyNotPlaying && chance.Range(0, 4) == 0;
    if (!isSkipped && !crackleSound->IsPlaying()) PlayOne();
    // A skipped crackle also uses up the press and waits out playTime.
    wasHeld = false;
    co_await Seconds(playTime, token);
    isGoingToPlay = false;
}
