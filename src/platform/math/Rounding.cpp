/*
 * Rounds while still in double and clamps before the cast, which is undefined for values that
 * don't fit.
 */
#include "platform/math/Rounding.h"

#include <cmath>
#include <limits>

namespace {
template <class Whole>
Whole Clamped(double value) {
    using Range = std::numeric_limits<Whole>;
    if (std::isnan(value)) return 0;
    if (value <= static_cast<double>(Range::min())) return Range::min();
    // The largest `int64_t` becomes 2^63 as a double, one too many, so equality must be caught
    // here too.
    if (value >= static_cast<double>(Range::max())) return Range::max();
    return static_cast<Whole>(value);
}
}  // namespace

int RoundToInt(double value) { return Clamped<int>(std::nearbyint(value)); }
int FloorToInt(double value) { return Clamped<int>(std::floor(value)); }
int ToInt(double value) { return Clamped<int>(value); }
int64_t ToLong(double value) { return Clamped<int64_t>(value); }
