#pragma once
#include <string>
#include <vector>

#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Offers.h"
#include "platform/data/OrderedMap.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"
#include "platform/time/TimeSpan.h"
#include "platform/ui/Button.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/Label.h"

enum class FeatureType;
namespace Interfaces {
class IFeatureDataProvider;
class IGameSettingsProvider;
}  // namespace Interfaces
namespace Managers {
class IAdManager;
}

namespace RewardedSystem {

/// What is left of a boost, as it is saved.
struct RewardedSerializedData {
    bool rwActive = false;
    TimeSpan RemainingTime;
    FIELDS(rwActive, RemainingTime)
    SAVED_AS("RewardedSystem::RewardedSerializedData")
    bool IsExpired() const { return RemainingTime <= TimeSpan(); }
};

/// Counts down the last seconds of the formula car.
class F1BoostEndsWarning final : public Component {
public:
    Ref<Label> rewardedDurationLabel;
    Ref<CanvasGroup> canvasGroup;
    FIELDS(rewardedDurationLabel, canvasGroup)

    void Show(TimeSpan remainingTime) const;
    void Hide() const { canvasGroup->SetAlpha(0); }

private:
    void OnEnabled() override { Hide(); }
};

/// A boost that an ad switches on. Its time runs only while the player can use it: not under a popup, not
/// while the panel is away.
class RewardedItem final : public Component {
public:
    Ref<SceneObject> defaultRewardedState, activeRewardedState;
    Ref<Label> rewardedMultiplierLabel, rewardedDurationLabel;
    Ref<Button> rewardButton;
    OfferRewardedType offerRewardedType{};
    Ref<F1BoostEndsWarning> f1BoostEndsWarning;
    std::string rewardedTimerKey;
    FIELDS(defaultRewardedState, activeRewardedState, rewardedMultiplierLabel, rewardedDurationLabel,
           rewardButton, offerRewardedType, f1BoostEndsWarning, rewardedTimerKey)

    bool IsFormula() const { return offerRewardedType == OfferRewardedType::F1; }
    bool RewardedActive() const;
    static TimeSpan RewardedDuration();
    void FinalizeBooster();
    void CheckAndFinalizeBooster();

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { _countdown.Cancel(); }
    void OnDestroyed() override;

    void OnRewardedButtonClicked();
    void OnRewardedSuccessfullyCompleted();
    /// What is left of an earlier visit.
    Task<> Resume(CancelToken token);
    void Start();
    Task<> RewardedAsyncTimer(CancelToken token);
    OfferType Effect() const;
    void Switch(bool on) const;
    void OnEffectExpired(OfferType type) const;
    void ShowState(bool isActive) const;
    void Save() const;
    void ForgetCountdown() const;
    std::string MultiplierText() const;

    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<Managers::IAdManager> adManager{this};
    Inject<GenericParameter<std::string>> adName{this, "adName"};
    Inject<GenericParameter<float>> rwAdDuration{this, "rwAdDuration"};
    RewardedSerializedData _rewardedData;
    bool _isLoaded = false;
    CancelSource _countdown;
};

/// All boosts of the idle screen. The formula car takes the place of the others while it runs, and they its.
class LeftRewardedPanel final : public Component {
public:
    Ref<Label> durationValueLabel;
    std::vector<Ref<SceneObject>> features;  // shown once there is a garage
    std::vector<Ref<RewardedItem>> rewardedItems;
    FIELDS(durationValueLabel, features, rewardedItems)

private:
    void OnEnabled() override;
    void OnFeatureUnlocked(FeatureType feature);
    void ShowFeatures(bool isUnlocked) const;
    void Arrange();
    bool IsAnyOfferActive();
    bool IsActive(bool formula) const;
    bool IsOtherBoostActive() const;

    Inject<Interfaces::IFeatureDataProvider> featureData{this};
};

}  // namespace RewardedSystem
