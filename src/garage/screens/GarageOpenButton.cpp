/*
 * Takes a tap on the garage button through its waits to an open or closed garage. Open waits for
 * the tutorial, the tuning camera and a first visit's cover in turn, then ToggleGarage hands over
 * to GarageDoor. Screen, panel, throttle and ad events cancel the token through GiveUp while the
 * camera is away; OnDisabled cancels it at any time. The button also shows a mark, kept in the
 * preferences under a key made from level and world.
 */
#include "core/data/settings/GameLoopSettingsSO.h"
#include "core/hub/NotificationKeys.h"
#include "core/hub/QXButton.h"
#include "core/hub/events/Chests.h"
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/FormulaCar.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Tuning.h"
#include "core/hub/events/Tutorials.h"
#include "core/interfaces/IAdManager.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/util/Busy.h"
#include "core/vocabulary/Chests.h"
#include "core/vocabulary/Levels.h"
#include "core/vocabulary/Screens.h"
#include "garage/screens/GarageDoor.h"
#include "platform/data/Registry.h"
#include "platform/motion/Tween.h"
#include "platform/storage/Preferences.h"
#include "platform/tasks/Waits.h"

namespace Hub = Managers::EventManager;

namespace UI::Customization {

/// Opens the garage, or closes it. While the tuning camera still comes back, it waits; who goes elsewhere,
/// watches an ad or drives on meanwhile gives up.
class GarageOpenButton final : public Component {
public:
    bool openGarage = true;
    Ref<SceneObject> notificationObject;
    FIELDS(openGarage, notificationObject)

private:
    void OnEnabled() override;
    void OnDisabled() override;

    void ButtonClickAction();
    Task<> Open(CancelToken token);
    void ToggleGarage() const;
    void OnPanelChanged(PanelType panel) {
        // Open raises this event with Upgrade just before it waits for the camera, and must not
        // cancel itself by it.
        if (panel != PanelType::Upgrade) GiveUp();
    }
    void GiveUp() {
        // Once the camera is back these events no longer stop the opening; only OnDisabled still
        // does.
        if (!Hub::IsTuningCameraResetted && !Hub::ApplyingTuning) opening.Cancel();
    }
    void SetNotification();
    void Bounce(ChestContentType content);
    std::string NotificationKey() const {
        return Managers::GarageButtonKey(currentLevel->GetCurrentLevelID(), currentLevel->GetWorld());
    }

    Inject<GenericParameter<bool>> carThrottleInput{this, "CarThrottleInput"};
    Inject<GenericParameter<bool>> autoBot{this, "AutoBot"};
    Inject<Scriptables::GameLoopSettingsSO> gameLoopSettings{this};
    Inject<Interfaces::ICurrentLevelProvider> currentLevel{this};
    CancelSource opening;
    bool isOpening = false;
    Tween _scaleTween;
};
REGISTER(GarageOpenButton)

void GarageOpenButton::OnEnabled() {
    Listen(Hub::GarageButtonNotificationChanged, &GarageOpenButton::SetNotification);
    Listen(Hub::OnScreenChanged, &GarageOpenButton::GiveUp);
    Listen(Hub::OnPanelChanged, &GarageOpenButton::OnPanelChanged);
    Listen(Hub::OnClaimAnimationCompleted, &GarageOpenButton::Bounce);
    Listen(carThrottleInput->OnValueChanged, [this](bool held) {
        // The throttle counts as driving on only when the player holds it himself. While the
        // autopilot drives, its throttle leaves the opening alone.
        if (held && !Hub::DoesAutopilotDrive(autoBot->Value())) GiveUp();
    });
    Listen(Managers::IAdManager::OnBeforeRewardedDisplayed, &GarageOpenButton::GiveUp);
    Listen(Need<Button>().onClick, &GarageOpenButton::ButtonClickAction);
    SetNotification();
}

void GarageOpenButton::OnDisabled() {
    opening.Cancel();  // the player has gone elsewhere, or into the garage another way
    _scaleTween.Kill();
    Place().SetLocalScale(1);
}

void GarageOpenButton::ButtonClickAction() {
    if (Hub::IsRaceCarInTheWay() || isOpening) return;
    // isOpening has turned repeated taps away by now, so renewing the source cannot cut off an
    // opening under way.
    opening.Renew();
    Open(opening.Token()).Forget();
}

Task<> GarageOpenButton::Open(CancelToken token) {
    // Ties isOpening to the scope of this coroutine, so that the early returns and a cancelled
    // wait free the button as well.
    const Busy open(isOpening);
    while (Hub::IsTutorialRunning) co_await NextFrame(token);
    // Asked after the tutorial's wait, as a tuning may have begun meanwhile. The mark stays when
    // the opening ends here.
    if (Hub::ApplyingTuning) co_return;
    if (!Hub::IsTuningCameraResetted) {
        Hub::OnPanelChanged(PanelType::Upgrade);
        co_await Until([] { return Hub::IsTuningCameraResetted; }, token);
        if (Hub::FormulaActive) co_return;  // an ad that came late has paid for the race car
    }
    co_await GarageDoor::CoverFirstVisit(*gameLoopSettings, token);
    // Nothing waits from here on. Even if the toggle disables this button and cancels the token,
    // the mark is still cleared.
    ToggleGarage();
    // SetNotification reads this value back, so it is stored first.
    Preferences::Set(NotificationKey(), 0);
    SetNotification();
}

void GarageOpenButton::ToggleGarage() const {
    if (!openGarage) return GarageDoor::BackToTheRoad();
    // Settled before Enter changes the screen, because GarageCarScreen reads it to choose its
    // state.
    Hub::GarageScreenOpenedForUnlock =
        currentLevel->GetWorld() == GameWorld::CustomersGarage && currentLevel->CanUnlockNextLevel();
    GarageDoor::Enter(*currentLevel);
}

void GarageOpenButton::SetNotification() {
    // The mark is optional, and only a stored 1 shows it.
    if (notificationObject) notificationObject->SetActive(Preferences::GetInt(NotificationKey()) == 1);
}

void GarageOpenButton::Bounce(ChestContentType content) {
    // Other contents do not concern the garage. A bounce still running is left to finish, so
    // claims in quick succession do not pile up.
    if (content != ChestContentType::Customization || _scaleTween.IsRunning()) return;
    Place().SetLocalScale(1);
    _scaleTween = Tween::Punch(this, Moved::Scale, glm::vec3(0.1f), 0.2f).Ease(Ease::InOutElastic);
    SetNotification();
}

}  // namespace UI::Customization
