/*
 * Declares the section that stands for one generator in the panel. Its widgets come from the
 * template, its quest from the controller through Initialize, and the click handler leads from
 * there to GeneratorUpgrades. The methods that read the quest expect Initialize to have run.
 */
#pragma once
#include "economy/upgrades/DoublingProgress.h"
#include "platform/objects/Component.h"
#include "platform/ui/Button.h"
#include "platform/ui/Sprite.h"

class GeneratorUpgrades;
struct UpgradeQuest_A;
namespace Interfaces {
class ICarUpgradeQuestHolderProvider;
class ICarUpgrades;
class IGameSettingsProvider;
}  // namespace Interfaces
namespace LayoutUtils {
class LayoutForceArrangement;
}

namespace CarUpgradeQuest::Core {

/// One generator in the list: unlocks it, then buys its levels.
class QuestSection final : public Component {
public:
    // Public, because the controller hands it to the tutorial together with tutorialHighlight.
    Ref<::Button> button;
    // The code sets these labels without a check, so the template has to fill in each of them.
    Ref<Label> headerText, costText, levelText, currentEarningText, plusEarningText, progressText,
        descriptionText;
    // Switched on and off through a helper that skips an empty one.
    Ref<SceneObject> currencyIcon, lockText, earningLayout, earningArrow, progressBar;
    Ref<Image> iconImage, buttonImage, upgradeProgressImage;
    Sprite buttonPassiveSprite, buttonActiveSprite;
    // May be empty; a doubling then plays no banner.
    Ref<Label> x2IncomeText;
    Ref<LayoutUtils::LayoutForceArrangement> layoutForceArrangement;
    Ref<SceneObject> tutorialHighlight;
    FIELDS(button, headerText, costText, levelText, currentEarningText, plusEarningText, progressText,
           descriptionText, currencyIcon, lockText, earningLayout, earningArrow, progressBar, iconImage,
           buttonImage, upgradeProgressImage, buttonPassiveSprite, buttonActiveSprite, x2IncomeText,
           layoutForceArrangement, tutorialHighlight)

    void Initialize(UpgradeQuest_A& quest);

    /// It carries the tutorial of the first upgrade, until its first purchase. That one is free.
    bool IsTutorialSection = false;

private:
    void OnEnabled() override;
    void OnDestroyed() override;

    bool IsTutorialActive() const;
    // This and CanBuy read _quest unchecked, so callers look at it first.
    double Cost() const;
    bool CanBuy() const;
    void ButtonClickAction();
    void UpdateVisuals();
    // Does without the texts and the layout, as it runs on each change of money.
    void UpdateButtonActivity();

    Inject<Interfaces::ICarUpgradeQuestHolderProvider> carUpgradeQuestHolder{this};
    Inject<Interfaces::ICarUpgrades> carUpgrades{this};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<GeneratorUpgrades> generatorUpgrades{this};

    Ref<UpgradeQuest_A> _quest;  // of the current set, which outlives the panel's showing
    // False until the first drawing of the current quest, which sets the bar without animation.
    bool _isInitialized = false;
    // Keeps the level last shown, so the next purchase animates from there.
    DoublingProgress _progress;
    DoublingBanner _banner;
};

}  // namespace CarUpgradeQuest::Core
