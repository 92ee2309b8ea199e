#pragma once
#include "platform/motion/Tween.h"
#include "platform/objects/Component.h"
#include "platform/ui/Button.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "quests/track/ChallengeReward.h"

namespace SevenDayChallenge {

/// A pin point of the track.
class ProgressReward final : public Component {
public:
    std::vector<Ref<ChallengeReward>> rewards;
    Ref<Label> targetXpText;
    Ref<Button> claimButton;
    Ref<SceneObject> checkmark, notifObject;
    Ref<CanvasGroup> rewardCanvasGroup;
    FIELDS(rewards, targetXpText, claimButton, checkmark, notifObject, rewardCanvasGroup)

    void Initialize(const PinPointConfig& point, bool isClaimable);
    void Give(const RewardSource& source, size_t count) const;
};

/// The experience that a challenge has brought, and what it gives on the way. Whoever owns it keeps the pin
/// points.
class XpTrack final : public Component {
public:
    Ref<Image> progressBar;
    Ref<Label> xpText;
    std::vector<Ref<ProgressReward>> progressRewards;
    float minX = 0, maxX = 0;  // where the bar begins and ends
    FIELDS(progressBar, xpText, progressRewards, minX, maxX)

    void Initialize(const std::vector<PinPointConfig>& pinPoints, int collectedXp, int maxXp);

    /// The player takes the pin point of this place. The listener marks it, then calls `Give`.
    Event<size_t> onClaimed;
    void Give(size_t place, const PinPointConfig& point, const RewardSource& source) const;

private:
    void OnEnabled() override;
    Tween _fillTween;
};

}  // namespace SevenDayChallenge
