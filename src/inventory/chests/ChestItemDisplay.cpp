/*
 * Dresses a card in an item's looks, lets it appear and can make it fly in from a point. OnCreated
 * hides the card, Initialize fills and shows it, and LeapFrom comes last, once the layout has
 * placed the card.
 */
#include "inventory/chests/ChestItemDisplay.h"

#include "core/data/items/BaseInventoryItem.h"
#include "core/screens/CanvasUtilities.h"
#include "inventory/items/ItemLooks.h"
#include "platform/data/Registry.h"

namespace InventorySystem {

REGISTER(ChestItemDisplay)

void ChestItemDisplay::OnCreated() {
    _canvasGroup->SetAlpha(0);
    SetExtraItemEffect(false);
}

void ChestItemDisplay::Initialize(const BaseInventoryItem& item) {
    BaseItem = &item;
    const TierVisualData& looks = ItemTierUtils::GetBGSprites(item.Tier);
    _bgImage->SetSprite(item.IsBlueprint() ? looks.BlueprintBG : looks.DefaultBG);
    _bluePrintBG->SetActive(item.IsBlueprint());
    _iconImage->SetSprite(ItemVisualHolder::GetSpriteDetails(item.SpecificItemType));
    _levelText->Object().SetActive(!item.IsBlueprint());
    _levelText->SetText("1");
    _tierText->SetText(NameOf(item.Tier));
    _tierText->SetColour(looks.Color);

    // Both lists are indexed by the tier's number, so they cover 0 to 4 and a further tier needs
    // an entry in each. Tier 2, for instance, glows at 0.7 and throws 18 sparks.
    constexpr float shine[] = {0, 0.3f, 0.7f, 1, 1};
    constexpr int bursts[] = {0, 6, 18, 40, 60};
    const auto tier = static_cast<size_t>(item.Tier);
    glow->SetColour(looks.Color.WithAlpha(shine[tier]));
    sparks->SetColour(looks.Color);
    constexpr float arrival = 0.15f;  // seconds
    Tween::After(arrival).OnComplete(this, [this, count = bursts[tier]] { sparks->Burst(count); });
    Utilities::CanvasUtilities::SetPanelVisibility(*_canvasGroup, true, _fade, _scale, 0.1f, 0.8f);
}

void ChestItemDisplay::LeapFrom(glm::vec3 worldPoint) const {
    Transform& card = _bgImage->Place();
    // Read before the card is moved, since the tween has to end here. The background image moves,
    // not the root, whose place belongs to the layout.
    const glm::vec3 home = card.LocalPosition();
    card.SetLocalPosition(Place().ToLocal(worldPoint));
    Tween::LocalPosition(_bgImage, home, 0.2f).Ease(Ease::OutCubic);
}

}  // namespace InventorySystem
