/*
 * Gives the card of the idle screen its look and moves it in and out. Initialize of the base has
 * to wake the object first, because ShowOrHideOffer changes alpha and input but never activates
 * it.
 */
#include "chests/offers/ChestOfferDisplay.h"

#include "chests/ChestBase.h"
#include "core/interfaces/ITierMappingProvider.h"
#include "core/screens/CanvasUtilities.h"
#include "platform/data/Registry.h"
#include "platform/text/NumberFormat.h"

namespace Chest::CustomizationChestStack {

REGISTER(ChestOfferDisplay)

const Sprite& ChestOfferDisplay::Background(ChestType chestType) const {
    return tierMapping->GetOfferBackgroundSprite(chestType);
}

std::string ChestOfferDisplay::ItemCountText(int count) const { return ToText(count) + " ITEMS"; }

std::string ChestOfferDisplay::TierText(const ChestSystem::ChestBase& chest,
                                        CustomizationTierType tier) const {
    return "%" + chest.GetTierPercentage(tier);
}

void ChestOfferDisplay::ShowOrHideOffer(bool show) {
    // An earlier fade would go on pulling the same alpha, perhaps the other way.
    _fade.Kill();
    // Input follows at once, not after the fade, so a card that is fading out takes no more taps.
    canvasGroup->SetInteractable(show);
    canvasGroup->SetBlocksRaycasts(show);
    _fade = Utilities::CanvasUtilities::DOFade(*canvasGroup, show ? 1 : 0, 0.3f).Ease(Ease::InOutSine);
    if (!show) {
        // The object has to stay active until the fade has ended, or nothing of it would be seen.
        _fade.OnComplete(this, &ChestOfferDisplay::HideNow);
        return;
    }
    _move.Kill();
    // Put back to the start each time, so that the card rises into place even if the last move was
    // cut short.
    scaleParent->SetAnchoredPosition({0, -65});
    _move = Tween::LocalPosition(scaleParent, glm::vec3(0), 0.3f).Ease(Ease::OutBack);
}

// Serves both as the end of a fade and as a hide without one. Alpha goes to 0 so that the next
// show fades in from nothing.
void ChestOfferDisplay::HideNow() {
    _fade.Kill();
    canvasGroup->SetAlpha(0);
    Object().SetActive(false);
}

}  // namespace Chest::CustomizationChestStack
