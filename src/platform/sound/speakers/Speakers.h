#pragma once
#include <AL/alc.h>

#include <memory>
#include <set>
#include <unordered_map>
#include <vector>

#include "platform/sound/Sound.h"
#include "platform/sound/speakers/BufferFiller.h"

/// Plays the voices on the machine's sound device. Whatever changes from frame to frame changes smoothly.
class Speakers : public SoundOutput {
public:
    /// None on a machine without sound.
    static std::unique_ptr<Speakers> Open();
    /// A context that plays into memory, in stereo. Samples are ALC_SHORT_SOFT or ALC_FLOAT_SOFT, `rate` a
    /// second; who wants them renders the device.
    static ALCcontext* NewLoopback(ALCdevice* device, int sampleType, int rate);
    /// Ends the context and closes its device at its end. Live, no frame waits for a loop: sounds are worked
    /// out as soon as their clips are there, and a loop that is played before that comes in softly, where
    /// it would be by then.
    explicit Speakers(ALCcontext* context, bool isLive = false);
    ~Speakers() override;
    Speakers(const Speakers&) = delete;
    Speakers& operator=(const Speakers&) = delete;

    void Play(const std::vector<Voice>& voices, Surroundings surroundings) override;
    /// Not once the sound server has ended: others have to be opened then.
    bool AreConnected() const;
    /// While the game is in the background.
    void Pause(bool paused);

private:
    /// One source of the device, and what it was last told.
    struct Channel {
        unsigned source;
        uint64_t number = 0;
        AssetRef<SoundClip> clip;
        bool hasBuffer = false;
        float presence = 1;  // less while it comes in late
        float cutoff = -1, reverb = -1;
        bool loop = false;
        int quietFrames = 0;  // since it was turned down, to be paused or stopped without a click
    };
    struct Buffer {
        std::weak_ptr<const Asset> clip;
        unsigned id;  // 0 while the clip is worked out
    };

    void WorkAhead(const std::vector<Voice>& voices);
    void Begin(const Voice& voice);
    bool TakeBuffer(Channel& channel, const Voice& voice);
    void Set(Channel& channel, const Voice& voice);
    void SetEffects(Channel& channel, const Voice& voice);
    /// Answers false once the voice has died away.
    bool LetEnd(Channel& channel);
    Buffer& BufferOf(const SoundClip& clip);
    void SetSurroundings(Surroundings surroundings);

    ALCcontext* context;
    ALCdevice* device;
    std::vector<Channel> channels;  // in the order of their voices' numbers
    std::vector<unsigned> idle;
    std::vector<unsigned> starting;  // in this frame; one by one, they would not keep in step
    /// Objects that have a loop which is still worked out. Their others wait for it: the voices of the music
    /// have to stay together.
    std::set<const SceneObject*> waiting;
    std::unordered_map<const SoundClip*, Buffer> buffers;
    std::unique_ptr<BufferFiller> filler;  // live
    uint64_t lastNumber = 0;
    bool hasEffects;
    unsigned filter = 0, reverb = 0, reverbSlot = 0;
    Surroundings surroundings = Surroundings::None;
};
