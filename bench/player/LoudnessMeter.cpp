/*
 * Renders the game's voices through OpenAL loopback devices, one for the whole mix and one for
 * each kind of sound, and keeps the power that each frame had. Play works out how many samples a
 * frame is due, notes what the car does, and lets every ear hear the same count, so that an index
 * into moments also fits each ear's powers. Tell groups those powers by moment and prints them as
 * decibels, with a gated loudness and a peak.
 */
#include "LoudnessMeter.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/alc.h>
#include <AL/alext.h>
#include <fmt/core.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <numeric>

#include "core/parameters/GenericParameter.h"
#include "platform/injection/Container.h"
#include "platform/sound/speakers/Speakers.h"
#include "platform/time/Clock.h"

namespace {
constexpr int rate = 48000;
constexpr double lowest = 400, highest = 10000;  // Hz, that a phone's speaker plays

/// A sound is of the first kind whose text stands in its clip's key.
constexpr struct {
    const char *name, *key;
} kinds[] = {{"music", "sounds/music/"}, {"wind", "car/Wind"},      {"tyres", "car/Tyres"},
             {"exhaust", "car/Crackle"}, {"engine", "sounds/car/"}, {"interface", "UISounds/"},
             {"race", "sounds/race/"}};
constexpr const char* momentNames[] = {"rolls", "pulls", "holds", "race: rolls", "pulls", "holds"};

// A voice that fits no kind gets std::size(kinds), which no ear of a kind asks for, so it is heard
// only in the whole mix.
size_t KindOf(const Voice& voice) {
    const std::string key(voice.clip->Key());
    return std::ranges::find_if(kinds, [&](const auto& kind) { return key.find(kind.key) != key.npos; }) -
           std::begin(kinds);
}

size_t Moment() {
    const auto value = [](const char* name, auto type) {
        return Container::Root().Find<GenericParameter<decltype(type)>>(name)->Value();
    };
    const bool holdsSpeed = value("Speed", 0.0f) >= 0.98f * value("TargetSpeed", 0.0f);
    // An index into momentNames: with the throttle on, at 40 of a target speed of 50 and in a
    // race, it is 1 + 0 + 3 = 4, the second "pulls".
    return (value("CarThrottleInput", false) ? 1 + holdsSpeed : 0) + (value("RaceActive", false) ? 3 : 0);
}

struct Filter {
    double b0, b1, b2, a1, a2, first = 0, second = 0;
    double Next(double value) {
        const double result = b0 * value + first;
        // This needs the second that the last sample left, so it must come before the next line
        // replaces it.
        first = b1 * value - a1 * result + second;
        second = b2 * value - a2 * result;
        return result;
    }
};

Filter Pass(double frequency, double sharpness, bool isHigh) {
    const double turn = 2 * 3.14159265358979 * frequency / rate, cosine = std::cos(turn);
    const double width = std::sin(turn) / (2 * sharpness), sum = 1 + width;
    const double gain = (isHigh ? 1 + cosine : 1 - cosine) / 2 / sum;
    return {gain, isHigh ? -2 * gain : 2 * gain, gain, -2 * cosine / sum, (1 - width) / sum};
}

// The tiny addend keeps the logarithm finite: silence gives about -120.7.
double Decibels(double power) { return 10 * std::log10(power + 1e-12) - 0.691; }
}  // namespace

struct LoudnessMeter::Ear {
    ALCdevice* device = alcLoopbackOpenDeviceSOFT(nullptr);
    ALCcontext* context = nullptr;
    std::unique_ptr<Speakers> speakers;
    std::vector<double> onPhone, all;  // the power in each frame
    double peak = 0;

    Ear() {
        context = Speakers::NewLoopback(device, ALC_FLOAT_SOFT, rate);
        speakers = std::make_unique<Speakers>(context);
    }

    void Hear(const std::vector<Voice>& voices, Surroundings surroundings, int count) {
        // The ears take turns with one current context, so each must claim it before its speakers
        // play.
        alcMakeContextCurrent(context);
        speakers->Play(voices, surroundings);
        std::vector<float> samples(2 * count);
        alcRenderSamplesSOFT(device, samples.data(), count);
        double phone = 0, full = 0;
        for (size_t i = 0; i < samples.size(); i++) {
            double value = samples[i];
            peak = std::max(peak, std::abs(value));
            for (Filter& filter : loudness[i % 2]) value = filter.Next(value);
            // Taken between the two filter chains: full has the loudness weighting alone, phone
            // has the narrow band on top of it.
            full += value * value;
            for (Filter& filter : phones[i % 2]) value = filter.Next(value);
            phone += value * value;
        }
        // A frame of no samples still adds a power, 0, or the later ones would slip against
        // moments.
        onPhone.push_back(phone / std::max(count, 1));
        all.push_back(full / std::max(count, 1));
    }

    /// As broadcasters measure it: without the quiet parts.
    double Programme() const {
        constexpr size_t block = 24;  // frames, 0.4 s
        std::vector<double> blocks;
        // Blocks overlap by three quarters: 30 frames give two, from frames 0 and 6, and fewer
        // than 24 give none.
        for (size_t i = 0; i + block <= all.size(); i += block / 4)
            blocks.push_back(std::accumulate(&all[i], &all[i] + block, 0.0) / block);
        const auto meanAbove = [&](double least) {
            double sum = 0, count = 0;
            for (const double power : blocks)
                if (Decibels(power) > least) sum += power, count++;
            return Decibels(sum / std::max(count, 1.0));
        };
        // Two gates: if the blocks above -70 average -20, only those above -30 make the result.
        return meanAbove(meanAbove(-70) - 10);
    }

private:
    // ITU-R BS.1770, at 48 kHz.
    static constexpr Filter head{1.53512485958697, -2.69169618940638, 1.19839281085285, -1.69065929318241,
                                 0.73248077421585};
    static constexpr Filter rumble{1, -2, 1, -1.99004745483398, 0.99007225036621};
    std::array<Filter, 2> loudness[2] = {{head, rumble}, {head, rumble}};
    std::array<Filter, 4> phones[2] = {Phone(), Phone()};
    static std::array<Filter, 4> Phone() {
        // Two second-order passes with these sharpnesses make a fourth-order Butterworth slope at
        // each end of the band.
        return {Pass(lowest, 0.54, true), Pass(lowest, 1.31, true), Pass(highest, 0.54, false),
                Pass(highest, 1.31, false)};
    }
};

LoudnessMeter::LoudnessMeter() {
    for (size_t i = 0; i <= std::size(kinds); i++) ears.push_back(std::make_unique<Ear>());
}
LoudnessMeter::~LoudnessMeter() = default;

void LoudnessMeter::Play(const std::vector<Voice>& voices, Surroundings surroundings) {
    // The fraction is carried on: 0.0167 s is 801.6 samples, of which 801 are rendered now and 0.6
    // wait for the next frame.
    due += Clock::UnscaledDelta() * rate;
    const int count = static_cast<int>(due);
    due -= count;
    moments.push_back(Moment());
    ears[0]->Hear(voices, surroundings, count);
    for (size_t kind = 0; kind < std::size(kinds); kind++) {
        std::vector<Voice> own;
        std::ranges::copy_if(voices, std::back_inserter(own),
                             [&](const Voice& voice) { return KindOf(voice) == kind; });
        // Called even when no voice is of this kind, so that every ear has as many frames as
        // moments.
        ears[kind + 1]->Hear(own, surroundings, count);
    }
}

void LoudnessMeter::Tell() const {
    fmt::print("{:10}", "LUFS");
    for (const char* moment : momentNames) fmt::print("{:>12}", moment);
    fmt::print("{:>12}{:>8}\n", "full range", "peak");
    for (size_t i = 0; i < ears.size(); i++) {
        fmt::print("{:10}", i == 0 ? "all" : kinds[i - 1].name);
        for (size_t moment = 0; moment < std::size(momentNames); moment++) {
            double sum = 0, count = 0;
            for (size_t frame = 0; frame < moments.size(); frame++)
                if (moments[frame] == moment) sum += ears[i]->onPhone[frame], count++;
            // Powers are averaged before the logarithm: 0.01 and 0.03 give 0.02, thus -17.7. A
            // moment that never came, or was silent, shows a dash.
            sum > 0 ? fmt::print("{:12.1f}", Decibels(sum / count)) : fmt::print("{:>12}", "-");
        }
        fmt::print("{:12.1f}{:8.2f}\n", ears[i]->Programme(), ears[i]->peak);
    }
}
