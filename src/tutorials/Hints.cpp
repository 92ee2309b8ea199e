#include "assets/ProjectBuilder.h"
#include "core/hub/FreeMoment.h"
#include "core/hub/RaceEventManager.h"
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Tutorials.h"
#include "core/interfaces/ITutorialConditionProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/screens/CanvasUtilities.h"
#include "platform/data/Registry.h"
#include "platform/input/Input.h"
#include "platform/motion/Sequence.h"
#include "platform/objects/World.h"
#include "platform/storage/Preferences.h"
#include "platform/storage/StorageEvents.h"
#include "platform/tasks/Waits.h"
#include "platform/text/Format.h"
#include "platform/time/Clock.h"
#include "platform/ui/Button.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/Label.h"
#include "platform/ui/RectTransform.h"
#include "platform/ui/Ui.h"
#include "tutorials/TutorialDataSO.h"

namespace Hub = Managers::EventManager;
using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

// Small words and markers beside the tutorials.

namespace Tutorial::UI {

/// Tells why a button is locked when it is tapped.
class LockedButton final : public Component {
public:
    Ref<Button> button;
    std::string message;
    bool overrideMessage = false;  // by what unlocks the tutorial: a car, or all upgrades of it
    ::TutorialType tutorialType{};
    FIELDS(button, message, overrideMessage, tutorialType)

private:
    void OnEnabled() override { Listen(button->onClick, &LockedButton::OnClicked); }
    void OnClicked() {
        if (overrideMessage) {
            const int car = tutorialCondition->GetTutorialConditionValue(tutorialType);
            const bool isReached = reachedMaxLevelID->Value() >= car;
            message = Text::Format(isReached ? "FULLY UPGRADE CAR {0}" : "UNLOCKS AT CAR {0}", car);
        }
        Hub::ShowLockedButtonInfo(message);
    }
    Inject<Interfaces::ITutorialConditionProvider> tutorialCondition{this};
    Inject<GenericParameter<int>> reachedMaxLevelID{this, "ReachedMaxLevelID"};
};
REGISTER(LockedButton)

/// Shows why something can't be done now, as short texts that rise and fade. Any part of the game may ask.
class LockedButtonInfoPool final : public Component {
public:
    std::string objectKey = "LockedButtonInfoLabel";
    Ref<SceneObject> parentTransform;
    float _infoDuration = 2;  // seconds that a text stays after it has risen
    float moveDistance = 50;
    float startYPosition = -50;
    float moveDuration = 1;
    float fadeDuration = 0.5f;
    FIELDS(objectKey, parentTransform, _infoDuration, moveDistance, startYPosition, moveDuration,
           fadeDuration)

private:
    void OnEnabled() override {
        Listen(Hub::ShowLockedButtonInfo, &LockedButtonInfoPool::ShowInfo);
        Listen(Hub::OnScreenChanged, [this] { Hide(); });
    }
    void ShowInfo(const std::string& message) {
        Hide();
        Rise(message).Forget();
    }
    /// Another text takes its place, or a screen that has nothing to do with it.
    void Hide() {
        if (_last) _last->GetComponent<CanvasGroup>()->SetAlpha(0);
    }
    Task<> Rise(std::string message);

    Ref<SceneObject> _last;
};
REGISTER(LockedButtonInfoPool)

Task<> LockedButtonInfoPool::Rise(std::string message) {
    const Ref<SceneObject> object =
        &ProjectBuilder::GetObjectFromPool(objectKey, {.parent = parentTransform});
    _last = object;
    object->transform.SetLocalScale(1);
    RectTransform& place = RectTransform::On(*object);
    place.SetAnchoredPosition({0, startYPosition});
    auto& group = object->GetOrAddComponent<CanvasGroup>();
    group.SetAlpha(1);
    if (auto* label = object->GetComponentInChildren<Label>()) label->SetText(message);
    const glm::vec2 top(0, startYPosition + moveDistance);
    co_await Sequence()
        .Append(Tween::Value(&place, &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition,
                             top, moveDuration)
                    .Ease(Ease::OutQuad))
        .Interval(_infoDuration)
        .Append(Utilities::CanvasUtilities::DOFade(group, 0, fadeDuration))
        .Wait(Lifetime());
    if (object) ProjectBuilder::ReleaseObjectToPool(objectKey, *object);
}

/// Tells the player once, while he still can make room, that what he achieves will be lost. He is on the road
/// then: a screen that opens would hide it.
class FullPhoneHint final : public Component {
    void OnCreated() override { Listen(Preferences::OnRefused, &FullPhoneHint::Tell); }
    void Tell() {
        if (!Hub::GameStarted || !IsOnRoad() || std::exchange(isTold, true)) return;
        Hub::ShowLockedButtonInfo("GAME NOT SAVED: PHONE FULL?");
    }
    bool isTold = false;
};
REGISTER(FullPhoneHint)

/// Ends a marker when what it points at is tapped.
class HighlightRemover final : public Component {
public:
    Ref<Button> targetButton;
    Ref<SceneObject> highlightObject;
    FIELDS(targetButton, highlightObject)

private:
    void OnEnabled() override { Listen(targetButton->onClick, &HighlightRemover::Remove); }
    void Remove() {
        if (highlightObject) highlightObject->SetActive(false);
        Unlisten(targetButton->onClick, &HighlightRemover::Remove);
        World::Destroy(this);
    }
};
REGISTER(HighlightRemover)

/// A marker that fades when the chat of its tutorial is over.
class HighlightAutoRemover final : public Component {
public:
    ::TutorialType tutorialType{};
    FIELDS(tutorialType)

private:
    void OnEnabled() override { Listen(Hub::OnTutorialCompleted, &HighlightAutoRemover::Remove); }
    void Remove(Scriptables::TutorialDataSO* data) {
        if (data->TutorialType != tutorialType) return;
        auto& group = Object().GetOrAddComponent<CanvasGroup>();
        group.SetInteractable(false);
        group.SetBlocksRaycasts(false);
        _removeTween.Kill();
        _removeTween = Utilities::CanvasUtilities::DOFade(group, 0, 0.5f).OnComplete(this, [this] {
            Object().SetActive(false);
        });
    }
    Tween _removeTween;
};
REGISTER(HighlightAutoRemover)  // spare

/// Tells a new player to hold the screen. The first time that he drives ends it for good.
class TapToStartPanel final : public Component {
public:
    Ref<CanvasGroup> canvasGroup;
    FIELDS(canvasGroup)

private:
    static constexpr const char* saveKey = "TapToStartShown";

    void OnEnabled() override {
        Listen(Hub::StartGame, &TapToStartPanel::OnStart);
        Listen(Hub::RaceLaunched, &TapToStartPanel::Show);
        Listen(RaceHub::RacePreStarted, &TapToStartPanel::OnStart);
        Listen(RaceHub::RaceStarted, &TapToStartPanel::Show);
    }
    void OnStart() {
        if (!raceActive->Value() && !Hub::DoesAutopilotDrive(autoBot->Value())) Show();
    }
    void Show() {
        if (Preferences::GetInt(saveKey) != 1) canvasGroup->SetAlpha(1);
    }
    void OnFrame() override {
        if (canvasGroup->Alpha() == 0 || !carThrottleInput->Value()) return;
        canvasGroup->SetAlpha(0);
        Preferences::Set(saveKey, 1);
    }

    Inject<GenericParameter<bool>> carThrottleInput{this, "CarThrottleInput"};
    Inject<GenericParameter<bool>> raceActive{this, "RaceActive"};
    Inject<GenericParameter<bool>> autoBot{this, "AutoBot"};
};
REGISTER(TapToStartPanel)

/// Who holds on though the driver is out of breath learns that he has to let go, and when he can hold again.
/// After some times he knows.
class RestHint final : public Component {
public:
    Ref<CanvasGroup> canvasGroup;
    Ref<Label> text;
    Ref<SceneObject> gauge;
    FIELDS(canvasGroup, text, gauge)

private:
    static constexpr const char* saveKey = "RestHintShown";
    static constexpr int mostTimes = 5;

    void OnEnabled() override {
        Listen(carThrottleInput->OnValueChanged, &RestHint::OnThrottle);
        Listen(Hub::OnPanelChanged, &RestHint::End);  // he tunes, and will hold the road later
    }
    void OnDisabled() override { End(); }
    void End() {
        _hint.Renew();
        canvasGroup->SetAlpha(0);
    }
    void OnThrottle(bool held) {
        End();
        if (!held && staminaValue->Value() >= 1 && Input::MouseHeld() &&
            !Hub::DoesAutopilotDrive(autoBot->Value()))
            Explain(_hint.Token()).Forget();
    }
    Task<> Explain(CancelToken token) {
        co_await Seconds(0.4, token);
        const int times = Preferences::GetInt(saveKey);
        if (!Input::MouseHeld() || times >= mostTimes) co_return;
        Preferences::Set(saveKey, times + 1);
        Say("Let go to rest");
        Tween::FinishAll(gauge);
        Tween::Punch(gauge, Moved::Scale, glm::vec3(0.25f), 0.6f);
        co_await Until([] { return !Input::MouseHeld(); }, token);
        canvasGroup->SetAlpha(0);
        co_await Until([this] { return staminaValue->Value() < 0.3f; }, token);
        Say("Hold!");
        co_await Seconds(3, token);
        canvasGroup->SetAlpha(0);
    }
    void Say(const char* words) const {
        text->SetText(words);
        canvasGroup->SetAlpha(1);
    }

    Inject<GenericParameter<bool>> carThrottleInput{this, "CarThrottleInput"};
    Inject<GenericParameter<bool>> autoBot{this, "AutoBot"};
    Inject<GenericParameter<float>> staminaValue{this, "StaminaValue"};  // 1: out of breath
    CancelSource _hint;
};
REGISTER(RestHint)

/// While the autopilot drives, the road takes no touch. Who tries is told now and then how to get the wheel.
class AutopilotHint final : public Component {
    void OnFrame() override {
        if (!Input::MouseDown() || Ui::Front(Input::MousePosition()) || !autoBot->Value() ||
            raceActive->Value() || !IsRoadClear() || Clock::RealTime() < _nextTime)
            return;
        _nextTime = Clock::RealTime() + 60;
        Hub::ShowLockedButtonInfo("AUTO DRIVES. TAP AUTO TO DRIVE YOURSELF");
    }

    Inject<GenericParameter<bool>> raceActive{this, "RaceActive"};
    Inject<GenericParameter<bool>> autoBot{this, "AutoBot"};
    double _nextTime = 0;
};
REGISTER(AutopilotHint)

}  // namespace Tutorial::UI
