/*
 * Makes time spans from seconds or text and writes them back as text. Parsing and writing lean on
 * DateTime and FormatTime, which know no negative lengths, so the sign is split off first and
 * handled here.
 */
#include "platform/time/TimeSpan.h"

#include <fmt/format.h>

#include <charconv>
#include <cmath>

#include "platform/time/DateTime.h"
#include "platform/time/TimePattern.h"

TimeSpan TimeSpan::FromSeconds(double seconds) {
    constexpr double most = 9.2e18;  // just inside 64 bits
    const double ticks = std::round(seconds * second);
    // Without this check, fmax would turn not-a-number into the longest negative span.
    if (std::isnan(ticks)) return {};
    return {static_cast<int64_t>(std::fmin(std::fmax(ticks, -most), most))};
}

std::optional<TimeSpan> TimeSpan::Parse(std::string_view text) {
    const bool isNegative = text.starts_with('-');
    if (isNegative) text.remove_prefix(1);
    int days = 0;
    // A point before the first colon ends the days, as in "1.02:03:04"; in "02:03:04.5" it belongs
    // to the fraction.
    if (const size_t point = text.find('.'); point < text.find(':')) {
        const auto [end, error] = std::from_chars(text.data(), text.data() + point, days);
        if (error != std::errc() || end != text.data() + point) return std::nullopt;
        text.remove_prefix(point + 1);
    }
    // Keeps out zones such as "Z" or "+02:00", which DateTime::Parse would accept.
    if (text.find_first_not_of("0123456789:.") != text.npos) return std::nullopt;
    // On the first day of year 1 the ticks equal the time of day, so hours stop at 23.
    const std::optional<DateTime> time = DateTime::Parse("0001-01-01T" + std::string(text));
    if (!time) return std::nullopt;
    const TimeSpan length{days * day + time->Ticks()};
    return isNegative ? -length : length;
}

std::string TimeSpan::Format(std::string_view pattern) const {
    // The sign is left out of the result; ToText adds it in front.
    const TimeSpan length = ticks < 0 ? -*this : *this;
    return FormatTime(pattern, {.day = length.Days(),
                                .hour = length.Hours(),
                                .hourShown12 = length.Hours(),
                                .minute = length.Minutes(),
                                .second = length.Seconds(),
                                .fraction = static_cast<int>(length.ticks % second)});
}

std::string ToText(TimeSpan span) {
    // Days appear only when there are some: "1.02:03:04", but "02:03:04".
    return fmt::format("{}{}{}{}", span.ticks < 0 ? "-" : "", span.Format(span.Days() ? "d'.'" : ""),
                       span.Format("hh:mm:ss"), FractionText(span.ticks % TimeSpan::second));
}
