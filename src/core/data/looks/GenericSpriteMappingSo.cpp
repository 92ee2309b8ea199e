/*
 * Gives leagues, weekend events and autopilot tiers their sprites, colours and names. The getters
 * for leagues and events come in pairs, which go through OfTier or OfEvent and take one part of
 * the League they return. That League only refers to its sprites, which lie in this asset, in the
 * event's record or in a static empty mapping. Autopilot tiers have a map of their own, while
 * their names are fixed in the code.
 */
#include "core/data/looks/GenericSpriteMappingSo.h"

#include "core/data/events/WeekendEvent.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"

namespace Scriptables {

REGISTER(GenericSpriteMappingSo)

GenericSpriteMappingSo::League GenericSpriteMappingSo::OfTier(int tier) const {
    switch (tier) {
        case 1:
            return {bronze, "BRONZE"};
        case 2:
            return {silver, "SILVER"};
        case 3:
            return {gold, "GOLD"};
        case 4:
            return {platinum, "PLATINUM"};
        case 5:
            return {diamond, "DIAMOND"};
        case 6:
            return {master, "MASTER"};
        default:
            // Any other number, such as 0 or 7, borrows the sprites of bronze but not its colour.
            // The third value replaces the stroke colour that League would otherwise copy from the
            // sprites.
            return {bronze, "UNKNOWN TIER", Colour()};
    }
}

GenericSpriteMappingSo::League GenericSpriteMappingSo::OfEvent(EventTypes event) {
    // Static because League keeps a reference to it, which must still hold after this function
    // returns.
    static const LeagueSpriteMapping none;
    const WeekendEvent* record = WeekendEvent::Find(event);
    // Events carry their own league look, and the region takes the place of the league's name. An
    // unknown event gets empty sprites rather than those of bronze.
    return record ? League{record->league, record->region} : League{none, "UNKNOWN EVENT"};
}

Colour GenericSpriteMappingSo::GetRivalRaceLeagueTierStrokeColor(int tier) const {
    return OfTier(tier).strokeColor;
}
Colour GenericSpriteMappingSo::GetRivalRaceLeagueTierStrokeColorForWeekendEvent(EventTypes event) {
    return OfEvent(event).strokeColor;
}
std::string_view GenericSpriteMappingSo::GetRivalRaceLeagueTierText(int tier) const {
    return OfTier(tier).text;
}
std::string_view GenericSpriteMappingSo::GetRivalRaceLeagueTierTextForWeekendEvent(EventTypes event) {
    return OfEvent(event).text;
}

const Sprite& GenericSpriteMappingSo::GetGarageTierSprite(int tier) const {
    // The League is gone after this line, but the sprite isn't part of it: the reference leads to
    // the mapping behind it. Holding the sprites by value in League would leave this and the
    // getters below with dangling references.
    return OfTier(tier).sprites.tierSprite;
}
const Sprite& GenericSpriteMappingSo::GetGarageTierSpriteForWeekendEvent(EventTypes event) {
    return OfEvent(event).sprites.tierSprite;
}
const Sprite& GenericSpriteMappingSo::GetGarageLockedStateStrokeSprite(int tier) const {
    return OfTier(tier).sprites.lockedStateStrokeSprite;
}
const Sprite& GenericSpriteMappingSo::GetGarageLockedStateStrokeSpriteForWeekendEvent(EventTypes event) {
    return OfEvent(event).sprites.lockedStateStrokeSprite;
}
const Sprite& GenericSpriteMappingSo::GetGarageAvailableStateStrokeSprite(int tier) const {
    return OfTier(tier).sprites.availableStateStrokeSprite;
}
const Sprite& GenericSpriteMappingSo::GetGarageAvailableStateStrokeSpriteForWeekendEvent(EventTypes event) {
    return OfEvent(event).sprites.availableStateStrokeSprite;
}

const Sprite& GenericSpriteMappingSo::GetAutopilotTierSprite(AutopilotTierType tier) const {
    if (!autopilotTierSpriteMappings.Contains(tier)) {
        // The warning doesn't end the call; the map's answer for a missing key is returned below.
        Log::Warning("Sprite for Autopilot Tier Type {} not found!", NameOf(tier));
    }
    return autopilotTierSpriteMappings.Get(tier).tierSprite;
}

Colour GenericSpriteMappingSo::GetAutopilotTierColor(AutopilotTierType tier) const {
    if (!autopilotTierSpriteMappings.Contains(tier)) {
        Log::Warning("Color for Autopilot Tier Type {} not found!", NameOf(tier));
    }
    return autopilotTierSpriteMappings.Get(tier).tierColor;
}

std::string_view GenericSpriteMappingSo::GetAutopilotTierText(AutopilotTierType tier) {
    // The names shown differ from those of the enum, so NameOf can't replace this: COMMON reads
    // "ROOKIE" and MYTHIC "GRANDMASTER". Without a default case, compilers can warn when a new
    // tier is left out.
    switch (tier) {
        case AutopilotTierType::COMMON:
            return "ROOKIE";
        case AutopilotTierType::RARE:
            return "APPRENTICE";
        case AutopilotTierType::EPIC:
            return "DRIFTER";
        case AutopilotTierType::LEGEND:
            return "LEGEND";
        case AutopilotTierType::MYTHIC:
            return "GRANDMASTER";
    }
    return "Unknown Tier";
}

}  // namespace Scriptables
