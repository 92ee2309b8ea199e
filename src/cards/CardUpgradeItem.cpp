/*
 * Shows one card of the collection and follows it as it levels up. Initialize draws everything
 * from a card entry and keeps a pointer to it, which a tap later passes to the hub before the
 * upgrade panel opens. When a level-up completes, the hub hands over the entry of the new level,
 * and the item showing that card redraws itself from it and starts its animation.
 */
#include "cards/CardUpgradeItem.h"

#include "cards/CardUpgradeDatabaseSO.h"
#include "cards/CardUpgradeMappingSO.h"
#include "cards/CardUpgradeScreenController.h"
#include "core/hub/events/Cards.h"
#include "platform/data/Registry.h"
#include "platform/math/Normalize.h"
#include "platform/motion/Animator.h"
#include "platform/text/Format.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

namespace Hub = Managers::EventManager;

namespace CardUpgradeSystem {

REGISTER(CardUpgradeItem)
CALLABLE(CardUpgradeItem, AnimationEnd)

void CardUpgradeItem::OnEnabled() {
    Listen(Hub::CardUpgradeLevelUpCompleted, &CardUpgradeItem::UpgradeCompleted);
    if (button) Listen(button->onClick, &CardUpgradeItem::ActivateInfoPanel);
}

void CardUpgradeItem::Initialize(CardUpgradeData* card) {
    // Comes first because Type() reads through it. The entry isn't copied, so it must outlive its
    // use here.
    _data = card;
    const int progress = card->currentProgress, target = card->targetProgress;
    const bool isMaxed = Hub::CardUpgradeMaxed(Type());
    // The level matters as well: a card at level 2 with no spare cards is unlocked. This is the
    // reverse of the manager's IsCardUnlocked.
    const bool isLocked = card->level < 2 && progress == 0;

    nameText->SetText(cardUpgradeMapping->GetCardUpgradeHeader(Type()));
    levelText->SetText(Text::FormatLocal("Level {0}", card->level));
    tierImage->SetSprite(
        cardUpgradeMapping->GetCardUpgradeTierSprite(cardUpgradeDatabase->GetTierByType(Type())));
    icon->SetSprite(cardUpgradeMapping->GetCardUpgradeIcon(Type()));
    arrowObject->SetActive(!isMaxed && progress >= target);
    notifObject->SetActive(card->hasNotif);

    // 3 cards of 12 fill a quarter. A maxed card shows a full bar instead, whatever its progress.
    const auto share = Normalize<float>(progress, 0, target, 0, 1);
    fillImage->SetFillAmount(isMaxed ? 1 : share);
    amountText->SetText(isMaxed ? "MAX" : Text::FormatLocal("{0}/{1}", progress, target));

    for (const Ref<SceneObject> object : unlockedObjects) object->SetActive(!isLocked);
    for (const Ref<SceneObject> object : lockedObjects) object->SetActive(isLocked);
    if (button) button->SetInteractable(!isLocked);
}

void CardUpgradeItem::ActivateInfoPanel() {
    // The request below clears the flag in the data, but no event comes back to redraw this item.
    notifObject->SetActive(false);
    Hub::CardUpgradeInfoPanelRequested(_data);
    CardUpgradeScreenController::ChangePanel(CardPanelType::Upgrade);
}

void CardUpgradeItem::UpgradeCompleted(CardUpgradeData* card) {
    // Every enabled item hears this. One without a card has to leave first, since Type() would
    // read through nothing.
    if (!_data || card->upgradeType != Type()) return;
    Initialize(card);
    if (animator) animator->Set("isUpgraded", true);
}

void CardUpgradeItem::AnimationEnd() {
    // Lowers the flag so that the next level-up can raise it again.
    if (animator) animator->Set("isUpgraded", false);
}

}  // namespace CardUpgradeSystem
