/*
 * Writes times by pattern, going through it from left to right. PartFor tells whether a letter
 * stands for a number; a run of that letter sets the width, and other characters are copied, with
 * quotes and backslashes shielding letters. FractionText is separate and writes only the digits
 * needed.
 */
#include "platform/time/TimePattern.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>

namespace {
const int* PartFor(char letter, const TimeParts& parts) {
    switch (letter) {
        case 'y':
            return &parts.year;
        case 'M':
            return &parts.month;
        case 'd':
            return &parts.day;
        case 'H':
            return &parts.hour;
        case 'h':
            return &parts.hourShown12;
        case 'm':
            return &parts.minute;
        case 's':
            return &parts.second;
        case 'f':
            return &parts.fraction;
        default:
            return nullptr;
    }
}
}  // namespace

std::string FormatTime(std::string_view pattern, const TimeParts& parts) {
    std::string text;
    for (size_t i = 0; i < pattern.size();) {
        const char letter = pattern[i];
        const int* part = PartFor(letter, parts);
        if (part) {
            size_t end = i;
            while (end < pattern.size() && pattern[end] == letter) end++;
            const int width = static_cast<int>(end - i);
            if (letter == 'f') {
                // The fraction is cut, not rounded: 7,599,999 with "ff" gives "75".
                text += fmt::format("{:07}", *part).substr(0, width);
            } else {
                text += fmt::format("{:0{}}", letter == 'y' && width == 2 ? *part % 100 : *part, width);
            }
            i = end;
        } else if (letter == '\'' || letter == '"') {
            // Without a closing quote the text runs to the end of the pattern.
            const size_t end = std::min(pattern.find(letter, i + 1), pattern.size());
            text += pattern.substr(i + 1, end - i - 1);
            i = end + 1;
        } else {
            // The sign after the backslash is copied even if it is a pattern letter; a backslash
            // at the very end adds nothing.
            if (letter == '\\') i++;
            if (i < pattern.size()) text += pattern[i++];
        }
    }
    return text;
}

std::string FractionText(int64_t ticks) {
    // Without this, stripping the zeros below would leave a lone ".".
    if (ticks == 0) return {};
    // Time spans may pass negative ticks; their sign is written elsewhere.
    std::string text = fmt::format(".{:07}", std::abs(ticks));
    text.erase(text.find_last_not_of('0') + 1);
    return text;
}
