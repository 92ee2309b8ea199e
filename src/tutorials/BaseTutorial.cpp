/*
 * Holds back a button until its tutorial is due, highlights it for the chat, and puts it back in
 * order when the component goes. OnStarted either removes the component, if the tutorial is
 * completed, or registers it with the hub; OnDestroyed takes that registration back. In between,
 * the highlight methods open, mark and lift the button, and a tap moves the chat on.
 * RemoveHighlight and ShowButton both end in the destruction of the component, so nothing should
 * count on it afterwards.
 */
#include "tutorials/BaseTutorial.h"

#include "core/hub/events/Tutorials.h"
#include "core/interfaces/IFeatureDataProvider.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "platform/data/Registry.h"
#include "platform/injection/Installer.h"
#include "platform/motion/Tween.h"
#include "platform/objects/World.h"
#include "platform/tasks/Waits.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/CanvasGroup.h"
#include "tutorials/TutorialDataSO.h"

namespace Hub = Managers::EventManager;

REGISTER(BaseTutorial)

static void AddTutorial(SceneObject& object, TutorialType type, Button* targetButton,
                        SceneObject* highlightTarget, int buttonID, SceneObject* highlight) {
    object.AddComponent<BaseTutorial>().Initialize(type, targetButton, highlightTarget, buttonID, highlight);
}
INSTALLER(AddTutorialInstaller) { Hub::AddTutorial.Add(AddTutorial); }

void BaseTutorial::Initialize(::TutorialType tutorialType, Button* targetButton, SceneObject* highlightTarget,
                              int buttonID, SceneObject* highlight) {
    if (gameSettings->IsTutorialSkipped()) return;
    TutorialType = tutorialType;
    TargetButton = targetButton;
    HighlightTarget = highlightTarget;
    ButtonID = buttonID;
    HighlightObject = highlight;
    if (highlight) highlight->SetActive(false);
    // A component that already runs went through OnEnabled before it had a button, so the click is
    // hooked up here. Otherwise OnEnabled does it. A running one needs a non-null targetButton.
    if (IsRunning()) Listen(TargetButton->onClick, &BaseTutorial::OnClicked);
}

void BaseTutorial::OnEnabled() {
    Listen(Hub::OnTutorialCompleted, &BaseTutorial::OnTutorialCompleted);
    if (TargetButton) Listen(TargetButton->onClick, &BaseTutorial::OnClicked);
}

void BaseTutorial::OnStarted() {
    if (HighlightObject) HighlightObject->SetActive(false);
    if (gameSettings->IsTutorialSkipped()) return;
    if (!HighlightTarget && TargetButton) HighlightTarget = &TargetButton->Object();
    // Taken before a pop can change it, as OnDestroyed restores this scale.
    if (HighlightTarget) _initialScale = HighlightTarget->transform.LocalScale();
    if (IsCompleted()) {
        if (LockOnWait) Show(true);
        // Leaves before the registration, so OnDestroyed has nothing to take back from the hub.
        return World::Destroy(this);
    }
    if (HideOnWait) Hide();
    if (LockOnWait) ShowLocked(true);
    // Either flag alone is enough to stop taps; Unlock() allows them again.
    if ((HideOnWait || LockOnWait) && TargetButton) TargetButton->SetInteractable(false);
    // From here on IsWaiting() is true. It stays false for a skipped or completed tutorial.
    _isRegistered = true;
    Hub::SetAvailableTutorials(this, true);
}

void BaseTutorial::OnDestroyed() {
    if (_isRegistered) Hub::SetAvailableTutorials(this, false);
    if (!HighlightTarget) return;
    // Tweens end before the scale is restored, or a running one would write over it.
    Tween::KillAll(HighlightTarget);
    if (_initialScale) HighlightTarget->transform.SetLocalScale(*_initialScale);
}

bool BaseTutorial::IsCompleted() const {
    // An unlocked feature counts as completed even if its chat was never seen.
    return Hub::IsTutorialCompleted(TutorialType) || featureData->IsFeatureUnlocked(TutorialType);
}

void BaseTutorial::TriggerTutorial() const {
    if (!gameSettings->IsTutorialSkipped() && !Hub::IsTutorialCompleted(TutorialType))
        Hub::TriggerTutorial(TutorialType);
}

Task<> BaseTutorial::OnButtonClick() {
    co_await NextFrame();  // the button's own action comes first
    // Asked after the wait, since the button's own action may have changed which tutorial is
    // active.
    if (gameSettings->IsTutorialSkipped() || Hub::GetActiveTutorial() != this) co_return;
    RemoveHighlight();
    Hub::ShowNextTutorialMessage();
}

/// A chat can end early, when another screen opens. Its buttons must not stay locked then, nor lifted.
void BaseTutorial::OnTutorialCompleted(Tutorial::Scriptables::TutorialDataSO* data) {
    if (!_isRegistered || data->TutorialType != TutorialType) return;
    // A lifted button is put back. One that was never highlighted opens now, unless its own
    // tutorial is still the active one; then it is left alone.
    if (_lift) {
        RemoveHighlight();
    } else if (Hub::GetActiveTutorial() != this) {
        ShowButton();
    }
}

void BaseTutorial::HighlightWithoutForce() {
    if (!HighlightTarget) return;
    if (HideOnWait) Show(true);
    Unlock();
    if (HighlightObject) HighlightObject->SetActive(true);
}

void BaseTutorial::HighlightButton() {
    HighlightWithoutForce();
    Lift();
}

void BaseTutorial::HighlightAutoProceed() {
    // Unlike HighlightButton, this leaves the lock and the tap setting untouched.
    if (HighlightTarget && HighlightObject) HighlightObject->SetActive(true);
    Lift();
}

void BaseTutorial::RemoveHighlight() {
    if (!HighlightTarget) return;
    if (HighlightObject) HighlightObject->SetActive(false);
    Lower();
    World::Destroy(this);
}

void BaseTutorial::ShowButton() {
    Lower();
    Unlock();
    Show(true);
    if (!HighlightTarget) return World::Destroy(this);
    // The component lives until the pop ends, and OnDestroyed then sets the final scale. Without a
    // target there is nothing to animate, and it goes at once.
    Pop().OnComplete(this, [this] { World::Destroy(this); });
}

void BaseTutorial::Hide() {
    // A group hides the button while its object stays active, so this component keeps listening.
    // Show() undoes it by removing the group.
    auto& group = Object().GetOrAddComponent<CanvasGroup>();
    group.Show(false);
}

void BaseTutorial::Show(bool isInstant) {
    if (auto* group = GetComponent<CanvasGroup>()) World::DestroyNow(group);
    if (!isInstant && HighlightTarget) Pop();
}

Tween BaseTutorial::Pop() const {
    Tween::FinishAll(HighlightTarget);  // so that it has its full size
    // This becomes the end of the tween. Read in the middle of a pop, at 0.4 of 1 say, it would
    // leave the button small.
    const glm::vec3 size = HighlightTarget->transform.LocalScale();
    HighlightTarget->transform.SetLocalScale(0);
    return Tween::Scale(HighlightTarget, size, 0.2f).Ease(Ease::OutBack);
}

void BaseTutorial::Unlock() {
    if (TargetButton) TargetButton->SetInteractable(true);
    if (LockOnWait) ShowLocked(false);
}

void BaseTutorial::ShowLocked(bool isLocked) {
    if (LockObject) LockObject->SetActive(isLocked);
    // Locked gives an alpha of about 0.55, open gives 1.
    if (IconImage) IconImage->SetColour({1, 1, 1, isLocked ? 140 / 255.0f : 1});
}

void BaseTutorial::Lift() {
    // A second call does nothing while the first canvas is there, so Lower() has a single one to
    // remove.
    if (!HighlightTarget || _lift) return;
    _lift = &HighlightTarget->AddComponent<Canvas>();
    _lift->overrideSorting = true;
    _lift->sortingOrder = 100;
}

void BaseTutorial::Lower() {
    if (_lift) World::DestroyNow(_lift);
}

int BaseTutorial::GetOnboardingABUpgradeRequirement(int defaultLevel, std::optional<int> onboardingALevel,
                                                    std::optional<int> onboardingBLevel) const {
    // B is asked before A, and a level that isn't given falls through. With 30, 30 and 20 the
    // result is 20 in variant B, else 30.
    if (onboardingBLevel && gameSettings->OnboardingB()) return *onboardingBLevel;
    if (onboardingALevel && gameSettings->OnboardingA()) return *onboardingALevel;
    return defaultLevel;
}

int BaseTutorial::GetTotalUpgradeLevel() const {
    return staminaUpgradeLevel->Value() + topSpeedUpgradeLevel->Value() + accelerationUpgradeLevel->Value();
}
