/*
 * Reads a script of timed touches, typing and keys, and plays it into Input. The constructor turns
 * lines into deeds and sorts them by time; Play has to be called again and again, and each call
 * does what is due. A tap, hold or drag spans several calls: next, isDown, from and to carry it
 * from one to the next, and the deeds after it wait until its finger is up.
 */
#include "platform/ui/TouchFile.h"

#include <algorithm>
#include <fstream>
#include <optional>
#include <sstream>

#include "platform/input/Input.h"
#include "platform/log/Log.h"
#include "platform/objects/World.h"
#include "platform/text/Letters.h"
#include "platform/time/Clock.h"
#include "platform/ui/Taps.h"

namespace {
constexpr int finger = 999;  // no real one
constexpr int recordedFinger = 998;
constexpr double tapLength = 0.05;

std::optional<TouchPhase> PhaseOf(std::string_view what) {
    if (what == "down") return TouchPhase::Began;
    if (what == "move") return TouchPhase::Moved;
    if (what == "up") return TouchPhase::Ended;
    return {};
}

/// "Alt+r" or "Alt+R": the keys that go down together. None when one of them has no such name.
std::vector<Key> ReadKeys(const std::string& text) {
    std::vector<Key> keys;
    std::istringstream names(text);
    for (std::string name; std::getline(names, name, '+');) {
        // A single character is taken as the key itself, in lower case; longer names are looked
        // up. "Alt+R" gives two keys.
        const std::optional<Key> key = name.size() == 1 ? Key(Text::ToLower(name)[0]) : EnumFrom<Key>(name);
        if (!key) return {};
        keys.push_back(*key);
    }
    return keys;
}

/// Two numbers, or nothing is taken from the line.
bool ReadPlace(std::istringstream& words, glm::vec2& place) {
    const auto start = words.tellg();
    if (words >> place.x >> place.y) return true;
    // The error has to be cleared first, since a failed stream refuses to seek.
    words.clear();
    words.seekg(start);
    return false;
}
}  // namespace

TouchFile::TouchFile(const std::string& path) {
    std::ifstream file(path);
    if (!file) Log::Error("{} can't be read", path);
    std::string line;
    for (int number = 1; std::getline(file, line); number++) {
        const size_t first = line.find_first_not_of(" \t\r");
        if (first == line.npos || line[first] == '#') continue;
        Deed deed;
        if (Read(line, deed)) {
            deeds.push_back(deed);
        } else {
            Log::Error(
                "{}:{}: expected a time and tap, hold, drag, type, key, down, move or up, found \"{}\"", path,
                number, line);
        }
    }
    // Play only ever looks at the next deed, so they must be in order. Deeds of the same time keep
    // their order in the file.
    std::stable_sort(deeds.begin(), deeds.end(),
                     [](const Deed& a, const Deed& b) { return a.time < b.time; });
}

bool TouchFile::Read(const std::string& line, Deed& deed) {
    std::istringstream words(line);
    std::string what;
    if (!(words >> deed.time >> what)) return false;
    if (what == "type") return static_cast<bool>(std::getline(words >> std::ws, deed.text));
    // The text is emptied once the keys are read from it, because Play takes a deed with text for
    // typing.
    if (what == "key")
        return words >> deed.text && !(deed.keys = ReadKeys(std::exchange(deed.text, ""))).empty();
    deed.phase = PhaseOf(what);
    if (deed.phase) return ReadPlace(words, deed.from);
    if (what != "tap" && what != "hold" && what != "drag") return false;
    // Either two numbers or the path of a widget; ReadPlace goes back when it finds no numbers, so
    // the path can be read from its start.
    if (!ReadPlace(words, deed.from) && !(words >> deed.widget)) return false;
    deed.to = deed.from;
    if (what == "drag" && !ReadPlace(words, deed.to)) return false;
    deed.length = tapLength;
    return what == "tap" || words >> deed.length;
}

bool TouchFile::Find(const Deed& deed, glm::vec2& from, glm::vec2& to) {
    // Places in the file are shares of the screen: 0.5 on a width of 1080 is 540 pixels.
    from = deed.from * Input::ScreenSize();
    to = deed.to * Input::ScreenSize();
    if (deed.widget.empty()) return true;
    const SceneObject* object = World::FindObject(deed.widget);
    const auto middle = object ? Taps::MiddleOf(*object) : std::nullopt;
    if (!middle) {
        Log::Error("There is no {} to press", deed.widget);
        return false;
    }
    from = *middle;
    // Taps and holds have equal ends, so the finger stays on the widget's middle; a drag keeps the
    // goal it was given.
    if (deed.to == deed.from) to = from;
    return true;
}

void TouchFile::Play() {
    const double now = Clock::RealTime();
    if (isDown) {
        // Play had already moved on to the next index when this deed began.
        const Deed& deed = deeds[next - 1];
        // Half a second into a drag of two seconds this is 0.25. A late call is held at 1, so the
        // finger ends exactly at the goal.
        const double share = std::min((now - deed.time) / deed.length, 1.0);
        const glm::vec2 place = glm::mix(from, to, static_cast<float>(share));
        isDown = share < 1;
        // Taps and holds never leave their start, so they send no moves.
        if (place != from) Input::TouchChanged(finger, TouchPhase::Moved, place);
        if (!isDown) Input::TouchChanged(finger, TouchPhase::Ended, place);
        return;
    }
    // All recorded touches that are due go out in one call, as several can share a frame. They use
    // a finger of their own.
    while (next < deeds.size() && now >= deeds[next].time && deeds[next].phase) {
        const Deed& deed = deeds[next++];
        Input::TouchChanged(recordedFinger, *deed.phase, deed.from * Input::ScreenSize());
    }
    if (next == deeds.size() || now < deeds[next].time) return;
    Deed& deed = deeds[next++];
    if (!deed.text.empty()) return Input::TextTyped(deed.text);
    // All keys go down before the first comes up, so that "Alt+r" is seen as a combination.
    for (const bool isDown : {true, false})
        for (const Key key : deed.keys) Input::KeyChanged(key, isDown);
    if (!deed.keys.empty()) return;
    // A widget that can't be found costs only this deed, as the index has already moved on.
    if (!Find(deed, from, to)) return;
    // The length counts from the real start: a tap due at 3.00 that begins at 3.02 lasts until
    // 3.07.
    deed.time = now;
    isDown = true;
    Input::TouchChanged(finger, TouchPhase::Began, from);
}
