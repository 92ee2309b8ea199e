#pragma once
#include "platform/text/Culture.h"

namespace Text {
/// Without the blanks and line ends around it.
std::string_view Trim(std::string_view text);

/// Capital and small letters of the Latin alphabet, with the Turkish ı and İ where the culture has them.
/// Other letters stay.
std::string ToUpper(std::string_view text, const Culture& culture = Culture::Neutral());
std::string ToLower(std::string_view text, const Culture& culture = Culture::Neutral());

/// "rival race-win" becomes "rivalRaceWin".
std::string ToCamelCase(std::string_view input);
}  // namespace Text
