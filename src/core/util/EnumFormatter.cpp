/*
 * Splits a name where a capital follows a small letter, then raises it all to capitals; UITest
 * stays joined as UITEST.
 */
#include "core/util/EnumFormatter.h"

#include "platform/text/Letters.h"

std::string Utilities::EnumFormatter::FormatString(std::string_view name) {
    std::string words;
    for (const char letter : name) {
        const bool startsWord = letter >= 'A' && letter <= 'Z';
        if (startsWord && !words.empty() && words.back() >= 'a' && words.back() <= 'z') words += ' ';
        words += letter;
    }
    return Text::ToUpper(words);
}
