/*
 * Adds a time bar and fades to the offered chest. Its owner calls Initialize, then
 * UpdateOfferDuration and ShowOrHideOffer, and goes on feeding the bar while the offer runs.
 */
#pragma once
#include "chests/offers/ChestOfferCard.h"
#include "platform/motion/Tween.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/RectTransform.h"

namespace Chest::CustomizationChestStack {

/// A chest that is offered on the idle screen for some seconds.
class ChestOfferDisplay final : public ChestOfferCard {
public:
    Ref<Image> durationImage;
    Ref<CanvasGroup> canvasGroup;
    Ref<RectTransform> scaleParent;
    FIELDS_AFTER(ChestOfferCard, durationImage, canvasGroup, scaleParent)

    void UpdateOfferDuration(float fillAmount) { durationImage->SetFillAmount(fillAmount); }
    void ShowOrHideOffer(bool show);
    void HideNow();

private:
    const Sprite& Background(ChestType chestType) const override;
    std::string ItemCountText(int count) const override;
    std::string TierText(const ChestSystem::ChestBase& chest, CustomizationTierType tier) const override;

    // Kept so that a later call can stop a motion that still runs.
    Tween _fade, _move;
};

}  // namespace Chest::CustomizationChestStack
