#pragma once
#include <concepts>
#include <type_traits>

/// Maps a value from one range to another. What lies outside becomes the nearest end.
template <std::floating_point T>
T Normalize(T val, std::type_identity_t<T> minVal, std::type_identity_t<T> maxVal,
            std::type_identity_t<T> nMin, std::type_identity_t<T> nMax) {
    if (val <= minVal) return nMin;
    if (val >= maxVal) return nMax;
    return nMin + (val - minVal) / (maxVal - minVal) * (nMax - nMin);
}
