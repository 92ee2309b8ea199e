#include "economy/upgrades/RewardAnimator.h"

#include "core/hub/events/Dungeon.h"
#include "core/hub/events/OpenScreens.h"
#include "core/interfaces/ICurrentEventProvider.h"
#include "core/interfaces/IFeatureDataProvider.h"
#include "core/vocabulary/LiveEvents.h"
#include "core/vocabulary/Tutorials.h"
#include "platform/data/Registry.h"

namespace EventManager = Managers::EventManager;

REGISTER(RewardAnimator)

void RewardAnimator::OnEnabled() { Listen(EventManager::OnScreenChanged, &RewardAnimator::StopAnimations); }

bool RewardAnimator::IsAvailable(RewardType reward) const {
    switch (reward) {
        case RewardType::Gold:
            return !EventManager::DungeonModeActive;
        case RewardType::Wrench:
            return true;
        case RewardType::PitStopCurrency:
            return currentEvent->GetCurrentEventType() == EventTypes::BlackMarket &&
                   featureData->IsFeatureUnlocked(FeatureType::Events) && !EventManager::DungeonModeActive;
        case RewardType::RaceEventCurrency:
            return currentEvent->GetCurrentEventType() == EventTypes::Milestone;
        default:
            return false;
    }
}

void RewardAnimator::PlayAnimation() {
    for (UpgradeRewardSettings& reward : upgradeRewardSettings) {
        if (!IsAvailable(reward.rewardAnimatorType)) continue;
        reward.Shine();
        if (reward.currencyFlyActionHandler) reward.currencyFlyActionHandler->HandleCurrencyFly(1, true);
    }
}

void RewardAnimator::StopAnimations(ScreenType /*screen*/) {
    for (UpgradeRewardSettings& reward : upgradeRewardSettings) reward.KillTargetAnimations();
}

void UpgradeRewardSettings::Shine() {
    KillTargetAnimations();
    const auto fade = [](Image* shine, float from, float to) {
        return Tween::Value(shine, &Image::SetAlpha, from, to, 0.2f);
    };
    if (firstShine) _shineTween = fade(firstShine, 0, 1);
    if (!secondShine) return;  // the first one stays lit until the screen changes
    _shine2Tween = fade(secondShine, 0, 1);
    _shine2Tween.OnComplete(secondShine.Get(), [this, fade] {
        if (firstShine) _shineTween = fade(firstShine, 1, 0);
        _shine2Tween = fade(secondShine, 1, 0);
    });
}

void UpgradeRewardSettings::KillTargetAnimations() {
    _shineTween.Kill();
    _shine2Tween.Kill();
    for (const Ref<Image>& shine : {firstShine, secondShine})
        if (shine) shine->SetAlpha(0);
}
