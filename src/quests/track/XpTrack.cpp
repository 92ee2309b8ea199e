#include "quests/track/XpTrack.h"

#include <algorithm>

#include "platform/data/Registry.h"
#include "platform/text/NumberFormat.h"
#include "platform/ui/RectTransform.h"

namespace SevenDayChallenge {

REGISTER(ProgressReward)
REGISTER(XpTrack)

void ProgressReward::Initialize(const PinPointConfig& point, bool isClaimable) {
    for (size_t i = 0; i < rewards.size(); i++) {
        const bool isThere = i < point.rewards.size();
        rewards[i]->Object().SetActive(isThere);
        if (isThere) rewards[i]->Initialize(point.rewards[i]);
    }
    targetXpText->SetText(ToText(point.xp));
    const bool isReady = isClaimable && !point.isCompleted;
    claimButton->SetInteractable(isReady);
    notifObject->SetActive(isReady);
    checkmark->SetActive(point.isCompleted);
    rewardCanvasGroup->SetAlpha(point.isCompleted ? 0.75f : 1);
}

void ProgressReward::Give(const RewardSource& source, size_t count) const {
    for (size_t i = 0; i < std::min(count, rewards.size()); i++) rewards[i]->Give(source);
}

void XpTrack::OnEnabled() {
    for (size_t i = 0; i < progressRewards.size(); i++)
        Listen(progressRewards[i]->claimButton->onClick, [this, i] { onClaimed(i); });
}

void XpTrack::Initialize(const std::vector<PinPointConfig>& pinPoints, int collectedXp, int maxXp) {
    const float length = static_cast<float>(std::max(1, maxXp));
    for (size_t i = 0; i < progressRewards.size(); i++) {
        ProgressReward& reward = *progressRewards[i];
        reward.Object().SetActive(i < pinPoints.size());
        if (i >= pinPoints.size()) continue;
        const float share = std::clamp(static_cast<float>(pinPoints[i].xp) / length, 0.0f, 1.0f);
        RectTransform& place = RectTransform::On(reward.Object());
        place.SetAnchoredPosition({minX + (maxX - minX) * share, place.AnchoredPosition().y});
        reward.Initialize(pinPoints[i], collectedXp >= pinPoints[i].xp);
    }
    xpText->SetText(ToText(collectedXp));
    _fillTween.Kill();
    _fillTween = Tween::Value(progressBar, &Image::FillAmount, &Image::SetFillAmount,
                              std::clamp(static_cast<float>(collectedXp) / length, 0.0f, 1.0f), 0.5f);
}

void XpTrack::Give(size_t place, const PinPointConfig& point, const RewardSource& source) const {
    progressRewards[place]->Give(source, point.rewards.size());
}

}  // namespace SevenDayChallenge
