#pragma once
#include "core/util/Singleton.h"
#include "platform/assets/Template.h"
#include "platform/ui/Sprite.h"

class Button;
class Label;
class RectTransform;

namespace RaceMechanics::Scripts::UI {

class RewardedButton;

/// Back to the start; after a won race, to the next one.
void LeaveUpgradeArea();

/// How far the car is on its way to the next tier, and the ways out of the hall.
class UpgradeAreaPanel : public Extensions::Singleton<UpgradeAreaPanel> {
public:
    Ref<SceneObject> upgradeLevelDisplayParent;
    AssetRef<Template> upgradeLevelDisplayObject;  // a mark for each upgrade of the tier
    Sprite upgradedSprite, maxSprite;              // one that was bought, and in a tier that is complete
    Ref<Label> currentLevelText, nextLevelText;
    Ref<Button> openGarageButton, tapToContinueButton;
    Ref<RewardedButton> moneyRWButton;
    Ref<RectTransform> rwButtonMoneyIcon;  // where its coins come from
    FIELDS(upgradeLevelDisplayParent, upgradeLevelDisplayObject, upgradedSprite, maxSprite, currentLevelText,
           nextLevelText, openGarageButton, tapToContinueButton, moneyRWButton, rwButtonMoneyIcon)

    void UpdateLevelDisplayImages() const;

private:
    void OnEnabled() override;
    static void OpenGarageButtonAction();
    void UpdateCarLevelDisplay(int level) const;
};

}  // namespace RaceMechanics::Scripts::UI
