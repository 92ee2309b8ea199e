/*
 * Makes the samples of a clip from its tones. Render adds the tones into one float mix, with
 * AddTone for clips that end and AddLoop for clips that go round, and ToSamples turns the sum into
 * 16-bit samples. WaveAt gives the raw wave, BandPass narrows its band and, outside of loops,
 * Loudness shapes it over time. MixAt gives the tones at another pitch, not yet clamped, so that
 * its results can still be added up.
 */
#include "platform/sound/SoundClip.h"

#include <algorithm>
#include <cmath>

#include "platform/data/Registry.h"
#include "platform/random/Random.h"

REGISTER(SoundClip)

namespace {
constexpr double pi = 3.14159265358979;
constexpr float lastFade = 0.005f;  // seconds, so that no sound ends with a click

std::vector<const SoundClip*>& Clips() {
    static auto& clips = *new std::vector<const SoundClip*>;  // outlives every static object that holds one
    return clips;
}

/// Smooths the jump of a wave at the start of its cycle, which would sound harsh. `step` is the part of a
/// cycle that one sample takes.
float JumpCorrection(double phase, double step) {
    // A saw shows the effect: at phase 0 its -1 is raised by 1, and just before phase 1 its value
    // near 1 is lowered by nearly 1, so both sides meet at 0.
    if (phase < step) {
        const double x = phase / step - 1;
        return static_cast<float>(-x * x);
    }
    if (phase > 1 - step) {
        const double x = (phase - 1) / step + 1;
        return static_cast<float>(x * x);
    }
    return 0;
}

/// From -1 to 1, for a phase from 0 to 1.
float WaveAt(Waveform wave, double phase, double step, Random& noise) {
    const auto value = static_cast<float>(phase);
    switch (wave) {
        case Waveform::Sine:
            return static_cast<float>(std::sin(2 * pi * phase));
        case Waveform::Triangle:
            return 1 - 4 * std::abs(std::fmod(value + 0.25f, 1.0f) - 0.5f);
        case Waveform::Square:
            // A square jumps twice a cycle, up at 0 and down at 0.5, so the second correction
            // comes half a cycle later with the opposite sign.
            return (value < 0.5f ? 1.0f : -1.0f) + JumpCorrection(phase, step) -
                   JumpCorrection(std::fmod(phase + 0.5, 1), step);
        case Waveform::Saw:
            return 2 * value - 1 - JumpCorrection(phase, step);
        case Waveform::Noise:
            return noise.Range(-1.0f, 1.0f);
    }
    return 0;
}

// The part of the way to its input that a filter goes in one sample. A cutoff of 0 gives 0, with
// which the lower filters take nothing away.
float ShareOf(float cutoff) { return 1 - std::exp(static_cast<float>(-2 * pi) * cutoff / SoundClip::rate); }

/// Two filters in a row above the tone's band, 12 dB an octave, and two below it.
struct BandPass {
    explicit BandPass(const Tone& tone)
        : upper(tone.cutoff > 0 ? ShareOf(tone.cutoff) : 1), lower(ShareOf(tone.thinned)) {}
    float Next(float value) {
        first += upper * (value - first);
        second += upper * (first - second);
        third += lower * (second - third);
        fourth += lower * (second - third - fourth);
        return second - third - fourth;
    }
    float upper, lower, first = 0, second = 0, third = 0, fourth = 0;
};

float Loudness(const Tone& tone, float time, float left) {
    float loudness = tone.attack > 0 ? std::min(time / tone.attack, 1.0f) : 1;
    // Falls to a thousandth in `decay` seconds after the attack: with a decay of 2, one second
    // leaves 0.001^0.5, about 0.03.
    if (tone.decay > 0) loudness *= std::pow(0.001f, std::max(time - tone.attack, 0.0f) / tone.decay);
    return loudness * std::min(left / lastFade, 1.0f);
}

void AddTone(const Tone& tone, float length, std::vector<float>& mix) {
    const auto begin = static_cast<size_t>(std::max(tone.delay, 0.0f) * SoundClip::rate);
    if (begin >= mix.size()) return;
    const auto count = static_cast<double>(mix.size() - begin);
    double step = tone.frequency / SoundClip::rate;
    // The factor is applied once a sample, so `count` of them take the frequency the whole way;
    // from 880 to 440 they multiply to 0.5.
    const double glide = tone.endFrequency > 0 ? std::pow(tone.endFrequency / tone.frequency, 1 / count) : 1;
    Random noise(1);
    BandPass filter(tone);
    double phase = 0;
    for (size_t i = begin; i < mix.size(); i++) {
        const float time = static_cast<float>(i - begin) / SoundClip::rate;
        const float value = filter.Next(WaveAt(tone.wave, phase, step, noise));
        mix[i] +=
            value * tone.volume * Loudness(tone, time, length - static_cast<float>(i) / SoundClip::rate);
        phase += step;
        if (phase >= 1) phase -= 1;
        // Half a cycle a sample is the highest frequency that samples can carry, so a rising glide
        // stops there.
        step = std::min(step * glide, 0.5);
    }
}

// Delay, attack, decay and end frequency play no part here, for a loop has to sound the same in
// each round.
void AddLoop(const Tone& tone, float length, std::vector<float>& mix) {
    // Whole cycles let the end meet the beginning: 440.3 Hz for 2 s would be 880.6 cycles and
    // becomes 881.
    const double cycles = std::max(std::round(tone.frequency * length), 1.0f);
    const double step = cycles / static_cast<double>(mix.size());
    Random noise(1);
    std::vector<float> wave(mix.size());
    for (size_t i = 0; i < wave.size(); i++)
        wave[i] = WaveAt(tone.wave, std::fmod(step * static_cast<double>(i), 1), step, noise);
    BandPass filter(tone);
    // The first round only brings the filter to where it is at the end of the loop.
    for (const float value : wave) filter.Next(value);
    for (size_t i = 0; i < wave.size(); i++) mix[i] += tone.volume * filter.Next(wave[i]);
}
}  // namespace

SoundClip::SoundClip() { Clips().push_back(this); }
SoundClip::~SoundClip() { std::erase(Clips(), this); }
const std::vector<const SoundClip*>& SoundClip::All() { return Clips(); }

std::vector<int16_t> SoundClip::Render() const {
    std::vector<float> mix(static_cast<size_t>(std::max(length, 0.0f) * rate));
    for (const Tone& tone : tones) (loops ? AddLoop : AddTone)(tone, length, mix);
    return ToSamples(mix);
}

std::vector<float> SoundClip::MixAt(float pitch) const {
    float end = 0;
    for (const Tone& tone : tones) end = std::max(end, tone.delay + tone.attack + tone.decay);
    std::vector<float> mix(static_cast<size_t>(end * rate));
    // A copy, so the clip's own tones keep their frequencies. An end frequency of 0 stays 0 and
    // still means no glide.
    for (Tone tone : tones) {
        tone.frequency *= pitch;
        tone.endFrequency *= pitch;
        AddTone(tone, end, mix);
    }
    return mix;
}

std::vector<int16_t> SoundClip::ToSamples(const std::vector<float>& mix) {
    std::vector<int16_t> samples;
    samples.reserve(mix.size());
    // Clamping comes before scaling, as a sum of tones may pass 1 and would not fit 16 bits: 1.5
    // becomes 32767.
    for (const float value : mix)
        samples.push_back(static_cast<int16_t>(std::lround(std::clamp(value, -1.0f, 1.0f) * 32767)));
    return samples;
}
