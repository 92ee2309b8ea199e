#include "platform/sound/Sound.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

#include "platform/data/Registry.h"
#include "platform/sound/AudioListener.h"
#include "platform/sound/AudioSource.h"
#include "platform/time/Clock.h"

REGISTER(AudioListener)
REGISTER(ReverbZone)

namespace {
constexpr float speedOfSound = 343;  // m/s
constexpr float fastest = 200;       // m/s; whoever seems to move faster was put elsewhere

/// Takes a new place, and what it makes of the velocity.
void Move(glm::vec3& position, glm::vec3& velocity, glm::vec3 newPosition) {
    const float delta = Clock::Delta();
    const glm::vec3 step = newPosition - position;
    position = newPosition;
    if (delta > 0 && glm::length(step) < fastest * delta) velocity = step / delta;
}

/// 1 near by, less farther off.
float VolumeAt(const AudioSource& source, float distance) {
    const float nearest = std::max(source.minDistance, 0.01f),
                farthest = std::max(source.maxDistance, nearest);
    if (distance <= nearest) return 1;
    if (source.rolloff == Rolloff::Linear)
        return std::max((farthest - distance) / (farthest - nearest), 0.0f);
    return nearest / std::min(distance, farthest);
}

/// 1 near the zone, 0 where it ends.
float EchoAt(const ReverbZone& zone, glm::vec3 listener) {
    const float distance = glm::distance(zone.Place().Position(), listener);
    const float border = std::max(zone.maxDistance - zone.minDistance, 0.01f);
    return std::clamp((zone.maxDistance - distance) / border, 0.0f, 1.0f);
}
}  // namespace

struct Sound::State {
    State() { voices.reserve(64); }
    std::vector<Voice> voices;
    uint64_t lastNumber = 0;
    std::vector<AudioListener*> listeners;
    std::vector<ReverbZone*> zones;
    SoundOutput* output = nullptr;
    float volume = 1;
    bool muted = false;

    // The ear in this frame.
    const Transform* ear = nullptr;
    glm::vec3 earPosition{0}, earVelocity{0};
    float echo = 0;
};

Sound::State& Sound::Get() {
    static State state;
    return state;
}

void Sound::SetVolume(float volume) { Get().volume = volume; }
void Sound::SetMuted(bool muted) { Get().muted = muted; }
bool Sound::IsMuted() { return Get().muted; }
void Sound::SetOutput(SoundOutput* output) { Get().output = output; }
const std::vector<Voice>& Sound::Voices() { return Get().voices; }

void Sound::Start(AudioSource& source, AssetRef<SoundClip> clip, float ownVolume, bool isMain) {
    Get().voices.push_back({++Get().lastNumber, &source, std::move(clip), ownVolume, isMain});
}

void Sound::Stop(const AudioSource& source, bool onlyMain) {
    std::erase_if(Get().voices,
                  [&](const Voice& voice) { return voice.source == &source && (voice.isMain || !onlyMain); });
}

void Sound::Update() {
    State& state = Get();
    state.ear = state.listeners.empty() ? nullptr : &state.listeners.back()->Place();
    if (state.ear) Move(state.earPosition, state.earVelocity, state.ear->Position());

    Surroundings surroundings = Surroundings::Room;  // for groups that echo where there is no zone
    state.echo = 0;
    for (const ReverbZone* zone : state.zones) {
        const float echo = zone->surroundings == Surroundings::None ? 0 : EchoAt(*zone, state.earPosition);
        if (echo <= state.echo) continue;
        state.echo = echo;
        surroundings = zone->surroundings;
    }

    std::erase_if(state.voices, [](Voice& voice) { return !Advance(voice); });
    for (Voice& voice : state.voices) Hear(voice);
    if (state.output) state.output->Play(state.voices, surroundings);
}

/// Answers false when it is over.
bool Sound::Advance(Voice& voice) {
    voice.loop = voice.source->loop && voice.isMain;
    voice.paused = voice.source->paused;
    if (voice.isHeard && !voice.paused) voice.time += Clock::UnscaledDelta() * voice.pitch;
    const double length = voice.clip->length;
    if (voice.time < length) return true;
    if (!voice.loop || length <= 0) return false;
    voice.time = std::fmod(voice.time, length);
    return true;
}

void Sound::Hear(Voice& voice) {
    const State& state = Get();
    const AudioSource& source = *voice.source;
    if (!voice.isHeard) voice.position = source.Place().Position();
    Move(voice.position, voice.velocity, source.Place().Position());
    voice.isHeard = true;

    const glm::vec3 way = voice.position - state.earPosition;
    const float distance = glm::length(way);
    const glm::vec3 direction = distance > 0.001f ? way / distance : glm::vec3(0);
    const float nearby = state.ear ? VolumeAt(source, distance) : 0;
    const float doppler = (speedOfSound + source.dopplerLevel * glm::dot(state.earVelocity, direction)) /
                          (speedOfSound + source.dopplerLevel * glm::dot(voice.velocity, direction));

    const float blend = std::clamp(source.spatialBlend, 0.0f, 1.0f);
    const MixerGroup* group = source.group.Get();
    voice.volume =
        state.muted ? 0 : state.volume * source.volume * voice.ownVolume * glm::mix(1.0f, nearby, blend);
    if (group) voice.volume *= group->volume;
    voice.pitch = std::max(source.pitch * glm::mix(1.0f, doppler, blend), 0.0f);
    voice.cutoff = group ? group->cutoff : 0;
    voice.reverb = std::max(state.echo * blend, group ? group->reverb : 0);
    const glm::vec3 ahead(0, 0, 1);
    voice.direction =
        state.ear ? glm::mix(ahead, glm::inverse(state.ear->Rotation()) * direction, blend) : ahead;
}

void AudioListener::OnEnabled() { Sound::Get().listeners.push_back(this); }
void AudioListener::OnDisabled() { std::erase(Sound::Get().listeners, this); }
void ReverbZone::OnEnabled() { Sound::Get().zones.push_back(this); }
void ReverbZone::OnDisabled() { std::erase(Sound::Get().zones, this); }
