/*
 * Renders the voices through a loopback device and appends the samples to a WAV file, for each
 * call as many as its frame lasts. The constructor writes a head with size 0 to keep its place,
 * and the destructor writes over it with the final size.
 */
#include "platform/sound/speakers/SoundRecorder.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/alc.h>
#include <AL/alext.h>

#include <cstring>

#include "platform/log/Log.h"
#include "platform/sound/speakers/Speakers.h"
#include "platform/time/Clock.h"

namespace {
constexpr int rate = SoundClip::rate, bytes = 4;  // of both channels

template <class Number>
std::string Raw(Number number) {
    std::string text(sizeof number, '\0');
    std::memcpy(text.data(), &number, sizeof number);
    return text;
}
}  // namespace

SoundRecorder::SoundRecorder(const std::string& path)
    : path(path), file(path, std::ios::binary), device(alcLoopbackOpenDeviceSOFT(nullptr)) {
    WriteHead();
    // The speakers close the device when they end.
    speakers = std::make_unique<Speakers>(Speakers::NewLoopback(device, ALC_SHORT_SOFT, rate));
}

SoundRecorder::~SoundRecorder() {
    file.seekp(0);
    WriteHead();
    if (!file.flush()) Log::Error("Cannot write {}", path);
}

void SoundRecorder::WriteHead() {
    // The first size leaves out its own 8 bytes: a head of 44 less 8 is 36.
    file << "RIFF" + Raw(size + 36) + "WAVEfmt " + Raw(16u) + Raw<uint16_t>(1) + Raw<uint16_t>(2) +
                Raw<uint32_t>(rate) + Raw<uint32_t>(rate * bytes) + Raw<uint16_t>(bytes) + Raw<uint16_t>(16) +
                "data" + Raw(size);
}

void SoundRecorder::Play(const std::vector<Voice>& voices, Surroundings surroundings) {
    speakers->Play(voices, surroundings);
    due += Clock::UnscaledDelta() * rate;
    // The fraction is carried over: 1/64 s is 689.0625 samples, so 16 such frames give one more.
    const int count = static_cast<int>(due);
    due -= count;
    samples.resize(static_cast<size_t>(count) * bytes);
    alcRenderSamplesSOFT(device, samples.data(), count);
    file << samples;
    size += static_cast<uint32_t>(samples.size());
}
