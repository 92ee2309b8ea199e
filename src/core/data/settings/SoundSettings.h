#pragma once
#include <string>
#include <vector>

#include "platform/data/Fields.h"

namespace Scriptables {

/// How a sound of the user interface is played.
struct SoundSettings {
    std::string soundKey;  // of the clip, in the group of these sounds
    float volume = 1;
    float delay = 0;  // seconds
    bool loop = false;
    std::vector<float> pitches;  // one of them each time, so that what comes often doesn't tire
    FIELDS(soundKey, volume, delay, loop, pitches)
};

}  // namespace Scriptables
