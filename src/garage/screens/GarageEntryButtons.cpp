/*
 * Opens and closes the garage with one button and drives on from it with another. A tap on
 * GarageOpenButton notes the level last played and starts Open, which waits for a running tutorial
 * and the tuning camera, covers a first visit and then toggles scene, screen and pause together.
 * GarageDriveButton_B later compares the noted level with the current one to choose between a new
 * car and the same. The two share their state through EventManager's flags and the level database.
 */
#include <utility>

#include "core/data/settings/GameLoopSettingsSO.h"
#include "core/hub/EventManager.h"
#include "core/hub/NotificationKeys.h"
#include "core/vocabulary/Chests.h"
#include "core/vocabulary/Levels.h"
#include "core/vocabulary/Screens.h"
#include "garage/screens/GarageDriveButton.h"
#include "platform/data/Registry.h"
#include "platform/motion/Tween.h"
#include "platform/storage/Preferences.h"
#include "platform/tasks/Waits.h"

using Managers::EventManager;

namespace UI::Customization {

/// Opens the garage, or closes it. While the tuning camera still comes back, it waits; who goes elsewhere
/// meanwhile gives up.
class GarageOpenButton final : public Component {
public:
    // The direction of this button: true opens, false closes. The private isOpening is something
    // else and tells that a tap is still being worked on.
    bool openGarage = true;
    Ref<SceneObject> notificationObject;
    FIELDS(openGarage, notificationObject)

private:
    void OnEnabled() override;
    void OnDisabled() override;

    void ButtonClickAction();
    Task<> Open(CancelToken token);
    Task<> PassTransition(CancelToken token);
    void ToggleGarage(bool isOpening) const;
    void OnScreenChanged(ScreenType /*screen*/) { GiveUp(); }
    void OnPanelChanged(PanelType panel) {
        // Open itself raises this event with Upgrade while the camera is away. Without the
        // exception it would cancel its own wait.
        if (panel != PanelType::Upgrade) GiveUp();
    }
    void GiveUp() {
        // Giving up is possible only while the camera is still away. Once it is back, a screen
        // change no longer cancels, so PassTransition can change the screen without ending its own
        // opening.
        if (!EventManager::IsTuningCameraResetted && !EventManager::ApplyingTuning) opening.Cancel();
    }
    void SetNotification();
    void Bounce(ChestContentType content);
    std::string NotificationKey() const {
        return Managers::GarageButtonKey(currentLevelID->Value(), LevelMode::MainFunnel);
    }

    Inject<GenericParameter<int>> currentLevelID{this, "CurrentLevelID"};
    Inject<Scriptables::GameLoopSettingsSO> gameLoopSettings{this};
    Inject<Interfaces::ILevelDatabaseProvider> levelDatabase{this};
    CancelSource opening;
    bool isOpening = false;
    Tween _scaleTween;
};
REGISTER(GarageOpenButton)
REGISTER(GarageDriveButton_B)

void GarageOpenButton::OnEnabled() {
    Listen(EventManager::GarageButtonNotificationChanged, &GarageOpenButton::SetNotification);
    Listen(EventManager::OnScreenChanged, &GarageOpenButton::OnScreenChanged);
    Listen(EventManager::OnPanelChanged, &GarageOpenButton::OnPanelChanged);
    Listen(EventManager::OnClaimAnimationCompleted, &GarageOpenButton::Bounce);
    Listen(GetComponent<Button>()->onClick, &GarageOpenButton::ButtonClickAction);
    // Changes made while the button was disabled were not heard, so the stored state is read once
    // here.
    SetNotification();
}

void GarageOpenButton::OnDisabled() {
    _scaleTween.Kill();
    // A punch that is cut short leaves the scale anywhere, so it is put back to rest.
    Place().SetLocalScale(1);
}

void GarageOpenButton::ButtonClickAction() {
    if (EventManager::FormulaActive) return EventManager::ShowLockedButtonInfo("RACE CAR ACTIVE!");
    if (isOpening) return;
    // Noted after both refusals, so an ignored tap does not overwrite what the drive button will
    // compare.
    levelDatabase->SetLastPlayedLevelData(levelDatabase->GetCurrentLevelData());
    // GiveUp may have cancelled the last token, and with that one the new opening would end at its
    // first wait.
    opening.Renew();
    Open(opening.Token()).Forget();
}

Task<> GarageOpenButton::Open(CancelToken token) {
    // Holds off further taps until the task ends. Cancelled is caught below, so the flag is
    // cleared on that way out too.
    isOpening = true;
    try {
        while (EventManager::IsTutorialRunning) co_await NextFrame(token);
        // While a tuning is being applied the tap comes to nothing: the garage stays as it is and
        // the notification is kept.
        if (!EventManager::ApplyingTuning) {
            if (!EventManager::IsTuningCameraResetted) {
                EventManager::OnPanelChanged(PanelType::Upgrade);
                co_await Until([] { return EventManager::IsTuningCameraResetted; }, token);
            }
            if (!gameLoopSettings->GarageOpenedBefore()) co_await PassTransition(token);
            ToggleGarage(openGarage);
            // Stored before SetNotification, which reads the value back and hides the mark. A
            // cancelled opening does not get here and keeps it.
            Preferences::Set(NotificationKey(), 0);
            SetNotification();
        }
    } catch (const Cancelled&) {  // the player is elsewhere by now
    }
    isOpening = false;
}

/// The first visit begins behind a cover.
Task<> GarageOpenButton::PassTransition(CancelToken token) {
    EventManager::ChangeScreen(ScreenType::Transition);
    // Remembered before the wait, so the visit counts even if the wait is cancelled.
    gameLoopSettings->SetGarageOpenedBefore(true);
    while (EventManager::Transitioning) co_await NextFrame(token);
}

void GarageOpenButton::ToggleGarage(bool isOpening) const {
    // The parameter hides the member of the same name, which is true during this call in both
    // directions.
    if (isOpening) {
        EventManager::PauseGame();
    } else {
        EventManager::OnGarageClosed();
    }
    // Set ahead of the scene and screen changes, so that whoever hears of them finds the new
    // state.
    EventManager::IsGarageOpened = isOpening;
    EventManager::ChangeSceneAdditive(!isOpening                         ? SceneType::Main
                                      : EventManager::WeekendEventLoaded ? SceneType::EventGarage
                                                                         : SceneType::Garage);
    if (isOpening) {
        EventManager::OnGarageOpened();
    } else {
        EventManager::ResumeGame();
    }
    // A closing button leaves this flag as it was. An opening one settles it before the change of
    // screen, at which the garage's screens may want it.
    if (openGarage)
        EventManager::GarageScreenOpenedForUnlock =
            levelDatabase->IsCustomerGarageActive() && levelDatabase->CanUnlockNextLevel();
    EventManager::ChangeScreen(isOpening ? ScreenType::Garage : ScreenType::Idle);
}

void GarageOpenButton::SetNotification() {
    if (notificationObject) notificationObject->SetActive(Preferences::GetInt(NotificationKey()) == 1);
}

void GarageOpenButton::Bounce(ChestContentType content) {
    // Several claims in quick succession give one bounce, as a running punch is left to finish.
    if (content != ChestContentType::Customization || _scaleTween.IsRunning()) return;
    Place().SetLocalScale(1);
    _scaleTween = Tween::Punch(this, Moved::Scale, glm::vec3(0.1f), 0.2f).Ease(Ease::InOutElastic);
    SetNotification();
}

// Takes the same steps in the same order as ToggleGarage(false); a change to one belongs in the
// other.
void GarageDriveButton_B::BackToTheRoad() {
    EventManager::OnGarageClosed();
    EventManager::IsGarageOpened = false;
    EventManager::ChangeSceneAdditive(SceneType::Main);
    EventManager::ResumeGame();
    EventManager::ChangeScreen(ScreenType::Idle);
}

void GarageDriveButton_B::OnButtonClicked() {
    const bool wasChanged = levelDatabase->SettedCurrentLevelData() || EventManager::LeavedCustomerGarage;
    // With level 4 played and 5 current, a new car is started. With 4 and 4 after a change, the
    // game returns to the road and restarts with the same car; without a change it only returns.
    if (wasChanged && levelDatabase->LastPlayedLevelData() != levelDatabase->GetCurrentLevelData()) {
        EventManager::StartIdleWithNewCar();
    } else {
        BackToTheRoad();
        if (wasChanged) {
            EventManager::GameStarted = true;
            EventManager::RestartIdleWithSameCar();
        }
    }
    // Both flags stay up while the events above go out and are cleared for the next visit.
    levelDatabase->SetSettedCurrentLevelData(false);
    EventManager::LeavedCustomerGarage = false;
    if (!EventManager::WeekendEventLoaded) carID->SetValue(levelId->Value());
}

}  // namespace UI::Customization
