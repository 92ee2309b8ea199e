#pragma once
#include <cstdint>
#include <glm/vec3.hpp>
#include <vector>

#include "platform/sound/ReverbZone.h"
#include "platform/sound/SoundClip.h"

class AudioListener;
class AudioSource;
class Transform;

/// Where something that sounds or hears is, and how fast it moves. A jump leaves the velocity as it is.
struct Motion {
    glm::vec3 position{0}, velocity{0};
    void Follow(const Transform& newPlace);

private:
    const Transform* place = nullptr;
    uint32_t jumps = 0;
};

/// One sound that plays now.
struct Voice {
    uint64_t number;  // no other has it, and later ones have higher ones
    AudioSource* source;
    AssetRef<SoundClip> clip;
    float ownVolume;
    bool isMain;      // the clip of its source, not one of those played over it
    double time = 0;  // seconds into the clip

    // As the listener hears it in this frame.
    bool isHeard = false;  // not before its first frame
    bool loop = false;
    bool paused = false;
    float volume = 0;
    float pitch = 1;
    float cutoff = 0;              // Hz; 0: none
    float reverb = 0;              // 0 to 1
    glm::vec3 direction{0, 0, 1};  // from the listener, who looks along z

    Motion motion;  // of its source
};

/// What makes the voices heard. The window has one; head-less there is none.
class SoundOutput {
public:
    virtual ~SoundOutput() = default;
    /// Once a frame. Voices stand in the order of their numbers; those that are missing have ended.
    virtual void Play(const std::vector<Voice>& voices, Surroundings surroundings) = 0;
};

/// Everything that sounds. Time passes for it in both faces of the program: a sound that nobody hears ends
/// when it would end.
class Sound {
public:
    /// The frame's step, when all has moved.
    static void Update();

    /// Of everything.
    static void SetVolume(float volume);
    static void SetMuted(bool muted);
    static bool IsMuted();

    static void SetOutput(SoundOutput* output);
    static const std::vector<Voice>& Voices();

private:
    friend class AudioSource;
    friend class AudioListener;
    friend class ReverbZone;
    struct State;
    static State& Get();

    static void Start(AudioSource& source, AssetRef<SoundClip> clip, float ownVolume, bool isMain);
    /// Ends its clip, or all it plays.
    static void Stop(const AudioSource& source, bool onlyMain);
    static bool Advance(Voice& voice);
    static void Hear(Voice& voice);
};
