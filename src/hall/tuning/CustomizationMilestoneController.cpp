/*
 * Draws a car's milestones along a bar of experience and pays those newly reached while the bar
 * fills. Opening the customization panel rebuilds the points and starts a coroutine that walks
 * them in ascending order. The coroutine, the points and _maxExperience belong to one car at a
 * time, so leaving the panel, changing the level or disabling the component cancels the run. What
 * has been claimed is kept by CustomizationProgressDataSO, which lets a later visit go on from
 * there.
 */
#include <algorithm>

#include "core/hub/events/OpenScreens.h"
#include "core/interfaces/ICurrencyFlyActionHandler.h"
#include "core/parameters/GenericParameter.h"
#include "core/util/CurrencyFormatter.h"
#include "core/vocabulary/Screens.h"
#include "hall/world/CustomizationProgressDataSO.h"
#include "platform/assets/Template.h"
#include "platform/data/Registry.h"
#include "platform/motion/Tween.h"
#include "platform/objects/Copy.h"
#include "platform/objects/World.h"
#include "platform/tasks/Waits.h"
#include "platform/text/NumberFormat.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "platform/ui/RectTransform.h"

namespace Hub = Managers::EventManager;

namespace UI::Customization::Arcade {

/// A place on the bar of experience, and what reaching it gives.
class MilestonePoint final : public Component {
public:
    Ref<Label> requiredExperienceText, rewardText;
    Ref<SceneObject> claimedLabel;
    Ref<ICurrencyFlyActionHandler> currencyFlyActionHandler;
    FIELDS(requiredExperienceText, rewardText, claimedLabel, currencyFlyActionHandler)

    void Initialize(float requiredExperience, double reward, bool isClaimed) {
        _reward = reward;
        requiredExperienceText->SetText(ToText(requiredExperience));
        rewardText->SetText(Utilities::CurrencyFormatter::Format(reward));
        claimedLabel->SetActive(isClaimed);
    }
    void Claim() const {
        claimedLabel->SetActive(true);
        currencyFlyActionHandler->HandleCurrencyFly(_reward, true);
    }

private:
    double _reward = 0;
};
REGISTER(MilestonePoint)

/// The experience that the car's parts have brought, and its milestones. Those reached since the last visit
/// are paid one after another, as the bar passes them.
class CustomizationMilestoneController final : public Component {
public:
    float progressBarWidth = 0;
    AssetRef<Template> milestone;
    Ref<Image> progressBar;
    Ref<SceneObject> visibleObject;  // not there for a car without milestones
    FIELDS(progressBarWidth, milestone, progressBar, visibleObject)

    void Initialize();

private:
    struct Point {
        float experience;
        int rewardIndex;
        Ref<MilestonePoint> point;
    };

    void OnEnabled() override;
    void OnDisabled() override { _showing.Cancel(); }
    void MakePoints(const CustomizationProgressData& milestones);
    Task<> ShowProgress(CancelToken token);
    // Takes an amount of experience, not a fraction; the division by _maxExperience happens
    // inside.
    Tween FillTo(float share) const;

    Inject<CustomizationProgressDataSO> customizationProgressData{this};
    Inject<GenericParameter<float>> carCustomizationExperience{this, "CarCustomizationExperience"};
    Inject<GenericParameter<int>> currentLevelID{this, "CurrentLevelID"};
    std::vector<Point> _milestonePoints;  // in their order on the bar
    float _maxExperience = 0;
    CancelSource _showing;
};
REGISTER(CustomizationMilestoneController)

void CustomizationMilestoneController::OnEnabled() {
    Listen(Hub::OnPanelChanged,
           [this](PanelType panel) { panel == PanelType::Customization ? Initialize() : _showing.Cancel(); });
    Listen(currentLevelID->OnValueChanged, [this] { _showing.Cancel(); });  // the next car has its own
}

void CustomizationMilestoneController::Initialize() {
    // A run in progress holds references into _milestonePoints across its waits, so it has to be
    // ended before the list is emptied below.
    _showing.Renew();
    for (const Point& old : std::exchange(_milestonePoints, {})) World::DestroyNow(&old.point->Object());
    // Has to come before MakePoints and ShowProgress, which both ask IsRewardClaimed.
    customizationProgressData->LoadClaimedExperiences();
    const auto* milestones = customizationProgressData->GetCustomizationProgressData(currentLevelID->Value());
    // The maximum must be above 0 because MakePoints and FillTo divide by it.
    const bool hasAny = milestones && milestones->MaxExperience() > 0;
    visibleObject->SetActive(hasAny);
    if (!hasAny) return;
    MakePoints(*milestones);
    ShowProgress(_showing.Token()).Forget();
}

void CustomizationMilestoneController::MakePoints(const CustomizationProgressData& milestones) {
    _maxExperience = milestones.MaxExperience();
    for (const auto& [needed, reward] : milestones.Milestones) {
        SceneObject& object = Copy(milestone->Root(), visibleObject);
        auto& point = object.Need<MilestonePoint>();
        const int index = milestones.GetRewardIndex(needed);
        point.Initialize(needed, reward, customizationProgressData->IsRewardClaimed(index));
        // Places the point in proportion to the bar: with a width of 600 and a maximum of 200, a
        // milestone at 50 sits at 150.
        RectTransform::On(object).SetAnchoredPosition({progressBarWidth * needed / _maxExperience, 0});
        _milestonePoints.push_back({needed, index, &point});
    }
    // ShowProgress stops at the first milestone out of reach, so one out of order could hide a
    // reached one behind it.
    std::ranges::sort(_milestonePoints, {}, &Point::experience);
}

// With 120 experience and milestones at 50 (claimed), 100 and 150, the bar fills to 100, pays that
// reward, waits a second and ends at 120.
Task<> CustomizationMilestoneController::ShowProgress(CancelToken token) {
    constexpr float secondsForEach = 1;  // while its icons fly
    // A tween left from the last run would go on writing the fill amount over the 0 set here.
    Tween::KillAll(progressBar);
    progressBar->SetFillAmount(0);
    for (const auto& [needed, rewardIndex, point] : _milestonePoints) {
        if (carCustomizationExperience->Value() < needed) break;
        if (customizationProgressData->IsRewardClaimed(rewardIndex)) continue;
        co_await FillTo(needed).Wait(token);
        // Recorded before the icons fly, so a run cancelled during the pause below doesn't pay
        // this reward again on the next visit. One that ends while the bar is still filling leaves
        // it unclaimed for next time.
        customizationProgressData->RewardClaimed(rewardIndex);
        point->Claim();
        co_await Seconds(secondsForEach, token);
    }
    FillTo(carCustomizationExperience->Value());
}

Tween CustomizationMilestoneController::FillTo(float reached) const {
    // Capped at a full bar: 250 of 200 gives 1, not 1.25.
    return Tween::Value(progressBar, &Image::FillAmount, &Image::SetFillAmount,
                        std::min(reached / _maxExperience, 1.0f), 0.2f);
}

}  // namespace UI::Customization::Arcade
