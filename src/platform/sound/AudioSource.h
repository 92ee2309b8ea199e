#pragma once
#include "platform/objects/Component.h"
#include "platform/sound/MixerGroup.h"
#include "platform/sound/SoundClip.h"

/// How a sound fades with distance. Beyond `maxDistance` a logarithmic one fades no further, a linear one is
/// silent.
ENUM(Rolloff, Logarithmic, Linear)

/// Plays sounds where its object stands. All its values may change while it plays, every frame, without a
/// click.
class AudioSource : public Component {
public:
    AssetRef<SoundClip> clip;
    AssetRef<MixerGroup> group;
    float volume = 1;
    float pitch = 1;
    bool loop = false;
    bool playOnEnabled = false;
    float spatialBlend = 0;  // 0: heard alike everywhere, 1: from where it stands
    float minDistance = 1;   // metres within which it is at its loudest
    float maxDistance = 500;
    Rolloff rolloff = Rolloff::Logarithmic;
    float dopplerLevel = 1;
    FIELDS(clip, group, volume, pitch, loop, playOnEnabled, spatialBlend, minDistance, maxDistance, rolloff,
           dopplerLevel)

    /// From the beginning, whatever it plays already. It plays only while it is running.
    void Play();
    /// Over whatever else it plays, once.
    void PlayOnce(AssetRef<SoundClip> sound, float ownVolume = 1);
    void Stop();
    void Pause() { paused = true; }
    void Resume() { paused = false; }

    /// Whether it is in the middle of a sound, and not paused.
    bool IsPlaying() const;
    /// Seconds into its clip; 0 when that does not play.
    float Time() const;

private:
    friend class Sound;
    void OnEnabled() override;
    void OnDisabled() override { Stop(); }

    bool paused = false;
};
