/*
 * Plays and stops the sounds of the race on three sources, as long as the SoundFX parameter isn't
 * 0. Both ways a race can finish also end the drift sound.
 */
#include "races/rival/sound/AudioManager.h"

#include "core/hub/RaceEventManager.h"
#include "platform/data/Registry.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace RaceMechanics::Scripts::Audio {

REGISTER(AudioManager)

void AudioManager::OnEnabled() {
    Listen(RaceHub::RaceFinished, &AudioManager::StopDriftSound);
    Listen(RaceHub::TimeAgainstRaceFinished, &AudioManager::StopDriftSound);
}

void AudioManager::PlayEffect(SFXType type) const {
    // Zero means off, and other values are percentages: 50 plays the clip at a scale of 0.5.
    if (soundFx->Value() == 0) return;
    effectSource->volume = 0.2f;
    if (type == SFXType::CRASH) effectSource->PlayOnce(crashClip, soundFx->Value() / 100);
}

void AudioManager::PlayDriftSound(bool state) const {
    if (!state) return StopDriftSound();
    if (soundFx->Value() != 0 && !driftSource->IsPlaying()) driftSource->Play();
}

void AudioManager::StopDriftSound() const {
    if (driftSource->IsPlaying()) driftSource->Stop();
}

void AudioManager::SetMusicActivity(bool state) const {
    if (!state) return musicSource->Stop();
    // The setting is looked at only here, so music already playing doesn't follow a later change.
    if (soundFx->Value() != 0) musicSource->Play();
}

}  // namespace RaceMechanics::Scripts::Audio
