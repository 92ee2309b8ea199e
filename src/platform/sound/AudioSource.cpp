/*
 * Turns calls on a source into voices in Sound's shared list, and answers questions about playback
 * by searching that list, since the source itself keeps no playing state besides `paused`.
 */
#include "platform/sound/AudioSource.h"

#include "platform/data/Registry.h"
#include "platform/sound/Sound.h"

REGISTER(AudioSource)

void AudioSource::OnEnabled() {
    if (playOnEnabled) Play();
}

void AudioSource::Play() {
    paused = false;
    // Stops just the main voice, so sounds from PlayOnce ring on while the clip starts over.
    Sound::Stop(*this, true);
    if (clip && IsRunning()) Sound::Start(*this, clip, 1, true);
}

void AudioSource::PlayOnce(AssetRef<SoundClip> sound, float ownVolume) {
    if (sound && IsRunning()) Sound::Start(*this, std::move(sound), ownVolume, false);
}

void AudioSource::Stop() { Sound::Stop(*this, false); }

bool AudioSource::IsPlaying() const {
    if (paused) return false;
    for (const Voice& voice : Sound::Voices()) {
        if (voice.source == this) return true;
    }
    return false;
}

float AudioSource::Time() const {
    for (const Voice& voice : Sound::Voices()) {
        if (voice.source == this && voice.isMain) return static_cast<float>(voice.time);
    }
    return 0;
}
