/*
 * Joins the gears into one line with whole speeds, such as "Gears: 1 [0-40] 2 [40-75] ".
 */
#include "core/data/settings/GearBox.h"

#include <fmt/format.h>

std::string GearBox::DebugGearSet() const {
    std::string text = "Gears: ";
    for (const GearIdentifier& gear : gears)
        text += fmt::format("{} [{:.0f}-{:.0f}] ", gear.gear, gear.minSpeed, gear.maxSpeed);
    return text;
}
