/*
 * Finds the first key later than the given time by binary search and runs a cubic from the key
 * before it, using both slopes. The keys must be sorted by time.
 */
#include "platform/motion/Curve.h"

#include <algorithm>

Curve Curve::Linear(float startTime, float startValue, float endTime, float endValue) {
    // Value per unit of time: 0 to 10 within 2 gives 5.
    const float slope = endTime == startTime ? 0 : (endValue - startValue) / (endTime - startTime);
    Curve curve;
    curve.keys = {{startTime, startValue, slope, slope}, {endTime, endValue, slope, slope}};
    return curve;
}

Curve Curve::Smooth(float startTime, float startValue, float endTime, float endValue) {
    Curve curve;
    curve.keys = {{startTime, startValue}, {endTime, endValue}};
    return curve;
}

float Curve::At(float time) const {
    // Of two keys at the same time the later one counts, and `span` below can't be 0.
    const auto next = std::upper_bound(keys.begin(), keys.end(), time,
                                       [](float value, const Key& key) { return value < key.time; });
    if (next == keys.begin()) return keys.empty() ? 0 : next->value;
    const Key& a = *(next - 1);
    if (next == keys.end()) return a.value;
    const Key& b = *next;
    const float span = b.time - a.time;
    const float t = (time - a.time) / span, left = 1 - t;
    // `span` turns slopes per unit of time into slopes per `t`. From 0 to 1 with level ends, a
    // quarter of the time gives 0.156.
    return a.value * left * left * (1 + 2 * t) + a.out * span * t * left * left +
           b.value * t * t * (1 + 2 * left) - b.in * span * t * t * left;
}
