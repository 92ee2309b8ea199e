/*
 * Fills a card from a catalogue entry and, if given, an owned item. The icon is required, but the
 * other widgets are optional, so one class serves both small cells and large panels. Nothing is
 * kept between calls: after a change to the item, Show must be called again.
 */
#include "inventory/screens/ItemCard.h"

#include "inventory/items/BaseInventoryInstanceItem.h"
#include "inventory/items/ItemLooks.h"
#include "platform/data/Registry.h"
#include "platform/text/Format.h"

namespace InventorySystem {

REGISTER(ItemCard)

std::string ItemCard::ProfitText(float percent) { return Text::FormatLocal("+{0}% All Profit", percent); }

void ItemCard::Show(const BaseInventoryItem& base, const BaseInventoryInstanceItem* item) {
    const TierVisualData& looks = ItemTierUtils::GetBGSprites(base.Tier);
    // Without an owned item the card counts as an ordinary one, not as a blueprint.
    const bool isBlueprint = item && item->IsBlueprint;
    iconImage->SetSprite(ItemVisualHolder::GetSpriteDetails(base.SpecificItemType));
    if (bgImage) bgImage->SetSprite(isBlueprint ? looks.BlueprintBG : looks.DefaultBG);
    if (bluePrintBG) bluePrintBG->SetActive(isBlueprint);
    for (const auto& image : tierDisplayImages) image->SetColour(looks.Color);
    if (tierText) {
        tierText->SetText(NameOf(base.Tier));
        tierText->SetColour(looks.Color);
    }
    if (levelText) {
        // The level is hidden for a blueprint and for a catalogue entry that nobody owns.
        levelText->Object().SetActive(item && !isBlueprint);
        if (item) levelText->SetText(std::to_string(item->Level));
    }
    if (nameText) nameText->SetText(base.ItemName);
    // An owned item shows its own value, a catalogue entry the base value of its tier. A value of
    // 5 goes into the text as "+5% All Profit", with the number in the local format.
    if (dynamicAttributeText)
        dynamicAttributeText->SetText(
            ProfitText(item ? ItemTierUtils::GetDynamicAttributeValue(*item, base)
                            : ItemTierUtils::GetBaseDynamicAttributeValue(base.Tier)));
    if (staticAttributeText)
        staticAttributeText->SetText(ItemTierUtils::GetAttributesText(base.StaticAttributes));
}

}  // namespace InventorySystem
