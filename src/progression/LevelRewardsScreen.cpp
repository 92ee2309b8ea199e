/*
 * Shows the rewards of a completed level step by step and hands them out when the player claims
 * them. Begin works out the unlocked features and the chest counts, fits the layout to them and
 * starts the reveal, which first shrinks everything to nothing and then grows it piece by piece.
 * The two feature flags choose between a layout with a feature panel and one without, and hiding
 * and revealing must both follow the same choice. Claiming lets the counted chests fly, marks the
 * reward as claimed and returns to the recent main screen.
 */
#include <algorithm>

#include "core/data/levels/LevelRewardData.h"
#include "core/data/looks/TutorialVisualMapping.h"
#include "core/hub/InventoryEventManager.h"
#include "core/hub/QXButton.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tutorials.h"
#include "core/interfaces/ICurrencyFlyActionHandler.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/ICustomerGarageDataProvider.h"
#include "core/interfaces/ILevelRewardsProvider.h"
#include "core/interfaces/ITutorialConditionProvider.h"
#include "core/screens/IInitializable.h"
#include "core/screens/UIScreen.h"
#include "core/vocabulary/Chests.h"
#include "core/vocabulary/Levels.h"
#include "core/vocabulary/Screens.h"
#include "platform/assets/Template.h"
#include "platform/data/Registry.h"
#include "platform/motion/MethodCall.h"
#include "platform/motion/Tween.h"
#include "platform/objects/Copy.h"
#include "platform/objects/World.h"
#include "platform/tasks/Waits.h"
#include "platform/text/NumberFormat.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "platform/ui/RectTransform.h"
#include "progression/DriverChestFlies.h"

using DriverChest = InventorySystem::ChestType;
namespace Hub = Managers::EventManager;

namespace UI::Rewards {

/// What has no button yet is nothing to be glad about.
static bool IsInGame(const Interfaces::LevelFeature& feature) {
    // A feature without a tutorial always passes. One with a tutorial passes if that tutorial is
    // either set now or already completed.
    return !feature.tutorial || Hub::GetTutorial(*feature.tutorial) ||
           Hub::IsTutorialCompleted(*feature.tutorial);
}

/// Something that begins with the new car.
class UnlockedFeatureDisplay final : public Component {
public:
    Ref<Image> icon;
    Ref<Label> featureNameText;
    FIELDS(icon, featureNameText)

    void SetFeature(const Tutorial::Scriptables::TutorialVisualMapping& mapping) {
        icon->SetSprite(mapping.Sprite);
        icon->Rect().SetSizeDelta(mapping.Size);
        icon->Rect().SetAnchoredPosition(mapping.Position);
        featureNameText->SetText(mapping.Description);
    }
};
REGISTER(UnlockedFeatureDisplay)

/// What the level that was just completed gives, and what begins with the new one.
class LevelRewardsScreenController final : public Screens::UIScreen, public Interfaces::IInitializable {
public:
    std::vector<Ref<ChestRewardView>> chestViews;  // in the order in which they appear
    Ref<ICurrencyFlyActionHandler> flyHandler;
    Ref<QXButton> claimButton;
    std::vector<Ref<SceneObject>> featureUnlockedObjects, featureLockedObjects;
    AssetRef<Template> unlockedFeatureDisplay;
    Ref<SceneObject> unlockedFeatureParent;
    Ref<RectTransform> chestRewardsArea;
    Ref<Label> featureHeaderText;
    Ref<SceneObject> customerGarageUnlockInfo, customerGarageFeatureDisplay;
    Ref<SceneObject> featureSeparator, rewardsTextTransform, withoutFeatureHeaderTransform;
    FIELDS(chestViews, flyHandler, claimButton, featureUnlockedObjects, featureLockedObjects,
           unlockedFeatureDisplay, unlockedFeatureParent, chestRewardsArea, featureHeaderText,
           customerGarageUnlockInfo, customerGarageFeatureDisplay, featureSeparator, rewardsTextTransform,
           withoutFeatureHeaderTransform)

    void Begin() override;
    /// Reveals everything from the start.
    void Animate();

private:
    void OnEnabled() override;
    void OnDisabled() override;

    void CountChestRewards();
    void CheckUnlockedFeatures();
    void UpdateVisuals();
    void SetScales() const;
    Task<> AnimateScreen(CancelToken token);
    void ClaimButtonAction();
    bool HasFeaturePanel() const { return _isFeatureUnlocked || _isCustomerGarageFeatureUnlocked; }

    Inject<Interfaces::ILevelRewardsProvider> levelRewards{this};
    Inject<Interfaces::ITutorialConditionProvider> tutorialCondition{this};
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    Inject<Interfaces::ICustomerGarageDataProvider> customerGarageData{this};
    Inject<GenericParameter<int>> currentLevelID{this, "CurrentLevelID"};
    Inject<GenericParameter<bool>> levelRewardActive{this, "LevelRewardActive"};
    // Filled by CountChestRewards, then read twice: for the numbers on the views and for the
    // flights on claiming. Both therefore show the same amounts.
    OrderedMap<DriverChest, int> _chestRewardsCount;
    bool _isFeatureUnlocked = false;
    bool _isCustomerGarageFeatureUnlocked = false;  // the first customer's garage begins
    // Blocks a second press of the claim button; Begin opens it again for the next reward.
    bool _isClaimed = false;
    CancelSource _animation;
};
REGISTER(LevelRewardsScreenController)
CALLABLE(LevelRewardsScreenController, Animate)

void LevelRewardsScreenController::OnEnabled() {
    Listen(claimButton->onClick, &LevelRewardsScreenController::ClaimButtonAction);
    Hub::IsLevelRewardsScreenActive = true;
    // Hides the parts at once, so they are not seen at full size before the reveal begins.
    SetScales();
}

void LevelRewardsScreenController::OnDisabled() {
    Hub::IsLevelRewardsScreenActive = false;
    // The reveal runs over many frames, and without this it would go on growing objects of a
    // closed screen.
    _animation.Cancel();
}

void LevelRewardsScreenController::Begin() {
    _isClaimed = false;
    // Both conditions are needed: the customer mode with garage level 1 sets the flag, while level
    // 2 in the same mode does not.
    _isCustomerGarageFeatureUnlocked = currentLevel->GetCurrentLevelMode() == LevelMode::CustomerGarage &&
                                       customerGarageData->GetCustomerGarageLevelID() == 1;
    // The order matters. UpdateVisuals needs the feature flag and the counts, and Animate needs
    // the result of UpdateVisuals, since it passes over chest views that are inactive.
    CheckUnlockedFeatures();
    CountChestRewards();
    UpdateVisuals();
    Animate();
}

void LevelRewardsScreenController::Animate() {
    SetScales();
    // Renewed before the token is taken, so this show gets a token of its own and not that of an
    // earlier one.
    _animation.Renew();
    AnimateScreen(_animation.Token()).Forget();
}

void LevelRewardsScreenController::CheckUnlockedFeatures() {
    // Takes the first child until none is left. It has to be destroyed immediately: with a delayed
    // removal the list would never get shorter and the loop would not end.
    while (!unlockedFeatureParent->Children().empty())
        World::DestroyNow(unlockedFeatureParent->Children().front());
    std::vector<Interfaces::LevelFeature> features =
        tutorialCondition->GetCurrentLevelFeatures(currentLevelID->Value());
    std::erase_if(features, [](const Interfaces::LevelFeature& feature) { return !IsInGame(feature); });
    // While a customer's garage is active the features are left out, even if the list has some.
    // The parent then stays empty, as its old children are already gone.
    _isFeatureUnlocked = !features.empty() && !customerGarageData->IsCustomerGarageActive();
    if (!_isFeatureUnlocked) return;
    // Tutorials come first, driver tabs next, customization tabs last. The sort is stable, so a
    // list of customization tab, tutorial A, driver tab, tutorial B becomes A, B, driver tab,
    // customization tab.
    std::ranges::stable_sort(features, {}, [](const Interfaces::LevelFeature& feature) {
        return feature.tutorial ? 0 : feature.driverTab ? 1 : 2;
    });
    for (const Interfaces::LevelFeature& feature : features) {
        // The last case reads customizationTab without a test, so a feature with neither tutorial
        // nor driver tab must carry one.
        const auto* look = feature.tutorial ? tutorialCondition->GetTutorialSprite(*feature.tutorial)
                           : feature.driverTab
                               ? tutorialCondition->GetDriverTabSprite(*feature.driverTab)
                               : tutorialCondition->GetCustomizationTabSprite(*feature.customizationTab);
        if (!look) continue;  // content lacks it, and was told so
        Copy(unlockedFeatureDisplay->Root(), unlockedFeatureParent)
            .Need<UnlockedFeatureDisplay>()
            .SetFeature(*look);
    }
}

void LevelRewardsScreenController::CountChestRewards() {
    // Cleared before the null test, so a level without rewards does not keep the counts of the one
    // before.
    _chestRewardsCount.Clear();
    const LevelRewardData* rewards = levelRewards->GetCompletedLevelRewards();
    if (!rewards) return;
    // The list names a chest once per piece: tiers A, A, B give a count of 2 for A and 1 for B.
    for (const DriverChest chest : rewards->DriverChestRewards) _chestRewardsCount[chest]++;
}

void LevelRewardsScreenController::UpdateVisuals() {
    // A count of zero makes the view inactive, which later also keeps it out of the reveal.
    for (const Ref<ChestRewardView> view : chestViews) view->Show(_chestRewardsCount.Get(view->chestType));

    constexpr glm::vec2 belowFeatures{0, -31.82713f}, alone{0, 179};
    const bool hasPanel = HasFeaturePanel();
    for (const Ref<SceneObject> object : featureLockedObjects) object->SetActive(!hasPanel);
    for (const Ref<SceneObject> object : featureUnlockedObjects) object->SetActive(hasPanel);
    chestRewardsArea->SetAnchoredPosition(hasPanel ? belowFeatures : alone);
    customerGarageUnlockInfo->SetActive(_isCustomerGarageFeatureUnlocked);
    customerGarageFeatureDisplay->SetActive(_isCustomerGarageFeatureUnlocked);
    if (!hasPanel) return;
    // The garage text wins whenever its flag is set.
    featureHeaderText->SetText(_isCustomerGarageFeatureUnlocked ? "CONTRACT GARAGE UNLOCKED!"
                                                                : "NEW FEATURES UNLOCKED");
}

void LevelRewardsScreenController::SetScales() const {
    const auto hide = [](SceneObject& object) {
        // A motion still running would write its own scale over the zero set below.
        Tween::KillAll(&object);  // of the last show
        object.transform.SetLocalScale(glm::vec3(0));
    };
    // Must mirror AnimateScreen: a part hidden here but not grown there would stay invisible.
    if (HasFeaturePanel()) {
        for (const Ref<SceneObject>& object :
             {Ref(&featureHeaderText->Object()), featureSeparator, rewardsTextTransform})
            hide(*object);
        for (SceneObject* feature : unlockedFeatureParent->Children()) hide(*feature);
    } else {
        hide(*withoutFeatureHeaderTransform);
    }
    for (const ChestRewardView* view : chestViews) hide(view->Object());
    hide(claimButton->Object());
}

// Each step waits 0.25 seconds. With two features and three chest tiers, the header starts at 0,
// the separator at 0.25, the features at 0.5 and 0.75, the rewards text at 1.0, the chests at
// 1.25, 1.5 and 1.75, and the claim button at 2.0. Without the panel, the same chests start at
// 0.25 and the button at 1.0.
Task<> LevelRewardsScreenController::AnimateScreen(CancelToken token) {
    constexpr float duration = 0.25f;  // sec, of each motion and each wait
    const auto grow = [](SceneObject& object, glm::vec3 size = glm::vec3(1)) {
        // OutBack shoots a little past the target size before it settles on it.
        Tween::Scale(&object, size, duration).Ease(Ease::OutBack);
    };
    if (HasFeaturePanel()) {
        grow(featureHeaderText->Object());
        co_await Seconds(duration, token);
        // The separator's full width is a scale of 8.0743, so the default size of 1 would leave it
        // far too short.
        grow(*featureSeparator, {8.0743f, 1, 1});
        co_await Seconds(duration, token);
        const std::vector<SceneObject*> features = unlockedFeatureParent->Children();
        for (SceneObject* feature : features) {
            grow(*feature);
            co_await Seconds(duration, token);
        }
        grow(*rewardsTextTransform);
    } else {
        grow(*withoutFeatureHeaderTransform);
    }
    co_await Seconds(duration, token);
    for (const Ref<ChestRewardView>& view : chestViews) {
        // Skips the wait as well, so a hidden tier leaves no gap in the rhythm.
        if (!view->Object().IsActive()) continue;
        grow(view->Object());
        co_await Seconds(duration, token);
    }
    grow(claimButton->Object());
}

void LevelRewardsScreenController::ClaimButtonAction() {
    // Sets the flag and reads its old value in one step, so a second press does nothing, not even
    // change the screen.
    if (std::exchange(_isClaimed, true)) return;
    // If the reward was claimed before, no chests fly and only the screen changes.
    if (!levelRewards->IsLevelCompleteRewardClaimed()) {
        // The callback runs before each tier's amount is changed, so the parameter is already true
        // by then. With no chests it does not run at all.
        LetDriverChestsFly(_chestRewardsCount, true, *flyHandler, chestViews,
                           [this] { levelRewardActive->SetValue(true); });  // tells where they come from
        levelRewards->RewardClaimed();
    }
    Hub::ChangeScreen(Hub::RecentMainScreen);
}

}  // namespace UI::Rewards
