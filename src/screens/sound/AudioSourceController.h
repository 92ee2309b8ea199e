#pragma once
#include <deque>
#include <vector>

#include "core/parameters/GenericParameter.h"
#include "platform/objects/Component.h"
#include "platform/sound/AudioSource.h"
#include "platform/tasks/Task.h"

inline namespace Enums {
enum class SoundType;
}
namespace Interfaces {
class ISoundSettingsProvider;
}
namespace Scriptables {
struct SoundSettings;
}

namespace Managers {

/// A source of the pool, and what it played last.
struct AudioSourceData {
    AudioSource* Source;
    Enums::SoundType SoundType{};
    float Volume = 0;
    bool isMuted = false;  // in the middle of its sound

    bool IsPlaying() const { return Source->IsPlaying(); }
    void UpdateVolume(float volume) { Source->volume = Volume = volume; }
};

/// Plays the sounds of the user interface. When more are asked for than it has sources, the one that began
/// first makes room. Nothing is heard before all are loaded.
class AudioSourceController : public Component {
public:
    int sourceCount = 8;
    std::vector<Enums::SoundType> preloadedTypes;  // those needed first
    FIELDS(sourceCount, preloadedTypes)

    std::vector<AudioSourceData> sources;

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnStarted() override;

    void PlayUISound(Enums::SoundType type);
    void StopUISound(Enums::SoundType type);
    void LoadSound(Enums::SoundType type);
    void SetMuteStatus(bool isMuted);
    void UpdateVolumes();

    Task<> LoadAll();
    Task<> Play(const Scriptables::SoundSettings& settings, Enums::SoundType type);
    /// The first that is free, else the one that began first.
    AudioSourceData* TakeSource();
    float VolumeOf(const Scriptables::SoundSettings& settings) const;

    Inject<Interfaces::ISoundSettingsProvider> soundSettings{this};
    Inject<GenericParameter<float>> soundFx{this, "SoundFX"};  // from 0 to 100
    std::deque<size_t> _playedSounds;                          // sources in the order in which they began
    bool _isInitialized = false;
};

}  // namespace Managers
