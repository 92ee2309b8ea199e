#include "platform/time/TimeSpan.h"

#include <fmt/format.h>

#include <cmath>

#include "platform/time/TimePattern.h"

TimeSpan TimeSpan::FromSeconds(double seconds) {
    constexpr double most = 9.2e18;  // just inside 64 bits
    const double ticks = std::round(seconds * second);
    if (std::isnan(ticks)) return {};
    return {static_cast<int64_t>(std::fmin(std::fmax(ticks, -most), most))};
}

std::string TimeSpan::Format(std::string_view pattern) const {
    const TimeSpan length = ticks < 0 ? -*this : *this;
    return FormatTime(pattern, {.day = length.Days(),
                                .hour = length.Hours(),
                                .hourShown12 = length.Hours(),
                                .minute = length.Minutes(),
                                .second = length.Seconds(),
                                .fraction = static_cast<int>(length.ticks % second)});
}

std::string ToText(TimeSpan span) {
    return fmt::format("{}{}{}{}", span.ticks < 0 ? "-" : "", span.Format(span.Days() ? "d'.'" : ""),
                       span.Format("hh:mm:ss"), FractionText(span.ticks % TimeSpan::second));
}
