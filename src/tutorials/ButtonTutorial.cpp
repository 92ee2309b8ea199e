/*
 * Decides when a button may open, by a table with one row for each rule. Hub events, enabling and
 * starting all lead to CheckTutorial, which ends quietly if the row's condition doesn't hold yet.
 * Once it holds, the check runs on a single time: it waits for the row's frames and for the way to
 * be clear, then asks for the chat or opens the button itself. Rows with a dependency also show
 * the button early, with its content at alpha 0 until Open.
 */
#include "tutorials/ButtonTutorial.h"

#include <algorithm>

#include "core/hub/FreeMoment.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/FormulaCar.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Tuning.h"
#include "core/hub/events/Tutorials.h"
#include "core/hub/events/Upgrades.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/ITutorialConditionProvider.h"
#include "platform/data/Registry.h"
#include "platform/input/Input.h"
#include "platform/motion/MethodCall.h"
#include "platform/tasks/Waits.h"
#include "platform/ui/CanvasGroup.h"

namespace Hub = Managers::EventManager;
using enum ButtonTutorialRule;

REGISTER(ButtonTutorial)
CALLABLE(ButtonTutorial, CheckTutorial)

namespace {
/// Ends a marker, which outlives the tutorial, when the popup of live events has been seen.
class MarkTillPopup final : public Component {
    void OnEnabled() override { Listen(Hub::OnEventPopupClosed, &MarkTillPopup::End); }
    void End() { Object().SetActive(false); }
};
}  // namespace

// Check asks `holds` once per call and gives up if it is false. After that it polls `isReady` and
// doesn't ask `holds` again, so a condition that may lapse and must be true at the end belongs in
// `isReady`. A null `isReady` or `isKnown` means that there is no such condition.
struct ButtonTutorial::Rule {
    ButtonTutorialRule rule;
    bool (*holds)(const ButtonTutorial& button);              // its time has come
    bool (*isReady)(const ButtonTutorial& button) = nullptr;  // and nothing is in the way
    bool (*isKnown)(const ButtonTutorial& button) = nullptr;  // he found out by himself, and needs no chat
    int frames = 0;                                           // that it waits besides
    bool chats = false;        // a chat opens it in a free moment, else by itself:
    bool skipsIfLate = false;  // who comes late gets it without the chat
    bool pops = true;
    bool marks = false;           // with its marker
    // When false, Check doesn't ask whether the tutorial is completed, and Open doesn't complete
    // it.
    bool completes = true;        // its tutorial, which is over then
    bool marksTillPopup = false;  // that of live events has been seen
    float restingScale = 0;       // of the open button, unless it keeps its own
    bool hasDependency = false;   // it shows, still locked, from another tutorial on
};

// Plain static functions, because the table stores bare function pointers. Such a pointer carries
// no data of its own, so fixed numbers and tutorial types come in as template arguments.
struct ButtonTutorial::Conditions {
    using Button = const ButtonTutorial&;

    static bool Always(Button) { return true; }
    static bool AtLevel(Button button) { return button.Level() >= button.LevelCondition(); }
    /// At the very level, the car also needs some upgrades.
    template <int usual, int onboardingA, int onboardingB>
    static bool AtUpgrade(Button button) {
        // If the condition is level 3, level 2 fails and level 4 passes whatever the upgrades. At
        // level 3 itself, AtUpgrade<0, 60, 80> asks for a total of 0, or 60 in variant A and 80 in
        // variant B.
        const int past = button.Level() - button.LevelCondition();
        return past > 0 ||
               (past == 0 && button.GetTotalUpgradeLevel() >=
                                 button.GetOnboardingABUpgradeRequirement(usual, onboardingA, onboardingB));
    }
    /// Or past them: he may have bought on, and left before the chat had ended.
    static bool AtFirstUpgrades(Button button) { return button.GetTotalUpgradeLevel() >= 6; }
    static bool HasTuned(Button button) { return button.carModification->IsAnyTuningCompleted(); }
    static bool CanTune(Button button) {
        return HasTuned(button) || button.carModification->IsFirstTuningAvailable();
    }
    static bool IsTuned(Button button) {
        // Without data for the level the car counts as not tuned.
        const LevelData* level = button.carModification->GetCurrentLevelData();
        return level && button.carModification->IsAllTuningCompleted(*level);
    }
    static bool HasNextCar(Button button) { return button.Level() > 1; }
    /// While he drives the race car, the way to the next one is closed.
    static bool DrivesOwnCar(Button) { return !Hub::FormulaActive; }
    // Holds at level 2 alone; from level 3 on it is false again, however much has been tuned.
    static bool TunedFirstCar(Button button) {
        return button.Level() == 2 && button.carModification->IsAnyTuningCompleted();
    }

    template <::TutorialType type>
    static bool Completed(Button) {
        return Hub::IsTutorialCompleted(type);
    }
    static bool NoRewards(Button) { return !Hub::IsLevelRewardsScreenActive; }
    static bool IsBookReady(Button button) {
        const bool knowsTheRest = Completed<TutorialType::RivalRaceButton>(button) &&
                                  Completed<TutorialType::AutoPilotButton>(button);
        // Without a variant of the first hours the book waits for neither of the two tutorials.
        return knowsTheRest || !button.HasOnboarding();
    }
    static bool IsAutoPilotPanelReady(Button button) {
        // Being past the level stands for having raced; at the level itself the stored flag has to
        // say so.
        const bool hasRaced =
            button.Level() > button.LevelCondition() || button.playerEnteredRaceOnce->Value();
        return hasRaced && Completed<TutorialType::InventoryButtonForce>(button) &&
               (!button.HasOnboarding() || Completed<TutorialType::RivalRaceButton>(button));
    }
};

// Rows are found by their rule, so their order is free, but a new value of ButtonTutorialRule
// needs a row: OwnRule dereferences the result of the search. Within a row, the named fields must
// follow the order in which Rule declares them.
const ButtonTutorial::Rule ButtonTutorial::rules[] = {
    {.rule = EventsButton,
     .holds = Conditions::AtUpgrade<0, 60, 80>,
     .isReady = Conditions::NoRewards,
     .marks = true,
     .marksTillPopup = true,
     .hasDependency = true},
    {.rule = CardUpgradeButton,
     .holds = Conditions::AtLevel,
     .isReady = Conditions::NoRewards,
     .marks = true,
     .hasDependency = true},
    {.rule = RaceButton, .holds = Conditions::AtUpgrade<30, 30, 20>},
    {.rule = SevenDaysButton, .holds = Conditions::AtUpgrade<75, 55, 55>, .marks = true},
    {.rule = SpecialEventsButton,
     .holds = Conditions::AtLevel,
     .frames = 3,
     .marks = true,
     .restingScale = 0.8196429f},
    {.rule = DungeonButton, .holds = Conditions::AtLevel, .frames = 3, .pops = false, .marks = true},
    {.rule = TuningDependentButton,
     .holds = Conditions::Completed<TutorialType::TabDependentTuning>,
     .marks = true,
     .completes = false},
    {.rule = FirstTuning, .holds = Conditions::CanTune, .isKnown = Conditions::HasTuned, .chats = true},
    {.rule = FirstUpgrade, .holds = Conditions::AtFirstUpgrades, .chats = true},
    {.rule = GarageOpen, .holds = Conditions::TunedFirstCar, .chats = true},
    {.rule = RivalRaceButton,
     .holds = Conditions::AtLevel,
     .isReady = Conditions::Completed<TutorialType::SpecialEventButton>,
     .chats = true,
     .skipsIfLate = true},
    {.rule = CollectionBookButton,
     .holds = Conditions::AtLevel,
     .isReady = Conditions::IsBookReady,
     .chats = true,
     .skipsIfLate = true},
    {.rule = AutoPilotButton,
     .holds = Conditions::AtLevel,
     .isReady = Conditions::Completed<TutorialType::AutoPilotUpgradeInside>,
     .chats = true,
     .skipsIfLate = true},
    {.rule = AutoPilotUpgradePanel,
     .holds = Conditions::Always,
     .isReady = Conditions::IsAutoPilotPanelReady,
     .chats = true,
     .skipsIfLate = true},
    {.rule = CompleteCar_B,
     .holds = Conditions::IsTuned,
     .isReady = Conditions::DrivesOwnCar,
     .isKnown = Conditions::HasNextCar,
     .chats = true,
     .pops = false},
};

const ButtonTutorial::Rule& ButtonTutorial::OwnRule() const {
    return *std::ranges::find(rules, rule, &Rule::rule);
}

int ButtonTutorial::LevelCondition() const {
    // The panel has no level of its own here. It uses that of the autopilot button, so both become
    // due at the same level.
    const bool isPanel = rule == ButtonTutorialRule::AutoPilotUpgradePanel;
    return tutorialCondition->GetTutorialConditionValue(isPanel ? ::TutorialType::AutoPilotButton
                                                                : TutorialType);
}

bool ButtonTutorial::HasOnboarding() const {
    return gameSettings->OnboardingA() || gameSettings->OnboardingB();
}

/// Who is past the level already gets the button without a word, unless the first hours are told in full.
bool ButtonTutorial::IsLate() const {
    // Worked out afresh at each call, so a player can become late while Check is waiting. With a
    // condition of 5 and no variant, a `skipsIfLate` row still chats at level 5 and opens without
    // a chat at 6.
    const Rule& own = OwnRule();
    return (own.isKnown && own.isKnown(*this)) ||
           (own.skipsIfLate && !HasOnboarding() && Level() > LevelCondition());
}

void ButtonTutorial::OnEnabled() {
    BaseTutorial::OnEnabled();
    if (gameSettings->IsTutorialSkipped()) return;
    // These events may change what a condition reads. Each merely asks again, and asking too often
    // does no harm, as Check returns early.
    Listen(Hub::OnScreenChanged, &ButtonTutorial::CheckTutorial);
    Listen(Hub::OnUpgraded, &ButtonTutorial::CheckTutorial);
    Listen(Hub::OnWrenchCountChanged, &ButtonTutorial::CheckTutorial);
    if (rule == FirstTuning) Listen(Hub::OnSoftCurrencyChanged, &ButtonTutorial::CheckTutorial);
    Listen(Hub::OnSpesificTutorialCompleted, &ButtonTutorial::CheckTutorial);
    if (OwnRule().hasDependency) {
        Listen(Hub::TriggerTutorial, &ButtonTutorial::Reveal);
        Listen(Hub::OnSpesificTutorialCompleted, &ButtonTutorial::Reveal);
        Listen(Hub::OnUpgraded, &ButtonTutorial::FollowDependency);
        FollowDependency();
    }
    // Ends at once as long as OnStarted hasn't registered the tutorial; when the button is enabled
    // again later, this call does the work.
    CheckTutorial();
}

void ButtonTutorial::OnStarted() {
    BaseTutorial::OnStarted();
    // Comes after the base class, whose HideOnWait would otherwise hide a button that its
    // dependency already allows to show. IsWaiting() leaves out a tutorial that is skipped or
    // completed.
    if (IsWaiting() && OwnRule().hasDependency) FollowDependency();
    CheckTutorial();
}

Task<> ButtonTutorial::Check() {
    const Rule& own = OwnRule();
    if (!IsWaiting() || _isTutorialTriggered || !Hub::GameStarted) co_return;
    if ((own.completes && IsCompleted()) || !own.holds(*this)) co_return;
    // Set before the first wait, so that events arriving meanwhile don't start a second run.
    // Nothing in this class resets it.
    _isTutorialTriggered = true;
    if (own.frames > 0) co_await Frames(own.frames);
    if (own.isReady || own.chats) {
        // Being late or completed elsewhere ends the wait whatever else is missing. TakeFreeMoment
        // stands last in its chain, so a free moment is taken only when the row is ready and the
        // car has an upgrade.
        co_await Until([&] {
            return IsLate() || Hub::IsTutorialCompleted(TutorialType) ||
                   ((!own.isReady || own.isReady(*this)) &&
                    (!own.chats || (HasUpgradedCar() && TakeFreeMoment(Visitor::Expected))));
        });
    }
    // Asked again, because the wait may have ended by lateness. If it ended because the tutorial
    // was completed, TriggerTutorial does nothing.
    if (own.chats && !IsLate()) {
        TriggerTutorial();
    } else {
        Open();
    }
}

void ButtonTutorial::Open() {
    const Rule& own = OwnRule();
    if (own.pops) ShowButton();
    // The pop still grows to the scale the button had before. This one is applied in OnDestroyed,
    // when the component goes.
    if (own.restingScale > 0) SetInitialScale(glm::vec3(own.restingScale));
    if (own.marks && HighlightObject) Mark();
    SetContentAlpha(1);
    if (own.completes) Hub::CompleteSpesificTutorial(TutorialType);
}

void ButtonTutorial::Mark() {
    if (OwnRule().marksTillPopup) {
        // Without a variant of the first hours this button opens with no marker at all.
        if (!HasOnboarding()) return;
        HighlightObject->GetOrAddComponent<MarkTillPopup>();
    }
    HighlightObject->SetActive(true);
}

void ButtonTutorial::FollowDependency() {
    // A completed tutorial must not hide its button again or darken its content.
    if (IsCompleted()) return;
    if (Hub::IsTutorialCompleted(tutorialCondition->GetDependencyForDisplay(TutorialType))) {
        Show(true);
        SetContentAlpha(0);
    } else {
        Hide();
    }
}

void ButtonTutorial::Reveal(::TutorialType begun) {
    // Fires when the dependency begins as well as when it is completed, so the button can pop up
    // while that other chat still runs. FollowDependency, in contrast, waits for the completion.
    if (begun != tutorialCondition->GetDependencyForDisplay(TutorialType)) return;
    Show(false);
    SetContentAlpha(0);
}

void ButtonTutorial::SetContentAlpha(float alpha) const {
    if (eventsCanvasGroup) eventsCanvasGroup->SetAlpha(alpha);
}
