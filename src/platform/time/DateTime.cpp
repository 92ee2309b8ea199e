/*
 * Keeps a point in time as one count of ticks and works out the calendar parts from it when asked.
 * Results of sums, conversions and the calendar constructor pass through FromTicks, which holds
 * the count within range. Parse walks through ISO 8601 text with a Reader and takes off the zone,
 * so that the result is UTC. Format and ToText hand the parts on to FormatTime.
 */
#include "platform/time/DateTime.h"

#include <algorithm>
#include <chrono>
#include <ctime>

#include "platform/time/TimePattern.h"

namespace {
using std::chrono::sys_days, std::chrono::year_month_day;

constexpr int64_t unixEpochDay = 719'162;  // days from 0001-01-01 to 1970-01-01
// The last 100 ns of 9999-12-31. It leaves room in 64 bits to add two such counts.
constexpr int64_t lastTick = 3'652'059 * TimeSpan::day - 1;

year_month_day DateOf(int64_t ticks) {
    return sys_days(std::chrono::days(ticks / TimeSpan::day - unixEpochDay));
}

/// Reads ISO 8601 text from left to right.
struct Reader {
    // What is still unread. Take and Number remove characters only when they succeed, so optional
    // parts can be tried in turn.
    std::string_view text;

    bool Take(std::string_view signs) {
        if (text.empty() || signs.find(text[0]) == std::string_view::npos) return false;
        text.remove_prefix(1);
        return true;
    }
    /// A number of exactly so many digits, or -1.
    int Number(size_t digits) {
        if (text.size() < digits) return -1;
        int value = 0;
        for (char digit : text.substr(0, digits)) {
            if (digit < '0' || digit > '9') return -1;
            value = value * 10 + (digit - '0');
        }
        text.remove_prefix(digits);
        return value;
    }
    /// Digits of a fraction of a second in 100 ns, further ones left out; -1 without any.
    int64_t Fraction() {
        // Each digit is worth a tenth of the one before: ".75" is 7 × 1,000,000 + 5 × 100,000.
        // After seven digits the unit falls to 0, and further digits add nothing.
        int64_t value = 0, unit = TimeSpan::second;
        while (!text.empty() && text[0] >= '0' && text[0] <= '9') {
            unit /= 10;
            value += unit * (text[0] - '0');
            text.remove_prefix(1);
        }
        // An untouched unit means that no digit was read.
        return unit == TimeSpan::second ? -1 : value;
    }
};

/// "07:08", "07:08:09", "07:08:09.75" as ticks, or -1.
int64_t ReadTimeOfDay(Reader& reader) {
    const int hour = reader.Number(2);
    // Minutes are required, so a missing colon counts as an error; seconds and their fraction fall
    // back to 0.
    const int minute = reader.Take(":") ? reader.Number(2) : -1;
    const int second = reader.Take(":") ? reader.Number(2) : 0;
    const int64_t fraction = reader.Take(".") ? reader.Fraction() : 0;
    if (hour < 0 || hour > 23 || minute < 0 || minute > 59 || second < 0 || second > 59 || fraction < 0)
        return -1;
    return hour * TimeSpan::hour + minute * TimeSpan::minute + second * TimeSpan::second + fraction;
}

/// "", "Z", "+02", "+0200" or "+02:00" as the ticks by which the zone is ahead of UTC.
std::optional<int64_t> ReadZone(Reader& reader) {
    if (reader.text.empty() || reader.Take("Zz")) return 0;
    const int sign = reader.Take("+") ? 1 : reader.Take("-") ? -1 : 0;
    const int hours = reader.Number(2);
    // After "+02" nothing is left and the minutes are 0. In "+0200" the remaining text is read as
    // minutes even without a colon.
    const int minutes = reader.Take(":") || !reader.text.empty() ? reader.Number(2) : 0;
    if (sign == 0 || hours < 0 || hours > 14 || minutes < 0 || minutes > 59) return std::nullopt;
    return sign * (hours * TimeSpan::hour + minutes * TimeSpan::minute);
}
}  // namespace

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second) {
    // Counting in months lets them run over into years: month 13 of 2024 becomes January 2025.
    // Days are then added to the first of the month, so January 32 is February 1.
    const int months = year * 12 + month - 1;
    const auto firstOfMonth = std::chrono::year(months / 12) / (months % 12 + 1) / 1;
    const int64_t days = sys_days(firstOfMonth).time_since_epoch().count() + unixEpochDay + day - 1;
    *this = FromTicks(days * TimeSpan::day + hour * TimeSpan::hour + minute * TimeSpan::minute +
                      second * TimeSpan::second);
}

DateTime DateTime::FromTicks(int64_t ticks) {
    DateTime time;
    // The count is never negative after this, so the divisions in the other methods round down to
    // the start of a day or second.
    time.ticks = std::clamp<int64_t>(ticks, 0, lastTick);
    return time;
}

DateTime DateTime::FromUnixMilliseconds(int64_t milliseconds) {
    // Limiting the input before the multiplication keeps it from overflowing; FromTicks then cuts
    // the sum to the real range.
    constexpr int64_t most = lastTick / 10'000;
    return FromTicks(std::clamp(milliseconds, -most, most) * 10'000 + unixEpochDay * TimeSpan::day);
}

int64_t DateTime::ToUnixMilliseconds() const {
    // The division comes before the subtraction so that times before 1970 round down too: one tick
    // before 1970 gives -1, not 0.
    return ticks / 10'000 - unixEpochDay * (TimeSpan::day / 10'000);
}

int DateTime::Year() const { return static_cast<int>(DateOf(ticks).year()); }
int DateTime::Month() const { return static_cast<int>(static_cast<unsigned>(DateOf(ticks).month())); }
int DateTime::Day() const { return static_cast<int>(static_cast<unsigned>(DateOf(ticks).day())); }

DayOfWeek DateTime::DayOfWeek() const {
    return static_cast<::DayOfWeek>((ticks / TimeSpan::day + 1) % 7);  // year 1 began on a Monday
}

int DateTime::WeekOfYear() const {
    // A week belongs to the year of its Thursday.
    const int64_t day = ticks / TimeSpan::day;
    // Day 0 was a Monday, so day % 7 is 0 on Mondays and adding 3 leads to Thursday. For Friday,
    // 2021-01-01, that is 2020-12-31, 365 days after its New Year: 365 / 7 + 1 is week 53.
    const int64_t thursday = day - day % 7 + 3;
    const int64_t newYear = DateTime(FromTicks(thursday * TimeSpan::day).Year(), 1, 1).ticks / TimeSpan::day;
    return static_cast<int>((thursday - newYear) / 7 + 1);
}

DateTime DateTime::operator+(TimeSpan span) const {
    // The span is limited first, so the sum fits into 64 bits before FromTicks cuts it.
    return FromTicks(ticks + std::clamp(span.ticks, -lastTick, lastTick));
}

DateTime DateTime::ToLocal() const {
    const std::time_t seconds = ticks / TimeSpan::second - unixEpochDay * 86'400;
    std::tm parts{};
    // localtime_r need not look at the time zone setting again by itself, so tzset does it first.
    tzset();
    localtime_r(&seconds, &parts);
    const DateTime shown(parts.tm_year + 1900, parts.tm_mon + 1, parts.tm_mday, parts.tm_hour, parts.tm_min,
                         parts.tm_sec);
    // std::tm holds whole seconds only, so the fraction is put back here.
    return shown + TimeSpan{ticks % TimeSpan::second};
}

DateTime DateTime::FromLocal() const {
    std::tm parts{};
    parts.tm_year = Year() - 1900;
    parts.tm_mon = Month() - 1;
    parts.tm_mday = Day();
    parts.tm_hour = Hour();
    parts.tm_min = Minute();
    parts.tm_sec = Second();
    // Lets mktime find out whether summer time applies at that date.
    parts.tm_isdst = -1;
    const std::time_t seconds = std::mktime(&parts);
    return FromTicks((seconds + unixEpochDay * 86'400) * TimeSpan::second + ticks % TimeSpan::second);
}

std::string DateTime::Format(std::string_view pattern) const {
    if (pattern == "O" || pattern == "o") pattern = "yyyy-MM-dd'T'HH:mm:ss.fffffff'Z'";
    const year_month_day date = DateOf(ticks);
    const TimeSpan time = TimeOfDay();
    // The 12-hour form maps 0 to 12 and 13 to 1: (0 + 11) % 12 + 1 is 12.
    return FormatTime(pattern, {.year = static_cast<int>(date.year()),
                                .month = static_cast<int>(static_cast<unsigned>(date.month())),
                                .day = static_cast<int>(static_cast<unsigned>(date.day())),
                                .hour = time.Hours(),
                                .hourShown12 = (time.Hours() + 11) % 12 + 1,
                                .minute = time.Minutes(),
                                .second = time.Seconds(),
                                .fraction = static_cast<int>(ticks % TimeSpan::second)});
}

std::optional<DateTime> DateTime::Parse(std::string_view text) {
    Reader reader{text};
    const int year = reader.Number(4);
    const int month = reader.Take("-") ? reader.Number(2) : -1;
    const int day = reader.Take("-") ? reader.Number(2) : -1;
    if (year < 1 || month < 1 || day < 1) return std::nullopt;
    const DateTime date(year, month, day);
    // The constructor lets parts run over, so February 30 comes back as March 1 and its day no
    // longer matches. Month 13 would keep the day, hence its own check.
    if (month > 12 || date.Day() != day) return std::nullopt;
    if (reader.text.empty()) return date;

    // A zone without a time, as in "2024-03-05Z", fails here.
    const int64_t time = reader.Take("Tt ") ? ReadTimeOfDay(reader) : -1;
    const std::optional<int64_t> zone = ReadZone(reader);
    if (time < 0 || !zone || !reader.text.empty()) return std::nullopt;
    // A zone ahead of UTC is subtracted: 07:08 at +02:00 is 05:08 UTC.
    return date + TimeSpan{time - *zone};
}

std::string ToText(DateTime time) {
    return time.Format("yyyy-MM-dd'T'HH:mm:ss") + FractionText(time.TimeOfDay().ticks % TimeSpan::second) +
           'Z';
}
