/*
 * Writes a duration as its two largest units that are not zero, or as clock digits.
 */
#include "core/util/FormatTime.h"

std::string Utilities::FormatTime(TimeSpan time) {
    if (time <= TimeSpan()) return {};
    const std::pair<int, char> units[] = {
        {time.Days(), 'd'}, {time.Hours(), 'h'}, {time.Minutes(), 'm'}, {time.Seconds(), 's'}};
    std::string text;
    int shown = 0;
    for (const auto& [count, unit] : units) {
        // A zero unit is skipped without using up a place, so 9 seconds after 1 day gives 1d 9s.
        if (count == 0 || shown == 2) continue;
        if (shown++ > 0) text += ' ';
        text += std::to_string(count) + unit;
    }
    return text;
}

std::string Utilities::FormatTimeLong(TimeSpan time) {
    if (time <= TimeSpan()) return "00:00";
    return time.Format(time.ticks < TimeSpan::hour ? "mm:ss" : "hh:mm:ss");
}
