#pragma once
#include <string>
#include <vector>

#include "core/data/items/BaseInventoryItem.h"
#include "core/vocabulary/Chests.h"
#include "platform/assets/Asset.h"
#include "platform/data/OrderedMap.h"
#include "platform/drawing/Colour.h"
#include "platform/ui/Sprite.h"

namespace InventorySystem {

struct BaseInventoryInstanceItem;

/// What shows a tier: behind a thing, in its corner, behind a blueprint, on its panel, on a button.
struct TierVisualData {
    Colour Color{1, 1, 1, 1};
    Sprite DefaultBG, SituationBG, BlueprintBG, PopupBG, ButtonBG;
    FIELDS(Color, DefaultBG, SituationBG, BlueprintBG, PopupBG, ButtonBG)
};

struct ChestVisual {
    Sprite ChestSprite;
    Colour ChestColor{0, 0, 0, 0};
    Sprite ButtonBGSprite;
    FIELDS(ChestSprite, ChestColor, ButtonBGSprite)
};

/// How things for the driver look, `content/inventory/Looks.json`. What is missing there is empty, or white.
class ItemVisualHolder : public Asset {
public:
    OrderedMap<ItemTierType, TierVisualData> TierVisuals;
    OrderedMap<ItemType, Sprite> TabVisuals;
    OrderedMap<ItemKind, Sprite> ItemSprites;
    OrderedMap<ChestType, ChestVisual> ChestVisuals;
    FIELDS(TierVisuals, TabVisuals, ItemSprites, ChestVisuals)

    static const ItemVisualHolder& Instance();
    /// That of its tab when it has none of its own.
    static const Sprite& GetSpriteDetails(const ItemKind& kind);

private:
    void Read(const Json& content, DataReader& reader) override;
};

namespace ItemTierUtils {
const TierVisualData& GetBGSprites(ItemTierType tier);
Colour GetColorForTier(ItemTierType tier);
/// Percent of income on top.
float GetDynamicAttributeValue(const BaseInventoryInstanceItem& item, const BaseInventoryItem& base);
float GetBaseDynamicAttributeValue(ItemTierType tier);
/// A line for each kind: "+8% Acceleration".
std::string GetAttributesText(const std::vector<StaticAttribute>& attributes);
}  // namespace ItemTierUtils

namespace UIUtils {
const Sprite& GetTabIcon(ItemType tab);
const ChestVisual& GetChestVisual(ChestType chest);
/// The tier of a chest's best things. That of event chests is mythic.
ItemTierType GetChestTierTypeByItemTierType(ChestType chest);  // spare
/// The live event that a chest belongs to, if any.
EventTypes ConvertChestTypeToEventType(ChestType chest);

const std::string& GetStaticAttributeDisplayText(StaticAttributeType type);
/// Shows that an attribute fires.
const Sprite& GetStaticAttributeFeedbackSprite(StaticAttributeType type);
}  // namespace UIUtils

}  // namespace InventorySystem
