#include "driving/effects/EngineClip.h"

#include <algorithm>
#include <cmath>

#include "platform/data/Registry.h"
#include "platform/random/Random.h"

REGISTER(EngineClip)

namespace {
constexpr float wantedLength = 1.6f;  // seconds; in a shorter loop the ear would find the same bangs again
constexpr float loudness = 0.16f;     // mean, so that all bands are alike
constexpr float pi = 3.14159265f;

float CycleOf(const EngineClip& clip) { return 120 / clip.rpm; }  // seconds; two turns
}  // namespace

void EngineClip::Read(const Json& content, DataReader& reader) {
    Asset::Read(content, reader);
    rpm = std::max(rpm, 100.0f);
    cylinders = std::clamp(cylinders, 1, 16);
    loops = true;
    length = CycleOf(*this) * std::round(std::max(wantedLength / CycleOf(*this), 1.0f));
}

std::vector<int16_t> EngineClip::Render() const {
    Random random(7);
    std::vector<float> mix(static_cast<size_t>(length * rate));
    const int cycles = static_cast<int>(std::lround(length / CycleOf(*this)));
    std::vector<float> characters(cylinders);
    for (float& character : characters) character = random.Range(-1.0f, 1.0f);

    // What an exhaust makes of a bang: a low thump, tones above it, and hiss. A phone's speaker plays only
    // the upper two. All bangs of a clip are alike, but for their strength and the hiss.
    std::vector<float> tones(static_cast<size_t>(0.06f * rate)), hissing(tones.size());
    for (size_t i = 0; i < tones.size(); i++) {
        const float time = static_cast<float>(i) / rate;
        const float thump = std::exp(-55 * time) * std::sin(2 * pi * 78 * time);
        const float tone = std::exp(-90 * time) * std::sin(2 * pi * 210 * time);
        const float rasp = std::exp(-100 * time) * std::sin(2 * pi * 540 * time);
        const float edge = std::exp(-140 * time) * std::sin(2 * pi * 930 * time);
        tones[i] = 0.35f * thump + (0.2f + 0.05f * load) * tone + (0.6f + 0.3f * load) * rasp +
                   (0.35f + 0.6f * load) * edge;
        hissing[i] = 1.2f * load * std::exp(-160 * time);
    }
    const auto bang = [&](size_t begin, float strength) {
        float hiss = 0;
        for (size_t i = 0; i < tones.size(); i++) {
            hiss += 0.25f * (random.Range(-1.0f, 1.0f) - hiss);
            mix[(begin + i) % mix.size()] += strength * (tones[i] + hissing[i] * hiss);
        }
    };
    for (int cycle = 0; cycle < cycles; cycle++) {
        for (int cylinder = 0; cylinder < cylinders; cylinder++) {
            const float character = characters[cylinder] * uneven;
            const float turn = static_cast<float>(cycle) + (static_cast<float>(cylinder) + 0.3f * character) /
                                                               static_cast<float>(cylinders);
            const float strength = 1 + character + random.Range(-0.08f, 0.08f);
            bang(static_cast<size_t>(std::max(turn, 0.0f) * CycleOf(*this) * rate), strength);
        }
    }

    // Not brighter than a muffler lets through. The first round brings the filter to where it ends.
    const float share = 1 - std::exp(-2 * pi * (1400 + 3600 * load) / rate);
    float first = 0, second = 0;
    double sum = 0, power = 0;
    for (const bool isHeard : {false, true}) {
        for (float& value : mix) {
            first += share * (value - first);
            second += share * (first - second);
            if (isHeard) value = second, sum += second, power += second * second;
        }
    }
    const double size = static_cast<double>(mix.size()), mean = sum / size;
    const double gain = loudness / std::sqrt(power / size - mean * mean + 1e-9);
    for (float& value : mix) value = static_cast<float>(std::tanh((value - mean) * gain));
    return ToSamples(mix);
}
