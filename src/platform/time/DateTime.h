#pragma once
#include <optional>

#include "platform/time/TimeSpan.h"

enum class DayOfWeek { Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday };

/// A point in time, UTC, to 100 ns, within the years 1 to 9999; sums stop there. The default one means "no
/// date". What time it is now, `Clock` tells.
class DateTime {
public:
    constexpr DateTime() = default;
    /// A date of the calendar. Parts beyond their range run over into the next: day 32 is the next month's.
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);
    static DateTime FromUnixMilliseconds(int64_t milliseconds);
    int64_t ToUnixMilliseconds() const;
    /// Steps of 100 ns since the first day of year 1.
    static DateTime FromTicks(int64_t ticks);
    int64_t Ticks() const { return ticks; }

    int Year() const;
    int Month() const;
    int Day() const;
    int Hour() const { return TimeOfDay().Hours(); }
    int Minute() const { return TimeOfDay().Minutes(); }
    int Second() const { return TimeOfDay().Seconds(); }
    TimeSpan TimeOfDay() const { return {ticks % TimeSpan::day}; }
    DateTime StartOfDay() const { return *this - TimeOfDay(); }
    ::DayOfWeek DayOfWeek() const;
    /// The week of the year by ISO 8601: it starts on Monday, and week 1 is the first with four days or more.
    int WeekOfYear() const;

    DateTime operator+(TimeSpan span) const;
    DateTime operator-(TimeSpan span) const { return *this + -span; }
    TimeSpan operator-(DateTime other) const { return {ticks - other.ticks}; }
    auto operator<=>(const DateTime&) const = default;
    DateTime AddDays(double days) const { return *this + TimeSpan::FromDays(days); }
    DateTime AddHours(double hours) const { return *this + TimeSpan::FromHours(hours); }
    DateTime AddMinutes(double minutes) const { return *this + TimeSpan::FromMinutes(minutes); }
    DateTime AddSeconds(double seconds) const { return *this + TimeSpan::FromSeconds(seconds); }

    /// What the device's clock and calendar show at this time. The result is for showing and for comparing
    /// with other local times only.
    DateTime ToLocal() const;
    /// The time at which the device's clock shows this.
    DateTime FromLocal() const;

    /// By a pattern such as "yyyy-MM-dd HH:mm:ss", or "O": ISO 8601 with all seven digits of the fraction.
    std::string Format(std::string_view pattern) const;
    /// Reads ISO 8601 and its plainer relatives: "2024-03-05", "2024-03-05 07:08",
    /// "2024-03-05T07:08:09.75+02:00". Without a zone it is UTC.
    static std::optional<DateTime> Parse(std::string_view text);

private:
    int64_t ticks = 0;
};

/// ISO 8601, "2024-03-05T07:08:09.75Z", with as many digits of the fraction as there are.
std::string ToText(DateTime time);
