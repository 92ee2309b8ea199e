/*
 * Mixes the two keys around a time in proportion; outside the keys, the nearest one's colour
 * holds. Keys must be sorted.
 */
#include "platform/motion/Gradient.h"

#include <algorithm>

Colour Gradient::At(float time) const {
    const auto next = std::upper_bound(keys.begin(), keys.end(), time,
                                       [](float value, const Key& key) { return value < key.time; });
    if (next == keys.begin()) return keys.empty() ? Colour() : next->colour;
    const Key& last = *(next - 1);
    if (next == keys.end()) return last.colour;
    // The next key is strictly later, so this never divides by 0.
    return Colour::Lerp(last.colour, next->colour, (time - last.time) / (next->time - last.time));
}
