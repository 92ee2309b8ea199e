/*
 * Shows scores of the race for money on a bar whose milestones stand at set places, not in
 * proportion to their scores. `Initialize` shows the best score at once. `Animate` resets the bar,
 * then runs two coroutines side by side, one for the growing score and one for the new milestones,
 * both ended by `OnDisabled`. Where there is a race button, the popup also shows the cooldown and
 * offers an ad to skip it.
 */
#include "races/entry/MoneyRacePopup.h"

#include "core/data/tables/rows/Races.h"
#include "core/interfaces/IAdManager.h"
#include "core/interfaces/IRaceFunnelDataProvider.h"
#include "core/time/IStopwatch.h"
#include "core/time/TimeLeft.h"
#include "core/util/FormatTime.h"
#include "platform/data/Registry.h"
#include "platform/math/Normalize.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Format.h"
#include "races/entry/TimeRaces.h"

namespace Race {

REGISTER(MoneyRaceMilestoneReward)
REGISTER(MoneyRacePopup)

namespace {
std::string ScoreText(float score) { return Text::Format("{0:F0}", score); }
}  // namespace

// A milestone.

void MoneyRaceMilestoneReward::Initialize(const RaceFunnel::UI::MoneyRaceFunnelUIData& milestone) {
    // Kept because `FillOf` and `CompleteMilestones` read its score and state later.
    _milestone = milestone;
    milestoneScoreText->SetText(ScoreText(milestone.MilestoneScore));
    // `CompleteAnimation` may have been cut short while the item was enlarged.
    rewardItem->Place().SetLocalScale(1);
    rewardItem->Initialize(milestone.RewardPack);
    rewardItem->Object().SetActive(milestone.RewardPack.RewardType != RewardType::None);
    const float done = IsStateCompleted() ? 1 : 0;
    completedBg->SetAlpha(done);
    completedCheck->SetAlpha(done);
    fadeCanvasGroup->SetAlpha(IsStateCompleted() ? 0.75f : 1);
}

void MoneyRaceMilestoneReward::CompleteAnimation() {
    Tween::Scale(rewardItem, 1.3f, 0.6f).Ease(Ease::OutBack).OnComplete(this, [this] {
        Tween::Scale(rewardItem, 1, 0.3f).Delay(0.1f).Ease(Ease::OutBack);
    });
    for (const Ref<CanvasGroup>& group : {completedBg, completedCheck})
        Tween::Value(group, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, 1, 0.33f)
            .Delay(0.33f)
            .Ease(Ease::OutQuad);
}

// The bar.

void MoneyRacePopup::OnEnabled() {
    // Without a race button this is a mere display of scores. With one, `rwRaceButton`, `timeArea`
    // and `availableDurationLabel` have to be set too.
    if (!raceButton) return;
    Listen(raceButton->onClick, [this] { timeRaces->Enter(); });
    Listen(rwRaceButton->onClick, &MoneyRacePopup::SkipCooldown);
    TellTimeLeft(*this, &MoneyRacePopup::ShowCooldown);
}

void MoneyRacePopup::Initialize() {
    // Milestones go first, since `ShowScore` places the score between their scores through
    // `FillOf`.
    ShowMilestones(moneyRace->GetFunnelUIData());
    const MoneyRaceData* race = moneyRace->GetAvailableFunnelData();
    ShowScore(race ? race->GetPlayerHighScore() : 0);
    if (raceButton) ShowCooldown();
}

void MoneyRacePopup::ShowMilestones(const std::vector<RaceFunnel::UI::MoneyRaceFunnelUIData>& milestones) {
    // Stops at the shorter list. Widgets without a new milestone keep the one they had, but are
    // still placed below.
    for (size_t i = 0; i < milestonesRewards.size() && i < milestones.size(); i++)
        milestonesRewards[i]->Initialize(milestones[i]);
    for (const Ref<MoneyRaceMilestoneReward>& milestone : milestonesRewards)
        Place(RectTransform::On(milestone->Object()), milestone->sliderNormalizedValue);
}

// Interpolates between the two milestones around the score, so these must stand in ascending
// order. With 1000 at 0.25 and 3000 at 0.5, a score of 2000 gives 0.375. Below the first milestone
// it counts from zero.
float MoneyRacePopup::FillOf(float score) const {
    float passedScore = 0, passedFill = 0;
    for (const Ref<MoneyRaceMilestoneReward>& next : milestonesRewards) {
        if (score < next->GetMilestoneScore())
            return Normalize(score, passedScore, next->GetMilestoneScore(), passedFill,
                             next->sliderNormalizedValue);
        passedScore = next->GetMilestoneScore();
        passedFill = next->sliderNormalizedValue;
    }
    // Past the last milestone, 1500 more points fill the rest of the bar: with the last at 6000
    // and 0.9, a score of 6750 gives 0.95.
    return Normalize(score, passedScore, passedScore + 1500, passedFill, 1);
}

void MoneyRacePopup::SetFill(float fill) {
    fillerImage->SetFillAmount(fill);
    Place(*scoreMarker, fill);
}

void MoneyRacePopup::Place(RectTransform& marker, float fill) const {
    marker.SetAnchoredPosition({std::lerp(minX, maxX, fill), marker.AnchoredPosition().y});
}

void MoneyRacePopup::ShowScore(float score) {
    highScoreLabel->SetText(ScoreText(score));
    SetFill(FillOf(score));
}

// The result of a race.

void MoneyRacePopup::Animate(const Result& result, std::function<void()> onComplete) {
    ShowMilestones(result.milestones);
    // An old best of zero means there is none to show, so its label and marker are hidden.
    const bool hasBest = result.oldBest > 0;
    if (bestScoreLabel) {
        bestScoreLabel->Object().SetActive(hasBest);
        bestScoreLabel->SetText(ScoreText(result.oldBest));
    }
    if (bestScoreMarker) {
        bestScoreMarker->Object().SetActive(hasBest);
        Place(*bestScoreMarker, FillOf(result.oldBest));
    }
    if (newBest) newBest->SetActive(false);
    ShowScore(0);
    _animation.Renew();
    // Equalling the old best counts as well, and so does a first score above zero.
    const bool isBest = result.score > 0 && result.score >= result.oldBest;
    Grow(result.score, isBest, std::move(onComplete), _animation.Token()).Forget();
    CompleteMilestones(result.newMilestones, _animation.Token()).Forget();
}

Task<> MoneyRacePopup::Grow(float score, bool isBest, std::function<void()> onComplete, CancelToken token) {
    const float fill = FillOf(score);
    // A longer way takes longer: 0.66 seconds for an empty bar, 1.49 for half and 2.32 for a full
    // one.
    const float seconds = fill * 1.66f + 0.66f;
    co_await Seconds(1, token);
    // Runs beside the bar for the same time, and just the bar is awaited. The number rises evenly
    // while the bar slows down, so they agree at the ends but not midway.
    Tween::Value(
        this, [this](float value) { highScoreLabel->SetText(ScoreText(value)); }, 0, score, seconds)
        .Ease(Ease::Linear);
    co_await Tween::Value(this, &MoneyRacePopup::SetFill, 0, fill, seconds).Ease(Ease::OutSine).Wait(token);
    if (isBest && newBest) {
        newBest->SetActive(true);
        newBest->transform.SetLocalScale(glm::vec3(0));
        Tween::Scale(newBest.Get(), 1, 0.3f).Ease(Ease::OutBack);
    }
    co_await Seconds(1.5, token);
    // Called without a check, so it must not be an empty function.
    onComplete();
}

Task<> MoneyRacePopup::CompleteMilestones(size_t count, CancelToken token) {
    // Half a second after the score starts to grow. From here on the milestones keep their own
    // pace and don't wait for the bar to reach them.
    co_await Seconds(1.5, token);
    for (const Ref<MoneyRaceMilestoneReward>& milestone : milestonesRewards) {
        if (count == 0) co_return;
        // Those completed earlier don't use up the count: with the first one done and a count of
        // 2, the second and third come to life, 0.3 seconds apart.
        if (milestone->IsStateCompleted()) continue;
        milestone->CompleteAnimation();
        count--;
        co_await Seconds(0.3, token);
    }
}

// The way into the race.

void MoneyRacePopup::ShowCooldown() {
    // Null when no wait is left. One of the two buttons shows, so a race is either entered
    // directly or by way of the ad.
    const auto cooldown = timeRaces->Cooldown();
    raceButton->Object().SetActive(!cooldown);
    rwRaceButton->Object().SetActive(cooldown != nullptr);
    timeArea->SetActive(cooldown != nullptr);
    if (cooldown) availableDurationLabel->SetText(Utilities::FormatTimeLong(cooldown->RemainingTime()));
}

void MoneyRacePopup::SkipCooldown() {
    adName->SetValue("rwMoneyRaceTimerSkip");
    // The popup may be gone when the ad ends, so it is held by a `Ref` and tested. `races` is
    // captured by itself because the race is bought even then; entering it needs the popup still
    // running.
    adManager->ShowReward([popup = Ref(this), races = timeRaces.Get()](bool isWatched) {
        if (!isWatched) return;
        races->BuyRace();
        if (popup && popup->IsRunning()) races->Enter();
    });
}

}  // namespace Race
