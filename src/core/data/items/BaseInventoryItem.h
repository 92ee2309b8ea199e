#pragma once
#include <string>
#include <vector>

#include "core/vocabulary/ItemKinds.h"
#include "core/vocabulary/LiveEvents.h"

namespace InventorySystem {

/// A chance that an item helps while the player drives. Those of one kind add up.
struct StaticAttribute {
    StaticAttributeType Type{};
    float Percentage = 0;
    float Duration = 0;  // seconds; 0 for what happens at once
};

/// A thing that the driver can wear, as the catalogue describes it. It lasts as long as the game.
class BaseInventoryItem {
public:
    ItemKind SpecificItemType;
    std::string ItemName;
    std::string Description;
    ItemTierType Tier{};
    EventTypes EventType{};  // a mythic one comes only from the chest of its event
    std::vector<StaticAttribute> StaticAttributes;
    std::vector<ItemKind> NeededItems;  // which forging it uses up

    ItemType TabType() const { return SpecificItemType.tab; }
    /// Whether it has to be forged before it can be worn.
    bool IsBlueprint() const { return !NeededItems.empty(); }
};

}  // namespace InventorySystem
