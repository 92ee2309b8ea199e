#pragma once
#include <functional>
#include <vector>

#include "core/parameters/GenericParameter.h"
#include "platform/motion/Tween.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"
#include "platform/ui/Button.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "platform/ui/RectTransform.h"
#include "races/result/RaceRewardUIItem.h"

namespace Managers {
class IAdManager;
}
namespace Race::RaceFunnel::Interface {
class IMoneyRaceDataProvider;
}

namespace Race {

class TimeRaces;

/// A score on the bar that is worth a reward.
class MoneyRaceMilestoneReward final : public Component {
public:
    Ref<RaceRewardUIItem> rewardItem;
    Ref<CanvasGroup> completedCheck, completedBg, fadeCanvasGroup;
    Ref<Label> milestoneScoreText;
    float sliderNormalizedValue = 0;  // where it stands on the bar, as its fill
    FIELDS(rewardItem, completedCheck, completedBg, fadeCanvasGroup, milestoneScoreText,
           sliderNormalizedValue)

    void Initialize(const RaceFunnel::UI::MoneyRaceFunnelUIData& milestone);
    bool IsStateCompleted() const { return _milestone.ItemState == RacePopupUIItemState::Completed; }
    float GetMilestoneScore() const { return _milestone.MilestoneScore; }
    void CompleteAnimation();

private:
    RaceFunnel::UI::MoneyRaceFunnelUIData _milestone;
};

/// The scores of the race for money: the best one so far, and on the win screen the new one as it grows. With
/// its buttons it is the way into the race.
class MoneyRacePopup final : public Component {
public:
    Ref<Image> fillerImage;
    Ref<RectTransform> scoreMarker, bestScoreMarker;  // on the bar; the second one where the old best was
    float minX = 0, maxX = 0;                         // of the markers
    Ref<Label> highScoreLabel, bestScoreLabel;
    Ref<SceneObject> newBest;  // shows once the new score has passed the old best
    std::vector<Ref<MoneyRaceMilestoneReward>> milestonesRewards;
    Ref<Button> raceButton, rwRaceButton;  // the second one after an ad
    Ref<SceneObject> timeArea;
    Ref<Label> availableDurationLabel;
    FIELDS(fillerImage, scoreMarker, bestScoreMarker, minX, maxX, highScoreLabel, bestScoreLabel, newBest,
           milestonesRewards, raceButton, rwRaceButton, timeArea, availableDurationLabel)

    /// Shows the best score, and the way into the race.
    void Initialize();

    struct Result {
        float score = 0, oldBest = 0;
        std::vector<RaceFunnel::UI::MoneyRaceFunnelUIData> milestones;  // as they were before
        size_t newMilestones = 0;
    };
    /// The new score grows from nothing, and its milestones come to life. `onComplete` comes a moment after
    /// that.
    void Animate(const Result& result, std::function<void()> onComplete);

private:
    void OnEnabled() override;
    void OnDisabled() override { _animation.Cancel(); }

    void ShowMilestones(const std::vector<RaceFunnel::UI::MoneyRaceFunnelUIData>& milestones);
    float FillOf(float score) const;
    void SetFill(float fill);
    void Place(RectTransform& marker, float fill) const;
    void ShowScore(float score);
    Task<> Grow(float score, bool isBest, std::function<void()> onComplete, CancelToken token);
    Task<> CompleteMilestones(size_t count, CancelToken token);
    void ShowCooldown();
    void SkipCooldown();

    Inject<RaceFunnel::Interface::IMoneyRaceDataProvider> moneyRace{this};
    Inject<TimeRaces> timeRaces{this};
    Inject<Managers::IAdManager> adManager{this};
    Inject<GenericParameter<std::string>> adName{this, "adName"};
    CancelSource _animation;
};

}  // namespace Race
