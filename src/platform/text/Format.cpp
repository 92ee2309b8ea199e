/*
 * Fills a pattern in one pass from left to right. Text up to the next brace is copied; the brace
 * is then half of a doubled one, the start of a place to fill, or plain text. Filled values go
 * straight into the result and are not scanned, so braces in them stay.
 */
#include "platform/text/Format.h"

#include <charconv>
#include <cmath>
#include <cstdlib>

namespace {
/// The inside of a pair of braces: "index[,width][:pattern]".
struct Place {
    size_t index = 0;
    int width = 0;
    std::string_view pattern;
};

bool ReadPlace(std::string_view text, Place& place) {
    const size_t colon = text.find(':');
    if (colon != std::string_view::npos) place.pattern = text.substr(colon + 1);
    text = text.substr(0, colon);
    const char* end = text.data() + text.size();
    std::from_chars_result read = std::from_chars(text.data(), end, place.index);
    // In "0,-5:F1" the pattern "F1" is already cut off; index becomes 0 and width -5. Anything
    // left over, as in "0x", makes the place invalid.
    if (read.ec == std::errc() && read.ptr != end && *read.ptr == ',') {
        read = std::from_chars(read.ptr + 1, end, place.width);
    }
    return read.ec == std::errc() && read.ptr == end;
}

/// Length in letters rather than bytes of UTF-8.
int LengthOf(std::string_view text) {
    int length = 0;
    // Continuation bytes have the form 10xxxxxx and don't count: "é" has two bytes but length 1.
    for (char byte : text) length += (byte & 0xC0) != 0x80;
    return length;
}
}  // namespace

std::string Text::Fill(std::string_view pattern, const Culture& culture,
                       std::initializer_list<FormatArgument> arguments) {
    std::string text;
    while (!pattern.empty()) {
        const size_t brace = pattern.find_first_of("{}");
        text += pattern.substr(0, brace);
        if (brace == std::string_view::npos) break;
        pattern.remove_prefix(brace);

        const size_t end = pattern.find('}');
        Place place;
        if (pattern.size() > 1 && pattern[1] == pattern[0]) {
            text += pattern[0];
            pattern.remove_prefix(2);
        } else if (end != std::string_view::npos && end > 0 && ReadPlace(pattern.substr(1, end - 1), place) &&
                   place.index < arguments.size()) {
            const FormatArgument& argument = arguments.begin()[place.index];
            const std::string filled = argument.format(argument.value, place.pattern, culture);
            // Width 5 and "42" leave 3 blanks to go in front, width -5 puts them behind. A longer
            // text gives a negative number and isn't cut.
            const int missing = std::abs(place.width) - LengthOf(filled);
            if (missing > 0 && place.width > 0) text.append(missing, ' ');
            text += filled;
            if (missing > 0 && place.width < 0) text.append(missing, ' ');
            pattern.remove_prefix(end + 1);
        } else {
            // Copies the brace alone and scans on behind it, so "{9}" with one argument comes out
            // unchanged.
            text += pattern[0];
            pattern.remove_prefix(1);
        }
    }
    return text;
}
