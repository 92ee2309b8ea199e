#include <fmt/core.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <filesystem>
#include <fstream>

#include "../Wishes.h"
#include "platform/assets/Assets.h"
#include "platform/sound/SoundClip.h"

// Tells how loud each sound is, what of it a phone's small speaker can play, and how long it takes to work it
// out. To be started from the project's folder.
//
//     build/game/bench/sounds of=sounds/music to=/tmp/sounds      also writes each as a file (WAV) to listen
//     to

namespace {

double Decibels(double power) { return 10 * std::log10(power + 1e-12); }

/// The share of the power above 400 Hz, as two filters in a row leave it.
double ShareAloud(const std::vector<int16_t>& samples) {
    const double share = 1 - std::exp(-2 * 3.14159265 * 400 / SoundClip::rate);
    double first = 0, second = 0, all = 1e-9, high = 0;
    for (const int16_t sample : samples) {
        first += share * (sample - first);
        second += share * (sample - first - second);
        const double left = sample - first - second;
        all += static_cast<double>(sample) * sample;
        high += left * left;
    }
    return high / all;
}

template <class Number>
void Put(std::ofstream& file, Number number) {
    file.write(reinterpret_cast<const char*>(&number), sizeof number);
}

void Write(const std::string& path, const std::vector<int16_t>& samples) {
    std::filesystem::create_directories(std::filesystem::path(path).parent_path());
    std::ofstream file(path, std::ios::binary);
    const auto size = static_cast<uint32_t>(samples.size() * 2);
    file << "RIFF", Put(file, size + 36), file << "WAVEfmt ", Put(file, 16u);
    Put<uint16_t>(file, 1), Put<uint16_t>(file, 1), Put(file, SoundClip::rate),
        Put(file, SoundClip::rate * 2);
    Put<uint16_t>(file, 2), Put<uint16_t>(file, 16), file << "data", Put(file, size);
    for (const int16_t sample : samples) Put(file, sample);
}

}  // namespace

int main(int count, char** arguments) {
    Wishes wishes(count, arguments);
    Assets::SetFolder("content");
    fmt::print("{:34} {:>7} {:>6} {:>6} {:>7} {:>9} {:>6}\n", "", "seconds", "dB", "peak", "offset",
               "> 400 Hz", "ms");
    for (const std::string& key : Assets::List(wishes["of"])) {
        const auto clip = std::dynamic_pointer_cast<SoundClip>(Assets::Load(key));
        if (!clip) continue;
        const auto begin = std::chrono::steady_clock::now();
        const std::vector<int16_t> samples = clip->Render();
        const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - begin;
        double sum = 0, power = 0, peak = 0;
        for (const int16_t sample : samples) {
            const double value = sample / 32768.0;
            sum += value, power += value * value, peak = std::max(peak, std::abs(value));
        }
        const double size = std::max<double>(1, static_cast<double>(samples.size()));
        fmt::print("{:34} {:7.1f} {:6.1f} {:6.2f} {:7.3f} {:8.0f}% {:6.0f}\n", key, clip->length,
                   Decibels(power / size), peak, sum / size, 100 * ShareAloud(samples), time.count());
        if (!wishes["to"].empty()) Write(wishes["to"] + "/" + key + ".wav", samples);
    }
}
