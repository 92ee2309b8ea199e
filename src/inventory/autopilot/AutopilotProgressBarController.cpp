/*
 * Lays the milestones along a track, fills it up to the current experience and runs the upgrade
 * button. The points are made once on creation; each enabling sets the fill, the button and the
 * ticks, and scrolls there a frame later. An upgrade comes back as events: first a tier change for
 * each milestone reached, which queues its point, then one progress change, which moves fill and
 * scroll. When the scroll has arrived, the queued points play their rewards.
 */
#include <algorithm>

#include "core/hub/PipwhistleAPI.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Tutorials.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/util/CurrencyFormatter.h"
#include "core/vocabulary/Tutorials.h"
#include "inventory/autopilot/AutopilotMilestonePoint.h"
#include "platform/assets/Template.h"
#include "platform/data/Registry.h"
#include "platform/motion/Tween.h"
#include "platform/tasks/Waits.h"
#include "platform/ui/Button.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "platform/ui/RectTransform.h"
#include "platform/ui/ScrollView.h"

namespace Hub = Managers::EventManager;

/// The track with all milestones of the autopilot, filled as far as it has learned, and the button that
/// teaches it more. The first lesson is free.
class AutopilotProgressBarController final : public Component {
public:
    float positionMultiplier = 1;  // units of the track for a point of experience
    Ref<RectTransform> holderRect;
    Ref<Image> progressBarFill;
    Ref<ScrollView> scrollRect;
    Ref<SceneObject> milestoneHolder;
    AssetRef<Template> milestone;
    Ref<Button> upgradeButton;
    Ref<Label> costText;
    Ref<SceneObject> defaultButtonObjects, freeButtonObjects;
    FIELDS(positionMultiplier, holderRect, progressBarFill, scrollRect, milestoneHolder, milestone,
           upgradeButton, costText, defaultButtonObjects, freeButtonObjects)

private:
    void OnCreated() override { SpawnMilestones(); }
    void OnEnabled() override;
    void OnDisabled() override;
    void SpawnMilestones();

    void Upgrade();
    bool IsUpgradeFree() const;
    void UpdateUpgradeButton();
    void UpdateMilestoneStates();

    float Fill() const {
        return std::clamp<float>(upgradeManager->GetCurrentXp() / upgradeManager->GetMaxXp(), 0, 1);
    }
    /// Where the view shows the end of the filling in its middle.
    float ScrollPosition() const;
    void OnXpChanged();
    Task<> JumpToFill(CancelToken token);
    void PlayPendingRewards();

    Inject<AutopilotUpgradeManager> upgradeManager{this};
    Inject<Autopilot::AutopilotUpgradeData> upgradeData{this};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    std::vector<Ref<AutopilotMilestonePoint>> _milestones;
    std::vector<Ref<AutopilotMilestonePoint>> _pendingRewards;  // reached, and not shown yet
    Tween _fillTween, _scrollTween;
    CancelSource _jump;
};
REGISTER(AutopilotProgressBarController)

void AutopilotProgressBarController::SpawnMilestones() {
    // Experience maps straight to distance: with a multiplier of 2 and a maximum of 500 the track
    // is 1000 wide, and a milestone at 250 stands at 500. The holder's offset is added to the
    // content on both sides, so an offset of 50 makes it 1100.
    const float width = positionMultiplier * upgradeManager->GetMaxXp(),
                margin = holderRect->AnchoredPosition().x;
    RectTransform& content = *scrollRect->content;
    holderRect->SetSizeDelta({width, holderRect->SizeDelta().y});
    content.SetSizeDelta({width + 2 * margin, content.SizeDelta().y});
    for (const auto& row : upgradeData->milestones) {
        auto& point = Copy(milestone->Root(), milestoneHolder.Get()).Need<AutopilotMilestonePoint>();
        RectTransform& place = RectTransform::On(point.Object());
        place.SetAnchoredPosition({positionMultiplier * row.XpRequired, place.AnchoredPosition().y});
        point.Initialize(row);
        _milestones.emplace_back(&point);
    }
}

void AutopilotProgressBarController::OnEnabled() {
    Listen(AutopilotUpgradeManager::OnAutopilotProgressChanged, &AutopilotProgressBarController::OnXpChanged);
    Listen(AutopilotUpgradeManager::OnAutopilotTierChanged, [this](AutopilotTierType tier, int subTier) {
        for (const auto& point : _milestones) {
            if (!point->IsOf(tier, subTier)) continue;
            // The manager sends this event before it pays, so the prizes are held in time. The
            // point then waits in the list for the scroll that the progress event starts.
            point->HoldPrizes();
            _pendingRewards.push_back(point);
        }
    });
    Listen(Hub::OnDriverTokenChanged, &AutopilotProgressBarController::UpdateUpgradeButton);
    Listen(upgradeButton->onClick, &AutopilotProgressBarController::Upgrade);
    progressBarFill->SetFillAmount(Fill());
    UpdateUpgradeButton();
    UpdateMilestoneStates();
    // Each enabling gets a fresh token. OnDisabled cancels it, so a jump still waiting for its
    // frame doesn't move the track afterwards.
    _jump.Renew();
    JumpToFill(_jump.Token()).Forget();
}
void AutopilotProgressBarController::OnDisabled() {
    _jump.Cancel();
    _fillTween.Kill();
    _scrollTween.Kill();
    _pendingRewards.clear();  // paid long ago
}

// The button.

bool AutopilotProgressBarController::IsUpgradeFree() const {
    return !gameSettings->IsTutorialSkipped() &&
           !Hub::IsTutorialCompleted(TutorialType::AutoPilotUpgradeInside);
}

void AutopilotProgressBarController::UpdateUpgradeButton() {
    const double cost = upgradeManager->GetCurrentUpgradeCost();
    // A free lesson keeps the button open whatever the balance. Otherwise a cost of 0, as at full
    // experience, shows MAX and closes it.
    const bool isFree = IsUpgradeFree();
    costText->SetText(cost <= 0 ? "MAX" : Utilities::CurrencyFormatter::Format(cost));
    defaultButtonObjects->SetActive(!isFree);
    freeButtonObjects->SetActive(isFree);
    upgradeButton->SetInteractable(isFree || (cost > 0 && cost <= Hub::GetDriverToken()));
}

void AutopilotProgressBarController::Upgrade() {
    // Asked once and kept, because completing the tutorial below changes the answer.
    const bool isFree = IsUpgradeFree();
    upgradeManager->TryUpgrade(isFree);
    PipwhistleAPI::TrackEvent("autoUpgradeComp");
    if (isFree) Hub::CompleteTutorial(TutorialType::AutoPilotUpgradeInside);
    // After a free lesson this call is what brings up the price: the refresh from TryUpgrade's
    // progress event came while the tutorial was still open.
    UpdateUpgradeButton();
}

// The track.

void AutopilotProgressBarController::UpdateMilestoneStates() {
    for (const auto& point : _milestones) point->CheckReached();
}

float AutopilotProgressBarController::ScrollPosition() const {
    const float view = scrollRect->View().Width(), room = scrollRect->content->Width() - view;
    // Content no wider than the view leaves no room to divide by. At full experience the far end
    // is shown, not the middle.
    if (room <= 0 || upgradeManager->IsMaxXpReached()) return 1;
    const float end = holderRect->AnchoredPosition().x + holderRect->Width() * Fill();
    // A view of 800 on content of 2800 leaves 2000 to scroll. With the holder at 100, 2600 wide
    // and half full, the filling ends at 1400; less half a view that is 1000, so the answer is
    // 0.5. Near either end the clamp keeps the view on the track.
    return std::clamp((end - view / 2) / room, 0.0f, 1.0f);
}

Task<> AutopilotProgressBarController::JumpToFill(CancelToken token) {
    co_await NextFrame(token);  // laid out by then
    scrollRect->StopMovement();
    scrollRect->SetNormalisedPosition({ScrollPosition(), 0});
}

void AutopilotProgressBarController::OnXpChanged() {
    UpdateUpgradeButton();
    UpdateMilestoneStates();
    _fillTween.Kill();
    // The fill takes 0.25 seconds and the scroll 0.3, so the bar has reached its new mark before
    // the rewards play.
    _fillTween = Tween::Value(progressBarFill, &Image::FillAmount, &Image::SetFillAmount, Fill(), 0.25f)
                     .Ease(Ease::OutQuad);
    scrollRect->StopMovement();
    _scrollTween.Kill();
    _scrollTween = Tween::Value(
                       this,
                       [this](float x) {
                           // Stopped at each step, or momentum left from a swipe would pull
                           // against the tween.
                           scrollRect->StopMovement();
                           scrollRect->SetNormalisedPosition({x, 0});
                       },
                       scrollRect->NormalisedPosition().x, ScrollPosition(), 0.3f)
                       .Ease(Ease::OutQuad)
                       .OnComplete(this, &AutopilotProgressBarController::PlayPendingRewards);
}

void AutopilotProgressBarController::PlayPendingRewards() {
    // The list is emptied before the first animation starts, so a queued point plays once and
    // whatever is queued meanwhile goes into a new list.
    for (const auto& point : std::exchange(_pendingRewards, {})) point->TriggerRewardAnimation();
}
