/*
 * Matches the voices of each frame with OpenAL sources. Play updates the channels whose voices are
 * still there, fades out the others and begins voices with numbers it has not seen; the sources of
 * ended channels are used again. Buffers are shared by all voices of a clip and kept until the
 * clip is gone. Live, a BufferFiller makes them ahead and loops wait for theirs; otherwise they
 * are rendered on the spot.
 */
#include "platform/sound/speakers/Speakers.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <AL/efx-presets.h>
#include <AL/efx.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <string>
#include <utility>

#include "platform/sound/AudioSource.h"
#include "platform/time/Clock.h"

namespace {
constexpr int fadeFrames = 4;       // by then the device has turned a sound down
constexpr float lastMoment = 0.1f;  // seconds at its end in which a sound is left to end by itself
constexpr float lateEntry = 1;      // seconds in which a loop that had to wait comes in

// The enum's value is the index, so the presets have to stand in its order.
const EFXEAXREVERBPROPERTIES& ReverbOf(Surroundings surroundings) {
    static constexpr EFXEAXREVERBPROPERTIES reverbs[] = {
        EFX_REVERB_PRESET_GENERIC,     EFX_REVERB_PRESET_ROOM,           EFX_REVERB_PRESET_PARKINGLOT,
        EFX_REVERB_PRESET_CONCERTHALL, EFX_REVERB_PRESET_DRIVING_TUNNEL, EFX_REVERB_PRESET_CITY,
        EFX_REVERB_PRESET_FOREST,      EFX_REVERB_PRESET_MOUNTAINS};
    return reverbs[static_cast<int>(surroundings)];
}

/// How loud a low-pass filter with this cutoff leaves 5 kHz, by which the device is told.
float TrebleOf(float cutoff) {
    // A cutoff of 5000 gives 0.71, one of 2500 gives 1 / sqrt(5), about 0.45. With 0 the ratio is
    // infinite, but it is not used.
    const float ratio = 5000 / cutoff;
    return cutoff > 0 ? 1 / std::sqrt(1 + ratio * ratio) : 1;
}

int StateOf(unsigned source) {
    int state = 0;
    alGetSourcei(source, AL_SOURCE_STATE, &state);
    return state;
}

/// Where there can't be a device, asking for one makes the sound libraries fill the log.
bool MayHaveSound() {
    // A driver or server that was chosen by hand may need neither of the places looked at below.
    for (const char* chosen : {"ALSOFT_DRIVERS", "PULSE_SERVER"}) {
        if (std::getenv(chosen)) return true;
    }
    const char* session = std::getenv("XDG_RUNTIME_DIR");
    std::error_code error;  // the session may be another user's
    return std::filesystem::exists("/dev/snd", error) ||
           (session && std::filesystem::exists(std::string(session) + "/pulse", error));
}
}  // namespace

std::unique_ptr<Speakers> Speakers::Open() {
    ALCdevice* device = MayHaveSound() ? alcOpenDevice(nullptr) : nullptr;
    if (ALCcontext* context = device ? alcCreateContext(device, nullptr) : nullptr) {
        return std::make_unique<Speakers>(context, true);
    }
    return nullptr;
}

ALCcontext* Speakers::NewLoopback(ALCdevice* device, int sampleType, int rate) {
    const int format[] = {
        ALC_FORMAT_TYPE_SOFT, sampleType, ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FREQUENCY, rate, 0};
    return alcCreateContext(device, format);
}

Speakers::Speakers(ALCcontext* context, bool isLive)
    : context(context), device(alcGetContextsDevice(context)) {
    // The calls below that make filters and effects work on the current context, so this comes
    // first.
    alcMakeContextCurrent(context);
    if (isLive) filler = std::make_unique<BufferFiller>(context);
    alDistanceModel(AL_NONE);  // voices come with their volume
    hasEffects = alcIsExtensionPresent(device, ALC_EXT_EFX_NAME);
    // Without effects the ids stay 0, and SetEffects and SetSurroundings do nothing.
    if (!hasEffects) return;
    alGenFilters(1, &filter);
    alFilteri(filter, AL_FILTER_TYPE, AL_FILTER_LOWPASS);
    alGenEffects(1, &reverb);
    alEffecti(reverb, AL_EFFECT_TYPE, AL_EFFECT_REVERB);
    alGenAuxiliaryEffectSlots(1, &reverbSlot);
}

Speakers::~Speakers() {
    // The filler's thread uses the context, so it has to be joined before the context is
    // destroyed, and that before the device is closed.
    filler.reset();
    // Other speakers may have made theirs current since.
    if (alcGetCurrentContext() == context) alcMakeContextCurrent(nullptr);
    alcDestroyContext(context);
    alcCloseDevice(device);
}

bool Speakers::AreConnected() const {
    // If the device doesn't answer, it counts as connected.
    int connected = 1;
    alcGetIntegerv(device, ALC_CONNECTED, 1, &connected);
    return connected;
}

void Speakers::Pause(bool paused) { (paused ? alcDevicePauseSOFT : alcDeviceResumeSOFT)(device); }

void Speakers::Play(const std::vector<Voice>& voices, Surroundings newSurroundings) {
    // This has to precede Set and Begin, which ask `waiting` whether a loop may start.
    if (filler) WorkAhead(voices);
    alcSuspendContext(context);  // all changes of a frame are heard together
    SetSurroundings(newSurroundings);
    auto voice = voices.begin();
    // One pass over both lists, so the voices must ascend by number as the channels do. With
    // channels 3, 5, 8 and voices 3, 8, 9, it sets 3 and 8, lets 5 end, and leaves 9 to the loop
    // below.
    std::erase_if(channels, [&](Channel& channel) {
        while (voice != voices.end() && voice->number < channel.number) ++voice;
        if (voice != voices.end() && voice->number == channel.number) {
            Set(channel, *voice);
            return false;
        }
        // A channel that is still fading stays in the list and is asked again in the next frame.
        if (LetEnd(channel)) return false;
        idle.push_back(channel.source);
        return true;
    });
    for (voice = voices.begin(); voice != voices.end(); ++voice) {
        // Lower numbers had their turn in an earlier frame. A voice that got no source then, or
        // whose channel has ended, does not begin again.
        if (voice->number > lastNumber) Begin(*voice);
    }
    if (!starting.empty()) alSourcePlayv(static_cast<int>(starting.size()), starting.data());
    starting.clear();
    alcProcessContext(context);
}

void Speakers::WorkAhead(const std::vector<Voice>& voices) {
    for (const auto& [clip, id] : filler->TakeFilled()) {
        // The entry is still there: the filler holds the clip from Add until now, so BufferOf
        // can't have removed it as expired.
        Buffer& buffer = buffers.at(clip.get());
        if (buffer.id)
            alDeleteBuffers(1, &id);  // somebody couldn't wait for it
        else
            buffer.id = id;
    }
    // Called for its side effect: a clip it doesn't know yet is ordered from the filler.
    for (const SoundClip* clip : SoundClip::All()) BufferOf(*clip);
    waiting.clear();
    for (const Voice& voice : voices) {
        if (voice.loop && !BufferOf(*voice.clip).id) waiting.insert(&voice.source->Object());
    }
}

void Speakers::Begin(const Voice& voice) {
    lastNumber = voice.number;
    if (idle.empty()) {
        unsigned source = 0;
        alGenSources(1, &source);
        if (!source) return;  // more than 250 sounds at once: nobody misses this one
        // The position is then a direction from the listener, who never has to be moved.
        alSourcei(source, AL_SOURCE_RELATIVE, AL_TRUE);
        idle.push_back(source);
    }
    Channel channel{.source = idle.back(), .number = voice.number, .clip = voice.clip};
    idle.pop_back();
    // If the voice has to wait, the channel is kept all the same, and Set tries again in each
    // frame.
    Set(channel, voice);
    channels.push_back(std::move(channel));
}

/// Answers false while it has to wait. Only loops do; what is played once belongs to its moment.
bool Speakers::TakeBuffer(Channel& channel, const Voice& voice) {
    if (voice.loop && waiting.contains(&voice.source->Object())) return false;
    Buffer& buffer = BufferOf(*voice.clip);
    // What is played once is rendered here, in the middle of the frame, if the filler has not
    // delivered it. The filler's own buffer is then deleted in WorkAhead.
    if (!buffer.id) buffer.id = BufferFiller::Fill(*voice.clip);
    // It starts where the voice is by now: a time of 1.5 s is sample 66150.
    alSourcei(channel.source, AL_BUFFER, static_cast<int>(buffer.id));
    // Between two samples, it would be duller for as long as it plays.
    alSourcei(channel.source, AL_SAMPLE_OFFSET, static_cast<int>(voice.time * SoundClip::rate));
    return channel.hasBuffer = true;
}

void Speakers::Set(Channel& channel, const Voice& voice) {
    if (!channel.hasBuffer && !TakeBuffer(channel, voice)) {
        // From here it fades in once the buffer is there.
        channel.presence = 0;
        return;
    }
    const unsigned source = channel.source;
    // A channel that never waited has 1 and stays there. After a wait it climbs from 0, in 60
    // frames of 1/60 s each.
    channel.presence = std::min(channel.presence + Clock::UnscaledDelta() / lateEntry, 1.0f);
    alSourcef(source, AL_GAIN, voice.paused ? 0 : voice.volume * channel.presence);
    alSourcef(source, AL_PITCH, voice.pitch);
    // OpenAL's listener looks along negative z, so a positive z of the voice lies ahead.
    alSource3f(source, AL_POSITION, voice.direction.x, voice.direction.y, -voice.direction.z);
    if (channel.loop != voice.loop) alSourcei(source, AL_LOOPING, voice.loop);
    channel.loop = voice.loop;
    SetEffects(channel, voice);

    if (voice.paused) {
        // The gain is 0 from the first quiet frame, and the fourth pauses the source. The count
        // goes on rising, so this happens once for each pause. If the voice resumes earlier, the
        // source is still playing and needs no new start.
        if (++channel.quietFrames == fadeFrames) alSourcePause(source);
        return;
    }
    channel.quietFrames = 0;
    // A sound that is to loop after all may have come to its end a moment before.
    const int state = StateOf(source);
    // What is played once and has stopped is not started again, even while its voice is still
    // listed.
    if (state == AL_INITIAL || state == AL_PAUSED || (state == AL_STOPPED && voice.loop))
        starting.push_back(source);
}

void Speakers::SetEffects(Channel& channel, const Voice& voice) {
    if (!hasEffects) return;
    // A new channel holds -1, so its first frame sets both filters, whatever the source was used
    // for before.
    if (channel.cutoff != voice.cutoff) {
        channel.cutoff = voice.cutoff;
        // One filter serves all sources, since a source copies its values when it is attached.
        // Both gains are set each time, because the other branch leaves different ones behind.
        alFilterf(filter, AL_LOWPASS_GAIN, 1);
        alFilterf(filter, AL_LOWPASS_GAINHF, TrebleOf(voice.cutoff));
        alSourcei(channel.source, AL_DIRECT_FILTER, static_cast<int>(filter));
    }
    if (channel.reverb != voice.reverb) {
        channel.reverb = voice.reverb;
        alFilterf(filter, AL_LOWPASS_GAIN, std::clamp(voice.reverb, 0.0f, 1.0f));
        alFilterf(filter, AL_LOWPASS_GAINHF, 1);
        // Without reverb the source is taken off the slot altogether.
        const auto slot = static_cast<int>(voice.reverb > 0 ? reverbSlot : AL_EFFECTSLOT_NULL);
        alSource3i(channel.source, AL_AUXILIARY_SEND_FILTER, slot, 0, static_cast<int>(filter));
    }
}

// Called once a frame for a channel whose voice is gone. One that isn't playing, because it has
// stopped, is paused or never started, is released at once; another is first turned down.
bool Speakers::LetEnd(Channel& channel) {
    float time = 0;
    alGetSourcef(channel.source, AL_SEC_OFFSET, &time);
    const bool isOver = StateOf(channel.source) != AL_PLAYING;
    // A clip of 2 s that is past 1.9 s plays to its end at its own volume. Once the fade has
    // begun, this no longer applies.
    const bool endsByItself =
        !channel.loop && channel.quietFrames == 0 && time > channel.clip->length - lastMoment;
    if (!isOver && endsByItself) return true;
    alSourcef(channel.source, AL_GAIN, 0);
    // Three calls keep the silent source running, and the fourth stops it.
    if (!isOver && ++channel.quietFrames < fadeFrames) return true;
    // The source goes back as good as new. Rewound, it is in the state from which Set starts it,
    // and a playing source would refuse another buffer.
    alSourceRewind(channel.source);
    // A buffer can't be deleted while a source holds it.
    alSourcei(channel.source, AL_BUFFER, 0);
    // A new channel takes it that looping is off, and Set tells the source only of changes.
    alSourcei(channel.source, AL_LOOPING, AL_FALSE);
    return false;
}

Speakers::Buffer& Speakers::BufferOf(const SoundClip& clip) {
    const auto found = buffers.find(&clip);
    // A new clip may stand at the address of one that is gone. The weak pointer tells them apart.
    if (found != buffers.end() && !found->second.clip.expired()) return found->second;
    // Buffers of vanished clips are cleared away only here, when a clip without an entry turns up.
    std::erase_if(buffers, [](const auto& entry) {
        if (!entry.second.clip.expired()) return false;
        alDeleteBuffers(1, &entry.second.id);
        return true;
    });
    // The clip has to belong to a shared_ptr, or shared_from_this throws.
    if (filler) filler->Add(std::static_pointer_cast<const SoundClip>(clip.shared_from_this()));
    // With a filler the id stays 0 until WorkAhead or TakeBuffer enters one. The entry itself
    // keeps the clip from being ordered twice.
    return buffers[&clip] = {clip.weak_from_this(), filler ? 0 : BufferFiller::Fill(clip)};
}

void Speakers::SetSurroundings(Surroundings newSurroundings) {
    if (!hasEffects || surroundings == newSurroundings) return;
    surroundings = newSurroundings;
    const EFXEAXREVERBPROPERTIES& from = ReverbOf(surroundings);
    const struct {
        ALenum property;
        float value;
    } values[] = {{AL_REVERB_DENSITY, from.flDensity},
                  {AL_REVERB_DIFFUSION, from.flDiffusion},
                  {AL_REVERB_GAIN, from.flGain},
                  {AL_REVERB_GAINHF, from.flGainHF},
                  {AL_REVERB_DECAY_TIME, from.flDecayTime},
                  {AL_REVERB_DECAY_HFRATIO, from.flDecayHFRatio},
                  {AL_REVERB_REFLECTIONS_GAIN, from.flReflectionsGain},
                  {AL_REVERB_REFLECTIONS_DELAY, from.flReflectionsDelay},
                  {AL_REVERB_LATE_REVERB_GAIN, from.flLateReverbGain},
                  {AL_REVERB_LATE_REVERB_DELAY, from.flLateReverbDelay},
                  {AL_REVERB_AIR_ABSORPTION_GAINHF, from.flAirAbsorptionGainHF}};
    for (const auto& [property, value] : values) alEffectf(reverb, property, value);
    // The slot holds a copy of the effect, so new values are heard only once it is attached again.
    alAuxiliaryEffectSloti(reverbSlot, AL_EFFECTSLOT_EFFECT, static_cast<int>(reverb));
}
