#pragma once
#include "core/hub/QXButton.h"
#include "core/interfaces/IPlayerUpgradeData.h"
#include "platform/assets/Template.h"
#include "platform/motion/Animator.h"
#include "platform/tasks/Task.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

namespace UI::Arcade {

/// One of the driver's upgrades, and its next level for bolts.
class PlayerUpgradeSection final : public Component {
public:
    Ref<QXButton> button;
    Ref<Label> headerText, descriptionText, costText, levelText, currentValueText, nextValueText,
        unlockConditionText;
    Ref<Image> iconImage, buttonImage;
    Sprite buttonPassiveSprite, buttonActiveSprite;
    Ref<SceneObject> earningLayout;  // where the value goes from here
    Ref<SceneObject> moneyIconParent, unlockConditionLabel;
    Ref<Animator> _animator;
    Ref<SceneObject> TutorialHighlight;  // until he buys
    FIELDS(button, headerText, descriptionText, costText, levelText, currentValueText, nextValueText,
           unlockConditionText, iconImage, buttonImage, buttonPassiveSprite, buttonActiveSprite,
           earningLayout, moneyIconParent, unlockConditionLabel, _animator, TutorialHighlight)

    void Initialize(PlayerUpgrade& upgrade);

private:
    void OnEnabled() override;
    void UpdateVisuals();
    bool CanBuy() const;
    void UpdateButtonActivity();
    void ShowUnlocked(bool isUnlocked);
    /// Shows once that it can be bought by now.
    Task<> CheckUnlockCondition();
    void Buy();

    Inject<Interfaces::IPlayerUpgradeData> playerUpgradeData{this};
    Ref<PlayerUpgrade> _upgrade;
    bool _isUnlocking = false;
};

}  // namespace UI::Arcade
