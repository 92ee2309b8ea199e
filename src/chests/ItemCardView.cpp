/*
 * Fills a card view from the data of one drawn card and fades it in or hides it. `Setup` picks the
 * block for the card's type and, if there is an item, passes it to `ShowItem`, which looks up
 * colours, names and experience in the injected tables. Visibility is separate: `ShowCard` and
 * `HideCard` touch only the alpha of the group and share one tween.
 */
#include "chests/ItemCardView.h"

#include "chests/ChestTables.h"
#include "core/interfaces/ITierMappingProvider.h"
#include "core/screens/CanvasUtilities.h"
#include "platform/data/Registry.h"
#include "platform/text/NumberFormat.h"

namespace ChestSystem {

REGISTER(ItemCardView)

void ItemCardView::Setup(const CustomizationCardData& card) {
    data = card;
    customizationBlock->SetActive(card.CardType == ChestCardType::Customization);
    currencyBlock->SetActive(card.CardType == ChestCardType::Currency);
    ownedMark->SetActive(card.isDuplicate);
    amountText->SetText("+" + ToLocalText(card.amount));
    if (card.Item) ShowItem(*card.Item);
    // A view may be filled more than once, so the effect of an earlier card is cleared. Whoever
    // wants it must switch it on after `Setup`.
    SetExtraItemEffect(false);
}

void ItemCardView::ShowItem(const CustomizationItemBase& item) {
    const CustomizationTierType tier = item.CustomizationTierType;
    tierText->SetText(NameOf(tier));
    tierText->SetColour(tierMapping->GetTierColor(tier));
    tierBackground->SetSprite(tierMapping->GetTierBackground(tier));
    kindText->SetText(customizationMapping->GetCustomizationName(item.CustomizationType));
    experienceText->SetText("+" + ToLocalText(customizationTierXpDatabase->GetXPForTier(tier)));
    // The picture is filled before the swatch is applied, so that the lines below have the last
    // word on its colour images.
    picture.Show(item);
    const Sprite* swatch = swatches.Find(item.CustomizationType);
    // A kind without a swatch has no colour to show, so the steps for colours are left out.
    if (!swatch) return picture.firstColour->Object().SetActive(false);
    picture.firstColour->SetSprite(*swatch);
    picture.secondColour->Object().SetActive(item.CustomizationType == CustomizationType::BodyPaint);
}

void ItemCardView::ShowCard() {
    // A fade that still runs is stopped first, else two tweens would write the same alpha.
    _fade.Kill();
    _fade = Utilities::CanvasUtilities::DOFade(*canvasGroup, 1, 0.15f);
}

void ItemCardView::HideCard() {
    // Without this a running fade-in would raise the alpha again after it was set to 0.
    _fade.Kill();
    canvasGroup->SetAlpha(0);
}

}  // namespace ChestSystem
