/*
 * Shows one challenge with its text, its progress and its two rewards, free and with the pass, and
 * fades a reward over into its checkmark when it is taken. Initialize sets everything from the
 * challenge it is given and keeps no link to it, so a change needs another call.
 */
#include "live/weekend/WeekendItem.h"

#include <algorithm>

#include "core/data/looks/UISpriteMappingSO.h"
#include "core/data/rewards/RewardKind.h"
#include "core/interfaces/ICurrencyFlyActionHandler.h"
#include "live/EventRecords.h"
#include "live/weekend/WeekendProgress.h"
#include "platform/data/Registry.h"
#include "platform/motion/Tween.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Format.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

namespace Events::UI {

REGISTER(WeekendItem)

void WeekendItem::Reward::OpenCheckmark(bool open) const {
    // Only the opacity changes; both groups stay active, and ShowAsTaken can fade between them
    // from here.
    canvasGroup->SetAlpha(open ? 0 : 1);
    checkmarkCanvasGroup->SetAlpha(open ? 1 : 0);
}

void WeekendItem::Initialize(const WeekendEventData& challenge, EventTypes country, bool passActive) {
    challengeLabel->SetText(Text::Format(challenge.Description, challenge.ChallengeTargetValue));
    // A negative number means that any car counts, and then the label is hidden. Its text is set
    // regardless.
    carLabel->Object().SetActive(CarOf(challenge) >= 0);
    carLabel->SetText(Text::Format("CAR {0}", challenge.LevelId));

    const double target = challenge.ChallengeTargetValue;
    // A completed challenge shows its full target, even if the counter stands lower. Otherwise 12
    // of 10 is held at 10.
    const double progress = challenge.IsCompleted ? target : std::clamp(ProgressOf(challenge), 0.0, target);
    // The cast cuts fractions off, so 4.9 of 5 reads 4/5 and the target doesn't appear before it
    // is reached.
    progressLabel->SetText(Text::Format("{0}/{1}", static_cast<int>(progress), static_cast<int>(target)));
    // A target of 0 would divide by zero; the bar stays empty then.
    progressBar->SetFillAmount(target > 0 ? static_cast<float>(progress / target) : 0);

    const double amount = settings->GetReward(challenge, country);
    const auto& sprites = Scriptables::UISpriteMappingSO::Instance();
    for (const auto& image : eventImages) image->SetSprite(sprites.GetEventPassItemSprite(country));
    const auto& picture = sprites.GetSpriteByRewardType(challenge.RewardType);
    freeReward.icon->SetSprite(picture);
    passReward.icon->SetSprite(picture);
    for (const auto& outline : goldOutlineObjects)
        outline->SetActive(challenge.RewardType == RewardType::Gold);
    for (const auto& outline : chestOutlineObjects)
        outline->SetActive(RewardKind::IsChestProduct(challenge.RewardType));
    freeReward.amountLabel->SetText(Text::Format("{0:F0}", amount));
    // The same reward multiplied: an amount of 50 with a multiplier of 3 reads 150.
    passReward.amountLabel->SetText(Text::Format("{0:F0}", amount * settings->eventPassMultiplier));
    freeReward.OpenCheckmark(challenge.IsCompleted);  // also before the road has paid it
    passReward.OpenCheckmark(challenge.PassRewardClaimed);
    passLockObject->SetActive(!passActive);
}

// After 0.1 seconds the reward fades out over 0.33, and its mark begins to fade in 0.166 later.
// The last wait ends 0.2 after the fades are started, just past that point, so the caller goes on
// while they still run. The reward is held by reference across the waits and has to outlive the
// task.
Task<> WeekendItem::ShowAsTaken(const Reward& reward, CancelToken token) {
    co_await Seconds(0.1, token);
    Tween::Value(reward.canvasGroup, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, 0, 0.33f)
        .Ease(Ease::Linear);
    Tween::Value(reward.checkmarkCanvasGroup, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, 1, 0.44f)
        .Delay(0.166f)
        .Ease(Ease::Linear);
    co_await Seconds(0.2, token);
}

}  // namespace Events::UI
