/*
 * Decides whether a level's condition holds, and writes its description with speeds in the
 * player's unit.
 */
#include "perks/PerkItem.h"

#include <cmath>

#include "platform/text/Format.h"
#include "platform/text/Letters.h"
#include "platform/text/Parse.h"

namespace PerkSystem {

bool PerkLevel::IsMet(float value) const {
    switch (comparisionType) {
        case ComparisionType::Above:
            return value > threshold;
        case ComparisionType::Below:
            return value < threshold;
        case ComparisionType::Equal:
            // The tolerance grows with the threshold: about 0.001 at 100, and still 0.000001 at 0.
            return std::abs(value - threshold) < 1e-5f * std::abs(threshold) + 1e-6f;
        default:
            return false;
    }
}

namespace {
/// "150 km/h" as the player reads speeds; none when it isn't one.
std::optional<std::string> Speed(std::string_view text, bool isMph) {
    constexpr std::string_view unit = "km/h";
    text = Text::Trim(text);
    if (!text.ends_with(unit)) return {};
    text.remove_suffix(unit.size());
    const auto speed = Parse<double>(text);
    if (!speed) return {};
    // Miles go to the nearest 5: 150 km/h is 93.2 mph and reads "95 mph".
    return isMph ? Text::Format("{0} mph", std::round(*speed * 0.621371 / 5) * 5)
                 : Text::Format("{0} km/h", std::trunc(*speed));
}
}  // namespace

std::string PerkLevel::Description(bool isMph) const {
    std::string text;
    std::string_view rest = levelDescription;
    // Pieces between the bars are plain text and speed by turns, beginning with plain text. A
    // speed piece that can't be read as one stays as written.
    for (bool isSpeed = false;; isSpeed = !isSpeed) {
        const size_t end = rest.find('|');
        const std::string_view piece = rest.substr(0, end);
        text += isSpeed ? Speed(piece, isMph).value_or(std::string(piece)) : std::string(piece);
        if (end == rest.npos) return text;
        rest.remove_prefix(end + 1);
    }
}

}  // namespace PerkSystem
