/*
 * Plays short sounds from a fixed pool of sources, driven by events of the sound manager. Clips
 * are requested at the start, and requests to play are dropped until the loading pass is over.
 * Each accepted request then runs as its own coroutine: it waits for its clip and its delay, takes
 * a source from the pool, sets it up and notes its index in _playedSounds. That list decides which
 * source is taken over when none is free. Muting and volume changes work on the same pool.
 */
#include "screens/sound/AudioSourceController.h"

#include <algorithm>

#include "assets/ProjectBuilder.h"
#include "core/data/settings/SoundSettings.h"
#include "core/hub/SoundManager.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Sounds.h"
#include "core/interfaces/ISoundSettingsProvider.h"
#include "core/vocabulary/Presentation.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/random/Random.h"
#include "platform/tasks/Waits.h"

using MarigroveAPI::Scripts::Builders::ProjectBuilder;
using Scriptables::SoundSettings;

namespace Managers {

REGISTER(AudioSourceController)

namespace {

constexpr std::string_view group = "Sounds-UISounds";
Random chance(5);

}  // namespace

void AudioSourceController::OnCreated() {
    // A count of 0 or less still gives one source. The pool isn't resized afterwards in this code,
    // and must not be while it is in use: TakeSource hands out pointers into it and _playedSounds
    // holds indices.
    for (int i = 0; i < std::max(sourceCount, 1); i++) sources.push_back({&AddComponent<AudioSource>()});
}

void AudioSourceController::OnEnabled() {
    Listen(SoundManager::PlayUISound, &AudioSourceController::PlayUISound);
    Listen(SoundManager::LoadUISound, &AudioSourceController::LoadSound);
    Listen(SoundManager::StopUISound, &AudioSourceController::StopUISound);
    Listen(EventManager::MuteStatusChanged, &AudioSourceController::SetMuteStatus);
    Listen(soundFx->OnValueUpdated, &AudioSourceController::UpdateVolumes);
}

void AudioSourceController::OnStarted() {
    // These requests go out before LoadAll begins its own, one after another. They don't make
    // playing possible sooner, as that waits for LoadAll.
    for (SoundType type : preloadedTypes) LoadSound(type);
    LoadAll().Forget();
}

Task<> AudioSourceController::LoadAll() {
    for (const auto& [type, settings] : soundSettings->GetAllSoundSettings()) {
        try {
            co_await ProjectBuilder::LoadGameAssetAsync(group, settings.soundKey, Lifetime());
        } catch (const std::exception& error) {
            // One sound that is missing doesn't silence the others.
            Log::Error("The sound {} can't be loaded: {}", NameOf(type), error.what());
        }
    }
    // Set once each sound was tried, so a failed one doesn't keep the rest from being played.
    _isInitialized = true;
}

void AudioSourceController::LoadSound(SoundType type) {
    if (const SoundSettings* settings = soundSettings->GetSoundSettings(type)) {
        ProjectBuilder::LoadGameAssetAsync(group, settings->soundKey, Lifetime()).Forget();
    } else {
        Log::Error("There are no settings for the sound {}", NameOf(type));
    }
}

void AudioSourceController::PlayUISound(SoundType type) {
    // An early request is dropped, not kept for later.
    if (!_isInitialized) return;
    if (const SoundSettings* settings = soundSettings->GetSoundSettings(type)) {
        Play(*settings, type).Forget();
    } else {
        Log::Error("There are no settings for the sound {}", NameOf(type));
    }
}

// The settings are held by reference across the waits, so they have to live until the sound has
// begun.
Task<> AudioSourceController::Play(const SoundSettings& settings, SoundType type) {
    co_await NextFrame();
    auto clip = co_await ProjectBuilder::LoadGameAssetAsync(group, settings.soundKey, Lifetime());
    if (settings.delay > 0) co_await Seconds(settings.delay);

    // Taken after the waits, so a delayed sound doesn't occupy a source beforehand. There is no
    // wait from here to Play, so another coroutine can't take the same source in between.
    AudioSourceData* data = TakeSource();
    if (!data) co_return;
    data->SoundType = type;
    data->UpdateVolume(VolumeOf(settings));
    data->Source->loop = settings.loop;
    data->Source->pitch = settings.pitches.empty() ? 1 : chance.Pick(settings.pitches);
    data->Source->clip = std::dynamic_pointer_cast<SoundClip>(clip);
    data->Source->Play();
    _playedSounds.push_back(data - sources.data());
    // A source keeps its entry when its sound ends, and gets another when it is used again. With
    // two sources, 0, 1 and then 0 again make three entries, and dropping the first leaves 1, 0.
    if (_playedSounds.size() > sources.size()) _playedSounds.pop_front();
}

AudioSourceData* AudioSourceController::TakeSource() {
    AudioSourceData* idle = nullptr;
    bool isAnyPlaying = false;
    for (AudioSourceData& data : sources) {
        if (data.IsPlaying()) {
            isAnyPlaying = true;
        } else if (!idle) {
            idle = &data;
        }
    }
    if (!isAnyPlaying) _playedSounds.clear();
    if (idle) return idle;
    if (_playedSounds.empty()) return nullptr;
    // Reached when all sources play. The entry is removed here because Play adds the source again
    // at the end.
    const size_t oldest = _playedSounds.front();
    _playedSounds.pop_front();
    return &sources[oldest];
}

void AudioSourceController::StopUISound(SoundType type) {
    const auto playing = std::find_if(sources.begin(), sources.end(), [&](const AudioSourceData& data) {
        // A source keeps the type of its last sound, so the type alone doesn't show that it plays.
        return data.SoundType == type && data.IsPlaying();
    });
    if (playing != sources.end()) playing->Source->Stop();
}

void AudioSourceController::SetMuteStatus(bool isMuted) {
    for (AudioSourceData& data : sources) {
        if (isMuted) {
            // Or-ed, because a second mute finds the source already stopped and would otherwise
            // forget that it has to go on later.
            data.isMuted |= data.IsPlaying();
            data.Source->Stop();
        } else if (std::exchange(data.isMuted, false)) {
            data.Source->Play();
        }
    }
}

void AudioSourceController::UpdateVolumes() {
    if (!EventManager::GameStarted) return;
    for (AudioSourceData& data : sources) {
        // Idle sources can be skipped, as Play sets the volume anew.
        if (!data.IsPlaying()) continue;
        if (const SoundSettings* settings = soundSettings->GetSoundSettings(data.SoundType)) {
            data.UpdateVolume(VolumeOf(*settings));
        }
    }
}

float AudioSourceController::VolumeOf(const SoundSettings& settings) const {
    // A sound of volume 0.8 with the setting at 50 plays at 0.4.
    return settings.volume * soundFx->Value() / 100;
}

}  // namespace Managers
