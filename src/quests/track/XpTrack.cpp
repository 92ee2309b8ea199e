/*
 * Draws an experience bar with claimable points, and lets it lag behind the real amount while
 * experience is in flight. `Initialize` takes the real amount but leaves `_shownXp` behind if it
 * was lower; `Grow` raises it, moves the bar and then fires `onGrown`, so that the next
 * `Initialize` can make the reached points claimable. A tap on a ready point goes through
 * `onClaimed` to the owner, which answers with `Give`.
 */
#include "quests/track/XpTrack.h"

#include <algorithm>
#include <cmath>

#include "core/hub/UntilPress.h"
#include "core/hub/events/Currencies.h"
#include "platform/data/Registry.h"
#include "platform/log/ErrorOnce.h"
#include "platform/motion/Sequence.h"
#include "platform/storage/Preferences.h"
#include "platform/text/NumberFormat.h"
#include "platform/ui/RectTransform.h"

namespace Hub = Managers::EventManager;

namespace SevenDayChallenge {

REGISTER(ProgressReward)
REGISTER(XpTrack)

void ProgressReward::OnEnabled() {
    Listen(claimButton->onClick, [this] {
        if (_isReady) return onClaimed();
        // Once `Initialize` has run, a point that is neither ready nor has a pop-up can't be
        // pressed, so the group is there to be dereferenced.
        UntilPress::Show(*rewardPopUpCanvasGroup, &CanvasGroup::Show);
    });
    if (rewardPopUpCanvasGroup) rewardPopUpCanvasGroup->Show(false);
}

void ProgressReward::Initialize(const PinPointConfig& point, bool isClaimable) {
    if (point.rewards.size() > rewards.size())
        Log::ErrorOnce("{} has no place for {} rewards", Object().name, point.rewards.size());
    for (const auto* widgets : {&rewards, &fakeRewards})
        for (size_t i = 0; i < widgets->size(); i++) {
            const Ref<ChallengeReward>& reward = widgets->at(i);
            // Widgets past the point's rewards are hidden and not initialized, so they may still
            // hold an earlier reward.
            const bool isThere = i < point.rewards.size();
            reward->Object().SetActive(isThere);
            if (isThere) reward->Initialize(point.rewards[i]);
        }
    targetXpText->SetText(ToText(point.xp));
    _isReady = isClaimable && !point.isCompleted;
    claimButton->SetInteractable(_isReady || rewardPopUpCanvasGroup);
    notifObject->SetActive(_isReady);
    checkmark->SetActive(point.isCompleted);
    rewardCanvasGroup->SetAlpha(point.isCompleted ? 0.75f : 1);
}

void ProgressReward::Pop() const {
    // One sequence per reward, so they pop together. With the default values they grow to 1.35 in
    // 0.3 seconds and shrink back in 0.2.
    for (const Ref<ChallengeReward>& reward : rewards)
        Sequence()
            .Append(Tween::Scale(reward, animStrength, 0.6f * animDuration).Ease(Ease::OutBack))
            .Append(Tween::Scale(reward, 1, 0.4f * animDuration).Ease(Ease::InOutSine));
}

void ProgressReward::Give(const RewardSource& source, size_t count) const {
    // Bounded by `count`, since the widgets beyond it are hidden and may hold something old.
    for (size_t i = 0; i < std::min(count, rewards.size()); i++) rewards[i]->Give(source);
}

void XpTrack::OnEnabled() {
    for (size_t i = 0; i < progressRewards.size(); i++)
        Listen(progressRewards[i]->onClaimed, [this, i] { onClaimed(i); });
}
void XpTrack::OnDisabled() {
    _fillTween.Kill();
    if (Hub::FlyingRewards == 0) _shownXp.reset();  // else what lands is still added
}

float XpTrack::ShareOf(int xp) const {
    // `_maxXp` is at least 1, by its default and by `Initialize`, so this doesn't divide by zero.
    return std::clamp(static_cast<float>(xp) / static_cast<float>(_maxXp), 0.0f, 1.0f);
}

void XpTrack::Initialize(const std::vector<PinPointConfig>& pinPoints, int collectedXp, int maxXp) {
    _collectedXp = collectedXp;
    _maxXp = std::max(1, maxXp);
    // The first call shows the full amount. Later ones keep the old one: with 100 shown and 130
    // collected it stays at 100 until `Grow(30)`. If the collected amount drops below what is
    // shown, the shown one drops with it.
    _shownXp = std::min(_shownXp.value_or(collectedXp), collectedXp);
    if (pinPoints.size() > progressRewards.size())
        Log::ErrorOnce("{} has no place for {} pin points", Object().name, pinPoints.size());
    for (size_t i = 0; i < progressRewards.size(); i++) {
        ProgressReward& reward = *progressRewards[i];
        reward.Object().SetActive(i < pinPoints.size());
        if (i >= pinPoints.size()) continue;
        RectTransform& place = RectTransform::On(reward.Object());
        place.SetAnchoredPosition(
            {std::lerp(minX, maxX, ShareOf(pinPoints[i].xp)), place.AnchoredPosition().y});
        // Measured by what is shown, not by what is collected: a point at 120 waits until the
        // experience has landed, even if 130 is already collected.
        const bool isClaimable = *_shownXp >= pinPoints[i].xp;
        reward.Initialize(pinPoints[i], isClaimable);
        const std::string key = popKey + ToText(pinPoints[i].id);
        if (!isClaimable || pinPoints[i].isCompleted || Preferences::GetInt(key) == 1) continue;
        // Noted in the preferences, so a point pops once and not at each `Initialize`. Points out
        // of reach or already claimed leave no note.
        Preferences::Set(key, 1);
        reward.Pop();
    }
    if (_shownXp != collectedXp) return;  // icons count it up
    xpText->SetText(ToText(collectedXp));
    progressBar->SetFillAmount(ShareOf(collectedXp));
}

void XpTrack::Grow(int xp) {
    // The cap keeps the bar from passing the real amount, also when `_shownXp` was reset and the
    // full amount stands in for it.
    _shownXp = std::min(_shownXp.value_or(_collectedXp) + xp, _collectedXp);
    // A second gain may land while the bar still moves. The new tween then runs from the present
    // fill to the share of both gains.
    _fillTween.Kill();
    _fillTween =
        Tween::Value(progressBar, &Image::FillAmount, &Image::SetFillAmount, ShareOf(*_shownXp), 0.5f)
            .Ease(Ease::Linear)
            .OnComplete(this, [this] { onGrown(); });
}

void XpTrack::Give(size_t place, const PinPointConfig& point, const RewardSource& source) const {
    progressRewards[place]->Give(source, point.rewards.size());
}

}  // namespace SevenDayChallenge
