/*
 * Stops a race or a dungeon soon after its start so that the guide can explain it, and draws the
 * eye to what he talks about. A start signal of the hub reaches Explain, which launches the
 * coroutine Run; this waits for a fitting moment, pauses the game and triggers the tutorial. Its
 * completion, or being disabled, resumes the game. The pulsing frame and the raised cards don't
 * call that class: they follow the hub's tutorial signals and state by themselves.
 */
#include "core/hub/RaceEventManager.h"
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Pause.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Tutorials.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/vocabulary/Races.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/motion/Tween.h"
#include "platform/objects/World.h"
#include "platform/tasks/Waits.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/CanvasGroup.h"
#include "platform/ui/RectTransform.h"
#include "tutorials/BaseTutorial.h"
#include "tutorials/TutorialDataSO.h"

namespace Hub = Managers::EventManager;
using RaceHub = RaceMechanics::Scripts::Managers::EventManager;
using Tutorial::Scriptables::TutorialDataSO;

/// Stops the game for a word of the guide, shortly after something has begun for the first time.
class InsideTutorial : public BaseTutorial {
protected:
    void OnEnabled() override {
        BaseTutorial::OnEnabled();
        Listen(Hub::OnTutorialCompleted, [this](TutorialDataSO* data) {
            if (data->TutorialType == TutorialType) Resume();
        });
    }
    /// Whatever ends the chat.
    void OnDisabled() override { Resume(); }
    // A start signal may come again while Run still waits; the exchange lets just the first one
    // launch a coroutine.
    void Explain() {
        if (gameSettings->IsTutorialSkipped() || IsCompleted() || !Hub::GameStarted) return;
        if (!std::exchange(_isTutorialTriggered, true)) Run().Forget();
    }
    /// What it explains may not have begun, or have ended again.
    virtual bool IsOn() const { return IsRunning(); }

private:
    // Both the completed chat and the disabling come here. The first call clears the flag, so one
    // pause is never answered by two resumes.
    void Resume() {
        if (std::exchange(_isPausing, false)) Hub::ResumeGame();
    }
    Task<> Run() {
        co_await Until([this] { return IsOn(); });
        co_await Seconds(1.1);
        co_await Until([] { return Hub::RecentPopupScreen == ScreenType::None; });  // not over the settings
        // The race may have ended during the waits above. Then the flag falls back to false and a
        // later start signal can launch Run again; else it stays true, and this object doesn't
        // explain twice.
        _isTutorialTriggered = IsOn();
        if (!_isTutorialTriggered) co_return;  // the next one is explained
        _isPausing = true;
        Hub::PauseGame();
        HighlightAutoProceed();
        TriggerTutorial();
    }
    bool _isTutorialTriggered = false, _isPausing = false;
};

/// In a race for money.
class RaceInsideInfoTutorial final : public InsideTutorial {
    void OnEnabled() override {
        // The base listens for the end of the chat; without this call its completion would not
        // resume the game.
        InsideTutorial::OnEnabled();
        Listen(Hub::RaceLaunched, &RaceInsideInfoTutorial::OnRace);
        Listen(RaceHub::RacePreStarted, &RaceInsideInfoTutorial::OnRace);
    }
    void OnRace() {
        if (raceMode->Value() != RaceMode::Rivalry) Explain();
    }
    // The start signals may precede these flags, so Run waits until both are true and tests them
    // again after its delay.
    bool IsOn() const override { return Hub::RaceLaunch && raceActive->Value(); }

    Inject<GenericParameter<RaceMode>> raceMode{this, "RaceMode"};
    Inject<GenericParameter<bool>> raceActive{this, "RaceActive"};
};
REGISTER(RaceInsideInfoTutorial)

class DungeonInsideInfoTutorial final : public InsideTutorial {
    void OnEnabled() override {
        InsideTutorial::OnEnabled();
        Listen(Hub::DungeonLevelStarted, [this] { Explain(); });
    }
};
REGISTER(DungeonInsideInfoTutorial)

/// A frame that breathes while the guide explains the race.
class RaceInsideTutorialVisualHandler final : public Component {
public:
    Ref<CanvasGroup> highlightCanvasGroup;
    Ref<RectTransform> animationTarget;
    FIELDS(highlightCanvasGroup, animationTarget)

private:
    void OnEnabled() override {
        Listen(Hub::TriggerTutorial, &RaceInsideTutorialVisualHandler::Begin);
        Listen(Hub::OnTutorialCompleted, &RaceInsideTutorialVisualHandler::End);
    }
    void OnDisabled() override {
        _highlightTween.Kill();
        _scaleTween.Kill();
    }
    void Begin(TutorialType type) {
        if (type != TutorialType::RaceInsideInfo) return;
        highlightCanvasGroup->Object().SetActive(true);
        highlightCanvasGroup->SetAlpha(1);
        // A pulse left from an earlier chat would work on the same target as the new one.
        _scaleTween.Kill();
        _scaleTween = Tween::Scale(animationTarget, 1.08f, 0.5f).Ease(Ease::InOutSine).BackAndForth();
    }
    // Fades to 0 in half a second and switches the object off only then. Begin therefore has to
    // restore both the active state and the alpha.
    void End(TutorialDataSO* data) {
        if (data->TutorialType != TutorialType::RaceInsideInfo) return;
        _highlightTween =
            Tween::Value(highlightCanvasGroup, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, 0, 0.5f)
                .OnComplete(this, [this] { highlightCanvasGroup->Object().SetActive(false); });
    }
    Tween _highlightTween, _scaleTween;
};
REGISTER(RaceInsideTutorialVisualHandler)

/// Lifts the first race and the player's power above the guide, who has just led to the ladder and still
/// talks. When he has gone, so does this.
class RivalRaceCardHighlighter final : public Component {
public:
    Ref<SceneObject> firstCard, bg1, bg2, yourPowerLabel;
    FIELDS(firstCard, bg1, bg2, yourPowerLabel)

private:
    void OnEnabled() override {
        if (!Hub::IsTutorialRunning) return Lower();
        constexpr int guide = 80;  // the sorting order of his screen
        for (const auto& [part, order] :
             {std::pair(firstCard, 8), std::pair(bg1, 9), std::pair(bg2, 9), std::pair(yourPowerLabel, 10)}) {
            if (!part || part->GetComponent<Canvas>()) continue;
            Canvas& lift = part->AddComponent<Canvas>();
            lift.overrideSorting = true;
            // The card gets 88, the two backgrounds 89 and the label 90: all above the guide's 80,
            // with the label on top.
            lift.sortingOrder = guide + order;
        }
        Listen(Hub::TutorialScreenClosed, &RivalRaceCardHighlighter::Lower);
    }
    // Without canvases of their own the parts sort with their screen again. The component goes
    // too, so it lifts them once.
    void Lower() {
        for (const Ref<SceneObject>& part : {firstCard, bg1, bg2, yourPowerLabel})
            if (auto* lift = part ? part->GetComponent<Canvas>() : nullptr) World::Destroy(lift);
        World::Destroy(this);
    }
};
REGISTER(RivalRaceCardHighlighter)
