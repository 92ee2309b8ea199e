#pragma once
#include "platform/motion/Tween.h"
#include "platform/objects/Component.h"
#include "platform/ui/Button.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "quests/track/ChallengeReward.h"

namespace SevenDayChallenge {

/// A pin point of the track. A tap takes its rewards; as long as it can't, it may show them larger, until the
/// next press anywhere.
class ProgressReward final : public Component {
public:
    std::vector<Ref<ChallengeReward>> rewards;
    Ref<Label> targetXpText;
    Ref<Button> claimButton;
    Ref<SceneObject> checkmark, notifObject;
    Ref<CanvasGroup> rewardCanvasGroup;
    float animStrength = 1.35f, animDuration = 0.5f;  // of the pop: how large they grow, seconds
    // Only where it shows them.
    Ref<CanvasGroup> rewardPopUpCanvasGroup;
    std::vector<Ref<ChallengeReward>> fakeRewards;
    FIELDS(rewards, targetXpText, claimButton, checkmark, notifObject, rewardCanvasGroup, animStrength,
           animDuration, rewardPopUpCanvasGroup, fakeRewards)

    void Initialize(const PinPointConfig& point, bool isClaimable);
    void Pop() const;
    Event<> onClaimed;
    void Give(const RewardSource& source, size_t count) const;

private:
    void OnEnabled() override;

    bool _isReady = false;
};

/// The experience that a challenge has brought, and what it gives on the way. Whoever owns it keeps the pin
/// points. While new experience flies to its counter all stands as it was; then the bar grows, and the pin
/// points that it reaches pop.
class XpTrack final : public Component {
public:
    Ref<Image> progressBar;
    Ref<Label> xpText;
    std::vector<Ref<ProgressReward>> progressRewards;
    float minX = 0, maxX = 0;  // where the bar begins and ends
    std::string popKey;        // with the number of a pin point, under which its pop is noted
    FIELDS(progressBar, xpText, progressRewards, minX, maxX, popKey)

    void Initialize(const std::vector<PinPointConfig>& pinPoints, int collectedXp, int maxXp);
    /// So much experience has arrived.
    void Grow(int xp);
    Event<> onGrown;  // and the bar with it: the listener calls `Initialize`

    /// The player takes the pin point of this place. The listener marks it, then calls `Give`.
    Event<size_t> onClaimed;
    void Give(size_t place, const PinPointConfig& point, const RewardSource& source) const;

private:
    void OnEnabled() override;
    void OnDisabled() override;
    float ShareOf(int xp) const;

    int _collectedXp = 0, _maxXp = 1;
    std::optional<int> _shownXp;  // less, while the rest is on its way
    Tween _fillTween;
};

}  // namespace SevenDayChallenge
