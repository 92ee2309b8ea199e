#pragma once
#include <cstdint>
#include <string>
#include <string_view>

/// What the letters of a time pattern stand for.
struct TimeParts {
    int year = 0, month = 0;
    int day = 0;
    int hour = 0;         // H
    int hourShown12 = 0;  // h
    int minute = 0, second = 0;
    int fraction = 0;  // in 100 ns
};

/// Fills patterns such as "dd/MM/yyyy HH:mm:ss.fff". As many letters, so many digits at least, but "yy" is
/// the year's last two. Text in quotes, a sign after a backslash, and everything that is no such letter stays
/// as it is.
std::string FormatTime(std::string_view pattern, const TimeParts& parts);

/// "" or "." and as many digits as the fraction of a second needs.
std::string FractionText(int64_t ticks);
