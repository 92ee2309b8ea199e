#pragma once
#include <vector>

#include "platform/data/Fields.h"
#include "platform/drawing/Colour.h"

/// Colours that run into one another, as designers mix them.
class Gradient {
public:
    struct Key {
        float time = 0;
        Colour colour;
        FIELDS(time, colour)
    };
    std::vector<Key> keys;  // by time, mostly from 0 to 1
    FIELDS(keys)

    /// White without keys.
    Colour At(float time) const;
};
