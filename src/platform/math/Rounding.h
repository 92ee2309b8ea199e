#pragma once
#include <cstdint>

// From real to whole numbers. Values beyond the range become its nearest end, not-a-number becomes 0.

/// To the nearest, a half to the even neighbour: 2.5 gives 2. For halves away from zero:
/// `ToInt(std::round(x))`.
int RoundToInt(double value);
int FloorToInt(double value);
/// Toward zero.
int ToInt(double value);
int64_t ToLong(double value);
