#pragma once
#include <glm/vec3.hpp>
#include <optional>

#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Tutorials.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"
#include "platform/ui/Button.h"
#include "platform/ui/Image.h"

class Canvas;
class Tween;
namespace Interfaces {
class IFeatureDataProvider;
class IGameSettingsProvider;
class ITutorialConditionProvider;
}  // namespace Interfaces
namespace Tutorial::Scriptables {
class TutorialDataSO;
}

/// Stands on a button that a tutorial opens or points at. Until the tutorial is completed, the button may be
/// hidden or locked. Then the tutorial's chat highlights it, or it opens by itself; after that this component
/// goes, and the button is like any other. By itself it has no condition: it waits for the chat.
class BaseTutorial : public Component {
public:
    ::TutorialType TutorialType{};
    bool HideOnWait = false;
    bool LockOnWait = false;
    Ref<SceneObject> LockObject;  // shows while it is locked
    Ref<Button> TargetButton;
    Ref<SceneObject> HighlightTarget;  // what is lifted above the chat; the button, unless it is set
    int ButtonID = 0;                  // the step of the chat that highlights it
    Ref<SceneObject> HighlightObject;  // a marker that shows while it is highlighted
    Ref<Image> IconImage;              // pale while it is locked
    FIELDS(TutorialType, HideOnWait, LockOnWait, LockObject, TargetButton, HighlightTarget, ButtonID,
           HighlightObject, IconImage)

    /// For one that was added to a button of a screen that has just been built.
    void Initialize(::TutorialType tutorialType, Button* targetButton, SceneObject* highlightTarget,
                    int buttonID, SceneObject* highlight);

    /// Asks for the chat.
    void TriggerTutorial() const;
    /// Opens the button and lifts it above the chat, which waits until it is tapped.
    void HighlightButton();
    /// The same without lifting, for a chat that closes.
    void HighlightWithoutForce();
    /// Lifts the button as it is, locked or not.
    void HighlightAutoProceed();
    void RemoveHighlight();
    /// Opens the button for good.
    void ShowButton();
    void Hide();
    void Show(bool isInstant);
    /// What the target keeps when this component goes.
    void SetInitialScale(glm::vec3 scale) { _initialScale = scale; }

    /// What a variant of the first hours asks for instead of the usual level.
    int GetOnboardingABUpgradeRequirement(int defaultLevel, std::optional<int> onboardingALevel = {},
                                          std::optional<int> onboardingBLevel = {}) const;
    /// Of the three upgrades of the car, which each begin at 1.
    int GetTotalUpgradeLevel() const;
    /// With a new car the player drives first; only then the guide has something to tell.
    bool HasUpgradedCar() const { return GetTotalUpgradeLevel() > 3; }

protected:
    // A class that overrides these calls them first.

    void OnEnabled() override;
    void OnStarted() override;
    void OnDestroyed() override;

    bool IsCompleted() const;
    /// Whether its tutorial is still to come.
    bool IsWaiting() const { return _isRegistered; }
    /// Takes the lock from the button.
    void Unlock();

    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<Interfaces::IFeatureDataProvider> featureData{this};
    Inject<Interfaces::ITutorialConditionProvider> tutorialCondition{this};
    Inject<GenericParameter<int>> currentLevelID{this, "CurrentLevelID"};

private:
    void OnClicked() { OnButtonClick().Forget(); }
    void OnTutorialCompleted(Tutorial::Scriptables::TutorialDataSO* data);
    Task<> OnButtonClick();
    void ShowLocked(bool isLocked);
    void Lift();
    void Lower();
    Tween Pop() const;

    Inject<GenericParameter<int>> staminaUpgradeLevel{this, "StaminaUpgradeLevel"};
    Inject<GenericParameter<int>> topSpeedUpgradeLevel{this, "TopSpeedUpgradeLevel"};
    Inject<GenericParameter<int>> accelerationUpgradeLevel{this, "AccelerationUpgradeLevel"};
    std::optional<glm::vec3> _initialScale;
    Ref<Canvas> _lift;
    bool _isRegistered = false;
};
