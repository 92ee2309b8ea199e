/*
 * Declares the player of the race's drift, crash and music sounds, with a source for each so that
 * stopping one leaves the others alone.
 */
#pragma once
#include "core/parameters/GenericParameter.h"
#include "core/util/Singleton.h"
#include "platform/data/Enum.h"
#include "platform/sound/AudioSource.h"

namespace RaceMechanics::Scripts::Audio {

ENUM(SFXType, NOS, CRASH, CLICK, MONEYUI, SUCCESS, CARLAND, EXHAUSTFIRE, PROPHIT, UPGRADE, CONFETTI)

/// What the race scene sounds like, beside the engines.
class AudioManager : public Extensions::Singleton<AudioManager> {
public:
    Ref<AudioSource> driftSource, effectSource, musicSource;
    AssetRef<SoundClip> crashClip;
    FIELDS(driftSource, effectSource, musicSource, crashClip)

    void PlayEffect(SFXType type) const;
    // May be called with true again and again, since a sound that is already playing isn't started
    // anew.
    void PlayDriftSound(bool state) const;
    void StopDriftSound() const;
    void SetMusicActivity(bool state) const;

private:
    void OnEnabled() override;

    Inject<GenericParameter<float>> soundFx{this, "SoundFX"};
};

}  // namespace RaceMechanics::Scripts::Audio
