#pragma once
#include <string_view>

#include "core/vocabulary/Upgrades.h"
#include "platform/assets/Asset.h"
#include "platform/data/OrderedMap.h"
#include "platform/ui/Sprite.h"

enum class EventTypes;

namespace Scriptables {

struct AutopilotTierSpriteMapping {
    Sprite tierSprite;
    Colour tierColor;
    FIELDS(tierSprite, tierColor)
};

/// How a league of rival races, and the garage that goes with it, is shown.
struct LeagueSpriteMapping {
    Colour strokeColor;
    Sprite tierSprite, lockedStateStrokeSprite, availableStateStrokeSprite;
    FIELDS(strokeColor, tierSprite, lockedStateStrokeSprite, availableStateStrokeSprite)
};

/// Sprites, colours and names of the leagues, which count from 1, of the weekend events and of the
/// autopilot's tiers.
class GenericSpriteMappingSo : public Asset {
public:
    OrderedMap<AutopilotTierType, AutopilotTierSpriteMapping> autopilotTierSpriteMappings;
    LeagueSpriteMapping bronze, silver, gold, platinum, diamond, master;
    LeagueSpriteMapping japanEvent, germanEvent, americaEvent, dubaiEvent;
    FIELDS(autopilotTierSpriteMappings, bronze, silver, gold, platinum, diamond, master, japanEvent,
           germanEvent, americaEvent, dubaiEvent)

    Colour GetRivalRaceLeagueTierStrokeColor(int tier) const;
    Colour GetRivalRaceLeagueTierStrokeColorForWeekendEvent(EventTypes event) const;
    std::string_view GetRivalRaceLeagueTierText(int tier) const;
    std::string_view GetRivalRaceLeagueTierTextForWeekendEvent(EventTypes event) const;

    // The autopilot's tiers.

    const Sprite& GetAutopilotTierSprite(AutopilotTierType tier) const;
    Colour GetAutopilotTierColor(AutopilotTierType tier) const;
    static std::string_view GetAutopilotTierText(AutopilotTierType tier);

    // The garages. An unknown league has the sprites of the lowest, an unknown event none.

    const Sprite& GetGarageTierSprite(int tier) const;
    const Sprite& GetGarageTierSpriteForWeekendEvent(EventTypes event) const;
    const Sprite& GetGarageLockedStateStrokeSprite(int tier) const;
    const Sprite& GetGarageLockedStateStrokeSpriteForWeekendEvent(EventTypes event) const;
    const Sprite& GetGarageAvailableStateStrokeSprite(int tier) const;
    const Sprite& GetGarageAvailableStateStrokeSpriteForWeekendEvent(EventTypes event) const;

private:
    struct League {
        const LeagueSpriteMapping& sprites;
        std::string_view text;
        Colour strokeColor = sprites.strokeColor;
    };
    League OfTier(int tier) const;
    League OfEvent(EventTypes event) const;
};

}  // namespace Scriptables
