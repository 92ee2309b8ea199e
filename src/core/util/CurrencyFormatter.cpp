/*
 * Shortens an amount by dividing it by the largest power of 1000 that fits, then writes up to
 * three digits and a suffix for that power.
 */
#include "core/util/CurrencyFormatter.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "platform/math/Rounding.h"
#include "platform/text/NumberFormat.h"

using Utilities::CurrencyFormatter;

std::string CurrencyFormatter::Format(double value) {
    // Infinity and NaN have no magnitude that could be turned into an integer.
    if (!std::isfinite(value)) return ToText(value);
    if (value < 1000) return ToText(ToLong(value));
    // Values below 1000 have left already, so the logarithm is at least 3. For 45600000 it is
    // about 7.66, which gives magnitude 2, and 45.6 is written with "M".
    const int magnitude = static_cast<int>(std::log10(value) / 3);
    return FormatToMaxThreeDigits(value / std::pow(10, 3 * magnitude)) + GetSuffix(magnitude);
}

std::string CurrencyFormatter::GetSuffix(int magnitude) {
    constexpr std::string_view standardSuffixes[] = {"", "K", "M", "B", "T", "Q"};
    constexpr int standard = std::size(standardSuffixes);
    constexpr int letters = 26;
    if (magnitude < standard) return std::string(standardSuffixes[std::max(magnitude, 0)]);
    // Like the columns of a spreadsheet, from the first one of two letters.
    std::string suffix;
    // Magnitude 6 starts at column 26, past the single letters. It gives 'a', then 26 / 26 - 1 = 0
    // gives another: "aa". Magnitude 32 is column 52 and gives "ba". The -1 is needed because no
    // letter stands for zero.
    for (int column = magnitude - standard + letters; column >= 0; column = column / letters - 1) {
        suffix.insert(suffix.begin(), static_cast<char>('a' + column % letters));
    }
    return suffix;
}

std::string CurrencyFormatter::FormatToMaxThreeDigits(double value) {
    return ToText(value, value >= 100 ? "0" : value >= 10 ? "0.#" : "0.##");
}
