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
    FIELDS(autopilotTierSpriteMappings, bronze, silver, gold, platinum, diamond, master)

    Colour GetRivalRaceLeagueTierStrokeColor(int tier) const;
    static Colour GetRivalRaceLeagueTierStrokeColorForWeekendEvent(EventTypes event);
    std::string_view GetRivalRaceLeagueTierText(int tier) const;
    static std::string_view GetRivalRaceLeagueTierTextForWeekendEvent(EventTypes event);

    // The autopilot's tiers.

    const Sprite& GetAutopilotTierSprite(AutopilotTierType tier) const;
    Colour GetAutopilotTierColor(AutopilotTierType tier) const;
    static std::string_view GetAutopilotTierText(AutopilotTierType tier);

    // The garages. An unknown league has the sprites of the lowest, an unknown event none.

    const Sprite& GetGarageTierSprite(int tier) const;
    static const Sprite& GetGarageTierSpriteForWeekendEvent(EventTypes event);
    const Sprite& GetGarageLockedStateStrokeSprite(int tier) const;
    static const Sprite& GetGarageLockedStateStrokeSpriteForWeekendEvent(EventTypes event);
    const Sprite& GetGarageAvailableStateStrokeSprite(int tier) const;
    static const Sprite& GetGarageAvailableStateStrokeSpriteForWeekendEvent(EventTypes event);

private:
    struct League {
        const LeagueSpriteMapping& sprites;
        std::string_view text;
        Colour strokeColor = sprites.strokeColor;
    };
    League OfTier(int tier) const;
    static League OfEvent(EventTypes event);
};

}  // namespace Scriptables
