#pragma once
#include <string>

#include "core/vocabulary/Cards.h"
#include "core/vocabulary/Presentation.h"
#include "platform/assets/Asset.h"
#include "platform/data/OrderedMap.h"
#include "platform/ui/Sprite.h"

namespace CardUpgradeSystem {

struct CardLook {
    std::string name, description;
    Sprite icon;
    FIELDS(name, description, icon)
};

/// How all cards of a tier look, and how they are revealed: the rarer, the brighter and the louder.
struct CardTierLook {
    Colour colour;
    Sprite card;      // in the collection
    Sprite unlocked;  // as it is revealed
    Colour glow{1, 1, 1, 0};
    SoundType sound = SoundType::CardFlip;
    FIELDS(colour, card, unlocked, glow, sound)
};

/// What boost cards are called and how they look.
class CardUpgradeMappingSO : public Asset {
public:
    OrderedMap<CardUpgradeType, CardLook> cards;
    OrderedMap<CardTierType, CardTierLook> tiers;
    FIELDS(cards, tiers)

    const Sprite& GetCardUpgradeIcon(CardUpgradeType type) const { return cards.Get(type).icon; }
    const std::string& GetCardUpgradeHeader(CardUpgradeType type) const { return cards.Get(type).name; }
    const std::string& GetCardUpgradeDescription(CardUpgradeType type) const {
        return cards.Get(type).description;
    }
    const Sprite& GetCardUpgradeTierSprite(CardTierType tier) const { return tiers.Get(tier).card; }
    const Sprite& GetCardUnlockedTierSprite(CardTierType tier) const { return tiers.Get(tier).unlocked; }
    const Colour& GetCardTierColor(CardTierType tier) const { return tiers.Get(tier).colour; }
};

}  // namespace CardUpgradeSystem
