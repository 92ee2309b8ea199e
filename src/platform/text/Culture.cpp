/*
 * Looks up how a culture writes numbers in a small table. The first row that lists the full name
 * or its language wins; without one the defaults of Culture stay.
 */
#include "platform/text/Culture.h"

#include <iterator>

namespace {
constexpr std::string_view noBreakSpace = "\u00a0";

struct Style {
    std::string_view names;  // languages, or languages with a region where that differs
    char decimalPoint;
    std::string_view groupSeparator;
};
// Rows with regions must come first: "es-MX" would otherwise match "es" in the third row and get a
// decimal comma.
constexpr Style styles[] = {
    {"de-CH", '.', "’"},
    {"es-MX es-US", '.', ","},
    {"da de el es hr id it nl pt ro sl sr tr vi", ',', "."},
    {"bg cs et fi fr hu lt lv nb no pl ru sk sv uk", ',', noBreakSpace},
};

bool Lists(std::string_view names, std::string_view name) {
    const size_t at = names.find(name);
    const size_t end = at + name.size();
    // A match must end where a listed name ends, so "de" passes over "de-CH" and is found in the
    // third row.
    return at != std::string_view::npos && (end == names.size() || names[end] == ' ');
}

}  // namespace

const Culture& Culture::Neutral() {
    static const Culture neutral;
    return neutral;
}

Culture& Culture::Current() {
    static Culture current = Named("en-US");
    return current;
}

Culture Culture::Named(std::string_view name) {
    const std::string_view language = name.substr(0, name.find('-'));
    for (const Style& style : styles) {
        if (Lists(style.names, name) || Lists(style.names, language)) {
            return {std::string(name), style.decimalPoint, style.groupSeparator};
        }
    }
    return {std::string(name)};
}
