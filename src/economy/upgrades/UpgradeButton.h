#pragma once
#include <DeveloperBuild.h>

#include "core/interfaces/UpgradeButtonBase.h"
#include "core/vocabulary/Upgrades.h"
#include "economy/upgrades/DoublingProgress.h"
#include "platform/assets/Asset.h"
#include "platform/assets/Template.h"
#include "platform/motion/Animator.h"
#include "platform/tasks/Task.h"
#include "platform/ui/Button.h"
#include "platform/ui/LayoutGroups.h"
#include "platform/ui/Sprite.h"

class QXButton;
class RewardAnimator;
enum class RewardType;
enum class TestUpgradeTypes;
struct LevelUpgradeData;
namespace Managers {
class IAdManager;
}
namespace Interfaces {
class ICarUpgrades;
class IGameSettingsProvider;
class ICurrentLevelProvider;
class ILevelSettingsProvider;
class ILevelUpgradeSettingsProvider;
}  // namespace Interfaces

/// A mark on an upgrade, for a milestone that pays a wrench.
class UpgradeButtonWrenchDisplay final : public Component {
public:
    Ref<Image> image;
    FIELDS(image)

    void Earned(const Colour& defaultColor, const Colour& earnedColor) {
        _earned = true;
        UpdateVisuals(defaultColor, earnedColor);
    }
    void UpdateVisuals(const Colour& defaultColor, const Colour& earnedColor) const {
        image->SetColour(_earned ? earnedColor : defaultColor);
    }
    bool IsEarned() const { return _earned; }  // spare

private:
    bool _earned = false;
};

/// Buys levels of stamina, top speed or acceleration. Every few levels it pays a wrench and doubles the
/// income.
class UpgradeButton final : public Interfaces::UpgradeButtonBase {
public:
    CarUpgradeCondition_A upgradeCondition{};
    Ref<Label> upgradeConditionText, levelText, upgradeCostText, valueText;
    Ref<Button> upgradeButton;
    Ref<Image> buttonImage;
    Sprite buttonActiveSprite, buttonPassiveSprite;
    Ref<SceneObject> currencyParent;  // the coin beside the price
    Ref<SceneObject> adIconParent;    // instead of it while an ad pays
    Ref<LayoutGroup> upgradeButtonLayoutGroup;
    Ref<QXButton> rewardedButton;  // at its side, a level for an ad
    Ref<Label> x2IncomeText;       // slides across at each doubling
    Ref<SceneObject> x2Icon;
    Ref<SceneObject> blackMarketIcon;
    Ref<Image> upgradeProgressImage;
    Ref<RewardAnimator> rewardAnimator;
    Ref<Animator> answer;              // to a press that bought a level, "Upgraded"
    Ref<Label> gainText;               // what that gave
    AssetRef<Template> wrenchDisplay;  // a mark for each milestone, if the layout has a place for them
    Ref<SceneObject> wrenchDisplayParent;
    Colour defaultColor, earnedColor;
    FIELDS(upgradeCondition, upgradeConditionText, levelText, upgradeCostText, valueText, upgradeButton,
           buttonImage, buttonActiveSprite, buttonPassiveSprite, currencyParent, adIconParent,
           upgradeButtonLayoutGroup, rewardedButton, x2IncomeText, x2Icon, blackMarketIcon,
           upgradeProgressImage, rewardAnimator, answer, gainText, wrenchDisplay, wrenchDisplayParent,
           defaultColor, earnedColor)

    void Initialize() override;
    void Upgrade(bool firstTap, bool free) override;
    bool IsAffordable() override;
    bool IsClaimableWithRewardedAllTime() override;
    bool IsClaimableWithRewardedEvery5Level() override;
    std::string GetAdName() const override;

    int Level() const;
    bool IsMaximized() const;

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;

    void ShowUpgraded(CarUpgradeCondition_A condition);
    void ShowWrenches() const;
    void ShowMilestone(CarUpgradeCondition_A condition, RewardType reward, bool& isTaken);
    void ApplyTestUpgrade(TestUpgradeTypes type);
    void OnRewardedButtonClick();
    void UpdateVisuals();
    void ShowMaximum();
    void UpdateButtonActivity();
    void UpdateBlackMarketIcon();
    float Value() const;
    /// Or by how much it is more than before.
    std::string TextOf(float value, float before = 0) const;
    Task<> WatchRewardedStatus(CancelToken token);
    void Arrange() const;

    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<Interfaces::ILevelUpgradeSettingsProvider> levelUpgradeSettings{this};
    Inject<Interfaces::ILevelSettingsProvider> levelSettings{this};
    Inject<Interfaces::ICarUpgrades> carUpgrades{this};
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Managers::IAdManager> adManager{this};
    Inject<GenericParameter<bool>> mph{this, "Mph"};
    Inject<GenericParameter<std::string>> adName{this, "adName"};

    const struct Kind& What() const;

    Ref<const LevelUpgradeData> _levelUpgradeSettings;  // none before the first show
    float _incomeMultiplier = 1, _value = 0;            // as last shown
    bool _isRewardedReady = false;
    DoublingProgress _progress;
    DoublingBanner _banner;
    CancelSource _watch;
};
