#pragma once
#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>

#include "platform/text/Culture.h"

/// Any number that is to become text.
struct AnyNumber {
    template <std::integral T>
        requires(!std::same_as<T, bool>)
    AnyNumber(T value) : kind(Whole), whole(static_cast<int64_t>(value)) {}
    AnyNumber(float value) : kind(Float), real(value) {}
    AnyNumber(double value) : kind(Double), real(value) {}

    enum { Whole, Float, Double } kind;
    union {
        int64_t whole;
        double real;
    };
};

/// Without a pattern, the shortest text that reads back as the same number: "1", "0.1", "1E+20". Patterns:
/// "F2"  1234.50      fixed decimals; "F" has 2
/// "N0"  1,235        the same with groups of thousands
/// "P1"  12.5%        a share of 1 in percent
/// "D2"  07           at least so many digits
/// "0.0#", "#,##0", "00", "0.00%", "x0.0": 0 is a digit, # a digit if there is one, other signs stay.
/// All round half away from zero: F, N, P the exact value, so that 1.005 is just below its half; patterns
/// with 0 and # what the type holds for sure (7 digits of a float, 15 of a double), so that 1.005 gives 1.01.
std::string ToText(AnyNumber number, std::string_view pattern = {},
                   const Culture& culture = Culture::Neutral());
/// "True" or "False".
std::string ToText(std::same_as<bool> auto value) { return value ? "True" : "False"; }

/// The same as the player writes it.
inline std::string ToLocalText(AnyNumber number, std::string_view pattern = {}) {
    return ToText(number, pattern, Culture::Current());
}

/// The shortest text of a real number that JSON readers know as one: "1.0". JSON has no infinity and no
/// not-a-number: these become the largest number and 0.
std::string ToJsonText(float value);
std::string ToJsonText(double value);
