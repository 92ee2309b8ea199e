/*
 * Keeps a list of playing voices and works out once a frame how the listener hears them. Start and
 * Stop change the list; Update moves the ear, picks the strongest echo, advances the voices and
 * drops those that are over, then has Hear set volume, pitch and direction before the output gets
 * them. The order matters: Hear needs this frame's ear and echo, while Advance uses the pitch that
 * Hear set a frame earlier. Sources, listeners and zones are held by plain pointers, so they have
 * to leave the state when they are disabled.
 */
#include "platform/sound/Sound.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

#include "platform/data/Registry.h"
#include "platform/sound/AudioListener.h"
#include "platform/sound/AudioSource.h"
#include "platform/time/Clock.h"

REGISTER(AudioListener)
REGISTER(MixerGroup)
REGISTER(ReverbZone)

namespace {
constexpr float speedOfSound = 343;  // m/s
constexpr float fastest = 200;       // m/s; beyond it, nothing rises or falls in pitch any further

/// 1 near by, less farther off.
float VolumeAt(const AudioSource& source, float distance) {
    const float nearest = std::max(source.minDistance, 0.01f),
                farthest = std::max(source.maxDistance, nearest);
    if (distance <= nearest) return 1;
    if (source.rolloff == Rolloff::Linear)
        return std::max((farthest - distance) / (farthest - nearest), 0.0f);
    // With limits of 1 and 500, this gives 0.25 at 4 metres and stays at 0.002 beyond 500.
    return nearest / std::min(distance, farthest);
}

/// 1 near the zone, 0 where it ends.
float EchoAt(const ReverbZone& zone, glm::vec3 listener) {
    const float distance = glm::distance(zone.Place().Position(), listener);
    const float border = std::max(zone.maxDistance - zone.minDistance, 0.01f);
    return std::clamp((zone.maxDistance - distance) / border, 0.0f, 1.0f);
}
}  // namespace

void Motion::Follow(const Transform& newPlace) {
    const float delta = Clock::Delta();
    const glm::vec3 step = newPlace.Position() - position;
    // False on the first call, after a jump and when another transform takes over: the position
    // then changes, but the velocity doesn't.
    const bool isWay = place == &newPlace && jumps == newPlace.Jumps();
    position += step;
    place = &newPlace;
    jumps = newPlace.Jumps();
    // Dividing by the larger time caps the speed at `fastest`: 10 metres in 0.02 s would be 500
    // m/s, but 10 / 200 = 0.05 s gives 200.
    if (isWay && delta > 0) velocity = step / std::max(delta, glm::length(step) / fastest);
}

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
    Motion ear;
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
    // Numbers grow and new voices go to the end, which keeps the list in the order that
    // SoundOutput is promised.
    Get().voices.push_back({++Get().lastNumber, &source, std::move(clip), ownVolume, isMain});
}

void Sound::Stop(const AudioSource& source, bool onlyMain) {
    std::erase_if(Get().voices,
                  [&](const Voice& voice) { return voice.source == &source && (voice.isMain || !onlyMain); });
}

void Sound::Update() {
    State& state = Get();
    if (!state.listeners.empty()) state.ear.Follow(state.listeners.back()->Place());

    Surroundings surroundings = Surroundings::Room;  // for groups that echo where there is no zone
    state.echo = 0;
    for (const ReverbZone* zone : state.zones) {
        const float echo = zone->surroundings == Surroundings::None ? 0 : EchoAt(*zone, state.ear.position);
        // Just the strongest zone counts; the first one wins a tie, and without any echo Room
        // remains.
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
    // A new voice waits until Hear has run once, so the output first gets it at its very
    // beginning.
    if (voice.isHeard && !voice.paused) voice.time += Clock::UnscaledDelta() * voice.pitch;
    const double length = voice.clip->length;
    if (voice.time < length) return true;
    // A clip of no length ends even when it loops, as fmod by zero would give no number.
    if (!voice.loop || length <= 0) return false;
    voice.time = std::fmod(voice.time, length);
    return true;
}

void Sound::Hear(Voice& voice) {
    const State& state = Get();
    const AudioSource& source = *voice.source;
    voice.motion.Follow(source.Place());
    voice.isHeard = true;

    const glm::vec3 way = voice.motion.position - state.ear.position;
    const float distance = glm::length(way);
    const glm::vec3 direction = distance > 0.001f ? way / distance : glm::vec3(0);
    // Without a listener, a sound with a blend of 0 keeps its full volume and one with a blend of
    // 1 is silent.
    const float nearby = state.listeners.empty() ? 0 : VolumeAt(source, distance);
    // `direction` points from the ear to the source, so a source that comes nearer makes the
    // divisor smaller and sounds higher: at 34.3 m/s, a level of 1 and a resting ear, 343 / 308.7
    // is about 1.11.
    const float doppler = (speedOfSound + source.dopplerLevel * glm::dot(state.ear.velocity, direction)) /
                          (speedOfSound + source.dopplerLevel * glm::dot(voice.motion.velocity, direction));

    const float blend = std::clamp(source.spatialBlend, 0.0f, 1.0f);
    const MixerGroup* group = source.group.Get();
    voice.volume =
        state.muted ? 0 : state.volume * source.volume * voice.ownVolume * glm::mix(1.0f, nearby, blend);
    if (group) voice.volume *= group->volume;
    voice.pitch = std::max(source.pitch * glm::mix(1.0f, doppler, blend), 0.0f);
    voice.cutoff = group ? group->cutoff : 0;
    voice.reverb = std::max(state.echo * blend, group ? group->reverb : 0);
    const glm::vec3 ahead(0, 0, 1);
    // The inverse rotation turns the direction into the listener's own axes; the lower the blend,
    // the more it is drawn to straight ahead.
    voice.direction =
        state.listeners.empty()
            ? ahead
            : glm::mix(ahead, glm::inverse(state.listeners.back()->Place().Rotation()) * direction, blend);
}

void AudioListener::OnEnabled() { Sound::Get().listeners.push_back(this); }
// Erasing keeps the order, so when the last listener goes, the one enabled before it hears again.
void AudioListener::OnDisabled() { std::erase(Sound::Get().listeners, this); }
void ReverbZone::OnEnabled() { Sound::Get().zones.push_back(this); }
void ReverbZone::OnDisabled() { std::erase(Sound::Get().zones, this); }
