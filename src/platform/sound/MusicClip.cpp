/*
 * Turns the written bars into notes, and the notes into one looping mix. Read works out where each
 * note begins and how its pitch relates to A4; Render then has MixAt make the sound of each
 * distinct pitch and adds it wherever such a note begins. Read has to come first, since Render
 * uses the notes it leaves behind.
 */
#include "platform/sound/MusicClip.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <optional>
#include <sstream>

#include "platform/data/DataReader.h"
#include "platform/data/Registry.h"
#include "platform/random/Random.h"

REGISTER(MusicClip)

namespace {
/// "A4" is 1, "A5" is 2, "A#4" a little more than 1.
std::optional<float> PitchOf(const std::string& note) {
    // Counted from A, while octave numbers change at C: the C of an octave lies nine semitones
    // below its A.
    static const std::map<std::string, int> semitones = {{"C", -9},  {"C#", -8}, {"D", -7},  {"D#", -6},
                                                         {"E", -5},  {"F", -4},  {"F#", -3}, {"G", -2},
                                                         {"G#", -1}, {"A", 0},   {"A#", 1},  {"B", 2}};
    if (note.empty() || note.back() < '0' || note.back() > '8') return {};
    const auto found = semitones.find(note.substr(0, note.size() - 1));
    if (found == semitones.end()) return {};
    // "C5" is one octave up and nine semitones down: 2^(1 - 9/12), about 1.19.
    return std::exp2(static_cast<float>(note.back() - '4') + static_cast<float>(found->second) / 12);
}

std::vector<std::string> Split(const std::string& text, char separator) {
    std::vector<std::string> parts;
    std::istringstream stream(text);
    for (std::string part; std::getline(stream, part, separator);)
        if (!part.empty()) parts.push_back(part);
    return parts;
}
}  // namespace

void MusicClip::Read(const Json& content, DataReader& reader) {
    Asset::Read(content, reader);
    loops = true;
    length = static_cast<float>(bars.size() * barSamples) / rate;
    for (size_t bar = 0; bar < bars.size(); bar++) {
        const std::vector<std::string> steps = Split(bars[bar], ' ');
        for (size_t step = 0; step < steps.size(); step++) {
            if (steps[step] == ".") continue;
            for (const std::string& note : Split(steps[step], '+')) {
                // Steps divide their own bar evenly: with four of them, the last step of the
                // second bar begins at 123480 + 3 * 123480 / 4 = 216090.
                if (const auto pitch = PitchOf(note))
                    notes.push_back({bar * barSamples + step * barSamples / steps.size(), *pitch});
                else
                    reader.Note(content, "there is no note " + note);
            }
        }
    }
}

std::vector<int16_t> MusicClip::Render() const {
    std::vector<float> mix(bars.size() * barSamples);
    std::map<float, std::vector<float>> sounds;  // of each pitch
    // A fixed seed gives the same strengths at each rendering.
    Random touch(1);
    for (const Note& note : notes) {
        std::vector<float>& sound = sounds[note.pitch];
        if (sound.empty()) sound = MixAt(note.pitch);
        const float strength = 1 - touch.Range(0.0f, lively);
        size_t place = note.begin;
        for (const float value : sound) {
            mix[place] += strength * value;
            // What rings past the last bar goes on at the start, several times round if it is long
            // enough.
            if (++place == mix.size()) place = 0;
        }
    }
    return ToSamples(mix);
}
