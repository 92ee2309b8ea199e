#pragma once
#include <cstdint>
#include <vector>

#include "platform/assets/Asset.h"

ENUM(Waveform, Sine, Triangle, Square, Saw, Noise)

/// One of the tones that a sound is mixed from.
struct Tone {
    Waveform wave = Waveform::Sine;
    float frequency = 440;   // Hz
    float endFrequency = 0;  // Hz, toward which it glides; 0: it stays
    float volume = 0.5f;
    float delay = 0;        // seconds
    float attack = 0.002f;  // seconds until it is loud
    float decay = 0;        // seconds in which it then fades away; 0: it lasts to the end
    float cutoff = 0;       // Hz, above which it is dulled; 0: not at all
    float thinned = 0;      // Hz, below which it is weakened; 0: not at all
    FIELDS(wave, frequency, endFrequency, volume, delay, attack, decay, cutoff, thinned)
};

/// A sound, described by its tones. The samples are worked out only where it can be heard.
///
/// The end of a loop leads into its beginning: its tones are tuned to fit, and neither fade nor glide.
class SoundClip : public Asset {
public:
    static constexpr int rate = 44100;  // samples a second

    SoundClip();
    ~SoundClip() override;
    /// All there are, so that they can be worked out before somebody plays them.
    static const std::vector<const SoundClip*>& All();

    float length = 0.2f;  // seconds
    bool loops = false;
    std::vector<Tone> tones;
    FIELDS(length, loops, tones)

    virtual std::vector<int16_t> Render() const;

protected:
    /// Its tones, played once, all higher by a factor, for as long as they sound.
    std::vector<float> MixAt(float pitch) const;
    static std::vector<int16_t> ToSamples(const std::vector<float>& mix);
};
