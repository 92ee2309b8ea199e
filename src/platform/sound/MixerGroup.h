#pragma once
#include "platform/assets/Asset.h"

/// Sounds that are turned up, dulled and echoed together: the interface, the engine, the music. Its values
/// may change every frame.
class MixerGroup : public Asset {
public:
    float volume = 1;
    float cutoff = 0;  // Hz, above which its sounds are dulled; 0: not at all
    float reverb = 0;  // how much of the surroundings echoes, up to 1
    FIELDS(volume, cutoff, reverb)
};
