/*
 * Changes the case of letters, trims blanks and builds camel-case names. Both directions of case
 * share Convert and differ only in the LetterCase they pass. Apart from the Turkish pairs only
 * ASCII letters change; other bytes of UTF-8 pass through as they are.
 */
#include "platform/text/Letters.h"

namespace {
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
        // Tried before the ASCII range, which would turn "i" into "I" instead of "İ".
        for (int i = 0; turkish && !taken && i < 2; i++) {
            if (!text.starts_with(to.turkishFrom[i])) continue;
            result += to.turkishTo[i];
            // Counts what was read, not what was written: "ı" takes two bytes and gives the single
            // byte "I".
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

std::string_view Text::Trim(std::string_view text) {
    constexpr std::string_view blanks = " \t\r\n";
    const size_t first = text.find_first_not_of(blanks);
    if (first == text.npos) return {};
    // The result is a view into the input. For "  ab " the blanks end at 2 and the last letter is
    // at 3, so its length is 3 + 1 - 2 = 2.
    return text.substr(first, text.find_last_not_of(blanks) + 1 - first);
}

std::string Text::ToUpper(std::string_view text, const Culture& culture) {
    return Convert(text, upper, culture);
}
std::string Text::ToLower(std::string_view text, const Culture& culture) {
    return Convert(text, lower, culture);
}

std::string Text::ToCamelCase(std::string_view input) {
    std::string name;
    bool startsWord = true;
    for (const char sign : ToLower(input)) {
        const bool isLetter = sign >= 'a' && sign <= 'z';
        const bool isDigit = sign >= '0' && sign <= '9';
        if (isLetter || isDigit) name += isLetter && startsWord ? sign - 'a' + 'A' : sign;
        // A digit leaves the state as it was, other signs start a word: "hp2max" keeps its small
        // "m", while "2d view" becomes "2DView".
        startsWord = !isLetter && (startsWord || !isDigit);
    }
    // The first word was capitalized like the others: "Max HP" is "MaxHp" up to here and "maxHp"
    // after.
    if (!name.empty()) name.replace(0, 1, ToLower(name.substr(0, 1)));
    return name;
}
