/*
 * Fills in a drawn card and animates its reveal. Initialize has to come before Show, because the
 * tweens that Show starts call Turn and Fade on every step, and both look up the sound or glow of
 * the tier stored there. Show, Hide and Hurry act on the tweens bound to this item, so starting
 * one motion ends the one before.
 */
#include "cards/CardUnlockedItem.h"

#include "cards/CardUpgradeDatabaseSO.h"
#include "cards/CardUpgradeMappingSO.h"
#include "core/hub/SoundManager.h"
#include "core/hub/events/Sounds.h"
#include "core/vocabulary/Driving.h"
#include "platform/data/Registry.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

namespace CardUpgradeSystem {

REGISTER(CardUnlockedItem)

namespace {
constexpr glm::vec3 fullSize{1.57f, 1.57f, 1};
}

void CardUnlockedItem::OnCreated() {
    if (glow) Tween::Turn(glow, {0, 0, 1}, 360, 20).Ease(Ease::Linear).Loops();
}

void CardUnlockedItem::Initialize(const CardUnlockedData& data) {
    const CardUpgradeType type = data.upgradeType;
    _tier = cardUpgradeDatabase->GetTierByType(type);
    tierText->SetText(CardUpgradeDatabaseSO::FormatTierType(_tier));
    tierImage->SetSprite(cardUpgradeMapping->GetCardUnlockedTierSprite(_tier));
    icon->SetSprite(cardUpgradeMapping->GetCardUpgradeIcon(type));
    newObject->SetActive(data.isNew);
    // The small form has neither label, so both may be missing.
    if (cardNameText) cardNameText->SetText(cardUpgradeMapping->GetCardUpgradeHeader(type));
    if (descriptionText) descriptionText->SetText(cardUpgradeMapping->GetCardUpgradeDescription(type));
}

Tween CardUnlockedItem::Show() {
    // Tweens left from an earlier Show or Hide would otherwise go on changing the same scale,
    // rotation and alpha.
    Tween::KillAll(this);
    Place().SetLocalScale(0);
    Tween::Value(this, &CardUnlockedItem::Fade, 0, 1, 0.65f).Ease(Ease::InCubic);  // no word before its face
    // Starts with the back to the viewer and is done after 0.4, before growing and fading end at
    // 0.65; that is why the scale tween can stand for the whole motion.
    Tween::Value(this, &CardUnlockedItem::Turn, 180, 0, 0.4f).Ease(Ease::InOutSine);
    return Tween::Scale(this, fullSize, 0.65f).Ease(Ease::OutBack).Of(this);
}

Tween CardUnlockedItem::Hide(bool instant) {
    Tween::KillAll(this);
    return Tween::Scale(this, 0, instant ? 0 : 0.125f).Ease(Ease::InBack).Of(this);
}

// Completing, unlike killing, takes each tween to its end value, so the card stands face up at
// full size.
void CardUnlockedItem::Hurry() { Tween::CompleteAll(this); }

void CardUnlockedItem::Turn(float degrees) {
    Place().SetLocalRotation(glm::angleAxis(glm::radians(degrees), glm::vec3(0, 1, 0)));
    const bool showsBack = degrees > 90;
    // True once per turn: the back is still active from the last step while the angle has already
    // come down to 90 or less. Going from 95 to 85 plays the sound; at 70 the back is off and
    // nothing plays. So this must be asked before SetActive below.
    if (back->IsActiveSelf() && !showsBack) {
        Managers::SoundManager::PlaySound(cardUpgradeMapping->tiers.Get(_tier).sound);
        Managers::EventManager::HapticPulse(QX::Haptic::HapticType::Light);
    }
    back->SetActive(showsBack);
    tierImage->Object().SetActive(!showsBack);
}

void CardUnlockedItem::Fade(float share) {
    cardNameText->SetAlpha(share);
    descriptionText->SetAlpha(share);
    const Colour& light = cardUpgradeMapping->tiers.Get(_tier).glow;
    // The share scales the alpha of the tier's own colour: 0.8 at half the motion gives 0.4.
    glow->SetColour(light.WithAlpha(light.a * share));
    glow->Place().SetLocalScale(share);
}

}  // namespace CardUpgradeSystem
