#pragma once
#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

/// A length of time in steps of 100 ns, the steps in which saves count. It may be negative.
struct TimeSpan {
    static constexpr int64_t second = 10'000'000, minute = 60 * second, hour = 60 * minute, day = 24 * hour;

    /// Not-a-number is no time at all.
    static TimeSpan FromSeconds(double seconds);
    static TimeSpan FromMinutes(double minutes) { return FromSeconds(minutes * 60); }
    static TimeSpan FromHours(double hours) { return FromSeconds(hours * 3600); }
    static TimeSpan FromDays(double days) { return FromSeconds(days * 86400); }

    double TotalSeconds() const { return static_cast<double>(ticks) / second; }
    double TotalMinutes() const { return static_cast<double>(ticks) / minute; }
    double TotalHours() const { return static_cast<double>(ticks) / hour; }
    double TotalDays() const { return static_cast<double>(ticks) / day; }

    // What a clock would show, each part within its range but for the days.
    int Days() const { return static_cast<int>(ticks / day); }
    int Hours() const { return static_cast<int>(ticks / hour % 24); }
    int Minutes() const { return static_cast<int>(ticks / minute % 60); }
    int Seconds() const { return static_cast<int>(ticks / second % 60); }

    /// Reads what `ToText` writes: "07:30:00", "-1.02:03:04.5".
    static std::optional<TimeSpan> Parse(std::string_view text);
    /// The parts in a pattern such as `hh\:mm\:ss` or `d'd 'hh'h'`, without a sign.
    std::string Format(std::string_view pattern) const;

    auto operator<=>(const TimeSpan&) const = default;
    TimeSpan operator-() const { return {-ticks}; }
    TimeSpan operator+(TimeSpan other) const { return {ticks + other.ticks}; }
    TimeSpan operator-(TimeSpan other) const { return {ticks - other.ticks}; }
    TimeSpan& operator+=(TimeSpan other) { return *this = *this + other; }
    TimeSpan& operator-=(TimeSpan other) { return *this = *this - other; }

    int64_t ticks = 0;
};

/// "1.02:03:04.5": days and fraction only when there are any.
std::string ToText(TimeSpan span);
