/*
 * Turns the bare "<" and ">" of a table's text into colour tags, using a separate list of colour
 * names. Check reports unknown names and surplus ones for a row, while Colourise pairs names with
 * marks from left to right.
 */
#include "core/data/tables/ColourMarks.h"

#include <fmt/format.h>

#include <algorithm>

#include "core/data/tables/TableCheck.h"
#include "platform/data/SplitNames.h"

std::string ColourMarks::Colourise(std::string_view text, std::string_view names, const Colours& colours) {
    const auto mark = [&colours](std::string_view name) {
        const Colour& colour = colours.Get(name);
        // Cuts the fraction off: a channel of 0.5 gives 127, written as 7F. Channels are expected
        // from 0 to 1, so that two hex digits are enough.
        const auto byte = [](float channel) { return static_cast<int>(channel * 255); };
        return fmt::format("<color=#{:02X}{:02X}{:02X}{:02X}>", byte(colour.r), byte(colour.g),
                           byte(colour.b), byte(colour.a));
    };
    std::vector<std::string_view> next;
    SplitNames(names, [&next](std::string_view name) { next.push_back(name); });
    size_t used = 0;
    std::string coloured;
    for (const char letter : text) {
        // Nothing is closed here: ">" starts a black stretch instead. A "<" for which no name is
        // left disappears from the text.
        if (letter == '>')
            coloured += mark("Black");
        else if (letter != '<')
            coloured += letter;
        else if (used < next.size())
            coloured += mark(next[used++]);
    }
    return coloured;
}

void ColourMarks::Check(const TableCheck& check, const void* row, std::string_view text,
                        std::string_view names, const Colours& colours) {
    int count = 0;
    SplitNames(names, [&](std::string_view name) {
        check.That(colours.Contains(name), row, "ColorValue", "there is no such colour");
        count++;
    });
    // Fewer names than marks pass: two names suit a text with three "<", but not one with a single
    // "<".
    check.That(count <= std::ranges::count(text, '<'), row, "ColorValue",
               "has more colours than the text has \"<\"");
}
