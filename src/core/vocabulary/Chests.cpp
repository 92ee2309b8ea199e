/*
 * Names car chests for display and applies `PARAMETER_TYPE` to the enum of opening modes.
 */
#include "core/vocabulary/Chests.h"

#include "core/parameters/ParameterType.h"
#include "platform/text/Letters.h"

PARAMETER_TYPE(CustomizationChestOpenType)

std::string GetChestName(ChestType chestType, bool firstLetterUpperCase) {
    constexpr std::string_view names[] = {"Unknown", "Common", "Rare", "Epic", "Legendary", "Mythical"};
    // The enum starts at 1, which leaves index 0 for "Unknown": 5 gives "Mythical", 0 or 6
    // "Unknown".
    const bool isKnown = chestType >= ChestType::COMMON && chestType <= ChestType::MYTHICAL;
    const std::string_view name = names[isKnown ? static_cast<int>(chestType) : 0];
    return firstLetterUpperCase ? std::string(name) : Text::ToLower(name);
}
