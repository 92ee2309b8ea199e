#pragma once
#include <cstdint>
#include <optional>
#include <string_view>

/// Reads a whole text, written by machines, as an int, int64_t, float, double or bool:
/// `Parse<int>(text).value_or(0)`. Blanks around it do not count, nor do thousands separators in real
/// numbers, wherever they stand: "0,5" is 5. There is no value for numbers beyond the type's range,
/// infinities and not-a-number.
template <class T>
std::optional<T> Parse(std::string_view text);
