/*
 * Reads a remote text as a float, or gives back the caller's value.
 */
#include "core/hub/PipwhistleAPI.h"

#include <charconv>
#include <cmath>

float PipwhistleAPI::CastRemoteValue(std::string_view name, float otherwise) {
    const std::string text = GetRemoteValue(name);
    float value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // `from_chars` takes "1.5x" up to the x, and accepts "inf" and "nan" too.
    const bool isNumber = error == std::errc() && end == text.data() + text.size() && std::isfinite(value);
    return isNumber ? value : otherwise;
}
