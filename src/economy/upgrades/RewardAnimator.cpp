/*
 * Answers a milestone with a flash of light and a flying reward. PlayAnimation looks up the entry
 * for the reward, starts its shine and passes one unit to its fly handler. A change of screen or
 * the end of the component stops the shines and leaves them dark.
 */
#include "economy/upgrades/RewardAnimator.h"

#include <algorithm>

#include "core/hub/events/OpenScreens.h"
#include "platform/data/Registry.h"
#include "platform/motion/Sequence.h"

namespace Hub = Managers::EventManager;

REGISTER(RewardAnimator)

void RewardAnimator::OnEnabled() { Listen(Hub::OnScreenChanged, &RewardAnimator::StopAnimations); }

bool RewardAnimator::PlayAnimation(RewardType type) {
    const auto reward =
        std::ranges::find(upgradeRewardSettings, type, &UpgradeRewardSettings::rewardAnimatorType);
    // On false, UpgradeButton leaves the reward untaken and CarUpgrades grants it. On true nobody
    // else does.
    if (reward == upgradeRewardSettings.end() || !reward->currencyFlyActionHandler) return false;
    reward->Shine();
    reward->currencyFlyActionHandler->HandleCurrencyFly(1, true);
    return true;
}

void RewardAnimator::StopAnimations() {
    for (UpgradeRewardSettings& reward : upgradeRewardSettings) reward.KillTargetAnimations();
}

void UpgradeRewardSettings::Shine() {
    // A second milestone during a shine starts from dark again.
    KillTargetAnimations();
    const auto fade = [](Image* shine, float from, float to) {
        return Tween::Value(shine, &Image::SetAlpha, from, to, 0.2f);
    };
    if (firstShine) _shineTween = fade(firstShine, 0, 1);
    if (!secondShine) return;  // the first one stays lit until the screen changes
    _shine2Tween = fade(secondShine, 0, 1);
    // Both fade back once the second is lit, so the whole takes 0.4 s. The callback keeps the
    // address of this entry, so the vector must not be resized meanwhile.
    _shine2Tween.OnComplete(secondShine.Get(), [this, fade] {
        if (firstShine) _shineTween = fade(firstShine, 1, 0);
        _shine2Tween = fade(secondShine, 1, 0);
    });
}

void UpgradeRewardSettings::AnimateIcon(SceneObject& currencyIcon) {
    // Ends an earlier jump and restores the size, or a quick repeat would start from an enlarged
    // icon.
    Tween::KillAll(&currencyIcon);
    currencyIcon.transform.SetLocalScale(1);
    Sequence()
        .Append(Tween::Scale(currencyIcon, 1.2f, 0.3f))
        .Append(Tween::Scale(currencyIcon, 1, 0.2f).Ease(Ease::Flash));
}

void UpgradeRewardSettings::KillTargetAnimations() {
    _shineTween.Kill();
    _shine2Tween.Kill();
    // Stopping a tween leaves the alpha where it was, hence the reset.
    for (const Ref<Image>& shine : {firstShine, secondShine})
        if (shine) shine->SetAlpha(0);
}
