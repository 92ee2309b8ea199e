#include "platform/text/Culture.h"

#include <iterator>

namespace {
constexpr std::string_view noBreakSpace = "\u00a0";

struct Style {
    std::string_view names;  // languages, or languages with a region where that differs
    char decimalPoint;
    std::string_view groupSeparator;
};
constexpr Style styles[] = {
    {"de-CH", '.', "’"},
    {"es-MX es-US", '.', ","},
    {"da de el es hr id it nl pt ro sl sr tr vi", ',', "."},
    {"bg cs et fi fr hu lt lv nb no pl ru sk sv uk", ',', noBreakSpace},
};

bool Lists(std::string_view names, std::string_view name) {
    const size_t at = names.find(name);
    const size_t end = at + name.size();
    return at != std::string_view::npos && (end == names.size() || names[end] == ' ');
}

/// One of the two directions in which letters change their size.
struct LetterCase {
    char first, last;
    int step;
    std::string_view turkishFrom[2], turkishTo[2];
};
constexpr LetterCase upper{'a', 'z', 'A' - 'a', {"i", "ı"}, {"İ", "I"}};
constexpr LetterCase lower{'A', 'Z', 'a' - 'A', {"İ", "I"}, {"i", "ı"}};

std::string Convert(std::string_view text, const LetterCase& to, const Culture& culture) {
    const bool turkish = culture.name.starts_with("tr") || culture.name.starts_with("az");
    std::string result;
    result.reserve(text.size());
    while (!text.empty()) {
        size_t taken = 0;
        for (int i = 0; turkish && !taken && i < 2; i++) {
            if (!text.starts_with(to.turkishFrom[i])) continue;
            result += to.turkishTo[i];
            taken = to.turkishFrom[i].size();
        }
        if (!taken) {
            const char letter = text[0];
            result += static_cast<char>(letter >= to.first && letter <= to.last ? letter + to.step : letter);
            taken = 1;
        }
        text.remove_prefix(taken);
    }
    return result;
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

std::string Text::ToUpper(std::string_view text, const Culture& culture) {
    return Convert(text, upper, culture);
}
std::string Text::ToLower(std::string_view text, const Culture& culture) {
    return Convert(text, lower, culture);
}
