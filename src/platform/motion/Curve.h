#pragma once
#include <vector>

#include "platform/data/Fields.h"

/// A value over time that designers draw: smooth through its keys, level before the first and after the last.
class Curve {
public:
    struct Key {
        float time = 0;
        float value = 0;
        float in = 0;   // slope on the way to the key
        float out = 0;  // slope on the way from it
        FIELDS(time, value, in, out)
    };
    std::vector<Key> keys;  // by time
    FIELDS(keys)

    static Curve Linear(float startTime, float startValue, float endTime, float endValue);
    /// Level at both ends.
    static Curve Smooth(float startTime, float startValue, float endTime, float endValue);

    /// 0 without keys. Two keys of one time make a jump.
    float At(float time) const;
};
