/*
 * Fades the sound of sliding tyres in and out as the car reports it. isSliding keeps the report,
 * while isActive says whether the sound is wanted, which a pause prevents. SetPaused repeats the
 * kept report, so a slide that outlasts the pause is heard again. The drift angle changes only the
 * pitch.
 */
#include "driving/effects/SkidMarkSound.h"

#include <cmath>

#include "core/hub/SoundManager.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/Pause.h"
#include "core/parameters/GenericParameter.h"
#include "platform/data/Registry.h"
#include "platform/math/Normalize.h"
#include "platform/sound/AudioSource.h"

namespace Hub = Managers::EventManager;

namespace Mechanic::VFX {

REGISTER(SkidMarkSound)

void SkidMarkSound::OnEnabled() {
    SetVolume(0);
    Listen(Managers::SoundManager::PlaySkidMarkSound, &SkidMarkSound::PlaySkidMarkSound);
    Listen(playerCurrentDriftAngle->OnValueChanged, &SkidMarkSound::OnDriftAngle);
    isPaused = false;
    Listen(Hub::PauseGame, [this] { SetPaused(true); });
    Listen(Hub::ResumeGame, [this] { SetPaused(false); });
    Listen(Hub::OnGarageOpened, &SkidMarkSound::OnGarageOpened);
    Listen(Hub::OnGarageClosed, &SkidMarkSound::OnGarageClosed);
}

void SkidMarkSound::OnDisabled() {
    volumeTween.Kill();
    // Cleared so that the next report counts as a change and starts the sound again.
    isActive = isSliding = false;
}

void SkidMarkSound::SetPaused(bool paused) {
    isPaused = paused;
    PlaySkidMarkSound(isSliding);
}

void SkidMarkSound::PlaySkidMarkSound(bool active) {
    isSliding = active && !garageOpen;
    active = isSliding && !isPaused;
    // The car says it in every frame; a sound that began anew each time would rattle.
    if (active == isActive) return;
    isActive = active;
    // A fade-out still under way must not finish and pause a slide that has begun again. The new
    // fade starts from currentVolume, without a jump.
    volumeTween.Kill();
    if (active && !skidMarkSource->IsPlaying()) skidMarkSource->Play();
    volumeTween = Tween::Value(this, &SkidMarkSound::SetVolume, currentVolume, active ? maxVolume : 0,
                               active ? 0.33f : 0.5f)
                      .Ease(Ease::OutSine);
    if (!active) volumeTween.OnComplete(this, [this] { skidMarkSource->Pause(); });
}

void SkidMarkSound::OnDriftAngle(float degrees) {
    // Wider angles sound deeper, to either side: 1.15 at 0 degrees, 0.85 at 60.
    skidMarkSource->pitch = 2 - Normalize(std::abs(degrees), 0, 60, 0.85f, 1.15f);
}

void SkidMarkSound::OnGarageOpened() {
    garageOpen = true;
    // Silent at once, without a fade; while garageOpen holds, reports of a slide are dropped.
    isActive = isSliding = false;
    skidMarkSource->Pause();
}

void SkidMarkSound::SetVolume(float volume) {
    // Kept without the player's setting, since fades start from it: 0.275 at a setting of 50 plays
    // at 0.1375.
    currentVolume = volume;
    skidMarkSource->volume = soundFx->Value() / 100 * volume;
}

}  // namespace Mechanic::VFX
