#pragma once
#include <vector>

#include "core/interfaces/ICurrencyFlyActionHandler.h"
#include "core/vocabulary/Rewards.h"
#include "platform/motion/Tween.h"
#include "platform/objects/Component.h"
#include "platform/ui/Image.h"

/// One reward of a milestone: which, and what shines when it comes.
struct UpgradeRewardSettings {
    RewardType rewardAnimatorType{};
    Ref<Image> firstShine, secondShine;
    Ref<ICurrencyFlyActionHandler> currencyFlyActionHandler;
    FIELDS(rewardAnimatorType, firstShine, secondShine, currencyFlyActionHandler)

    void Shine();
    void KillTargetAnimations();
    /// Lets an icon jump out a little.
    static void AnimateIcon(SceneObject& currencyIcon);  // spare

private:
    Tween _shineTween, _shine2Tween;
};

/// Pays what a milestone of an upgrade gives, and shows it.
class RewardAnimator final : public Component {
public:
    std::vector<UpgradeRewardSettings> upgradeRewardSettings;
    FIELDS(upgradeRewardSettings)

    /// Answers whether it could.
    bool PlayAnimation(RewardType type);

private:
    void OnEnabled() override;
    void OnDestroyed() override { StopAnimations(); }
    void StopAnimations();
};
