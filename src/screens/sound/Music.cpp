#include <algorithm>
#include <cmath>

#include "core/hub/SoundManager.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Presentation.h"
#include "platform/data/Registry.h"
#include "platform/sound/AudioSource.h"
#include "platform/time/Clock.h"

namespace Managers {

/// The music, for as long as the game runs. Its voices play all the time, so that they stay together; what
/// the player does decides which of them are heard.
class Music final : public Component {
public:
    struct Voice {
        AssetRef<SoundClip> clip;
        float road = 0, race = 0, lastSeconds = 0;  // how loud it is there
        float restsEvery = 0;                       // seconds; 0: never
        FIELDS(clip, road, race, lastSeconds, restsEvery)
    };
    std::vector<Voice> voices;
    float secondsToChange = 2;
    FIELDS(voices, secondsToChange)

private:
    void OnCreated() override {
        for (const Voice& voice : voices) {
            auto& source = AddComponent<AudioSource>();
            source.clip = voice.clip;
            source.loop = true;
            source.volume = 0;
            sources.emplace_back(&source);
            loudness.push_back(0);
        }
    }
    void OnEnabled() override {
        Listen(SoundManager::PlayUISound,
               [this](SoundType type) { clockBeats |= type == SoundType::Countdown; });
        Listen(SoundManager::StopUISound,
               [this](SoundType type) { clockBeats &= type != SoundType::Countdown; });
    }
    void OnStarted() override {
        for (const Ref<AudioSource>& source : sources) source->Play();
    }

    void OnFrame() override {
        constexpr float lastStretch = 0.8f;  // of a race
        const float way = raceProgress->Value();
        // Until it begins, a race has the way of the one before.
        isOnWay = raceActive->Value() && (isOnWay || way <= lastStretch);
        const bool isLate = clockBeats || (isOnWay && way > lastStretch);
        const float Voice::*place = !raceActive->Value() ? &Voice::road
                                    : isLate             ? &Voice::lastSeconds
                                                         : &Voice::race;
        const float step = Clock::UnscaledDelta() / secondsToChange;
        const float volume = SoundManager::MuteStatus ? 0 : music->Value() / 100;
        for (size_t i = 0; i < voices.size(); i++) {
            loudness[i] += std::clamp(voices[i].*place - loudness[i], -step, step);
            sources[i]->volume = volume * loudness[i] * TideOf(voices[i]);
        }
    }
    /// It comes and goes slowly, so that the same bars sound together in ever new ways.
    static float TideOf(const Voice& voice) {
        if (voice.restsEvery <= 0) return 1;
        const double turn = 2 * 3.14159265 * Clock::RealTime() / voice.restsEvery;
        return std::clamp(static_cast<float>(0.6 + std::cos(turn)), 0.0f, 1.0f);
    }

    std::vector<Ref<AudioSource>> sources;  // of the voices
    std::vector<float> loudness;
    bool clockBeats = false;  // in the last ten seconds
    bool isOnWay = false;     // in a race

    Inject<GenericParameter<float>> music{this, "Music"};  // from 0 to 100
    Inject<GenericParameter<float>> raceProgress{this, "RaceProgress"};
    Inject<GenericParameter<bool>> raceActive{this, "RaceActive"};
};
REGISTER(Music)

}  // namespace Managers
