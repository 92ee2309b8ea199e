/*
 * Holds the small views and buttons of a dungeon run: leaving it, completing it, the failure
 * message, the time left and the tuning progress. They share no state with each other and talk
 * through events and the data providers. The time display polls on each frame, while the tuning
 * view redraws when an action is completed.
 */
#include <cmath>

#include "core/hub/QuestEventManager.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/Tuning.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/IDungeonDataProvider.h"
#include "core/screens/IInitializable.h"
#include "core/vocabulary/Progress.h"
#include "dungeon/DungeonRewards.h"
#include "platform/data/Registry.h"
#include "platform/text/Format.h"
#include "platform/ui/Button.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

// What shows during a run through the dungeon, and at its bitter end.

namespace Hub = Managers::EventManager;

/// Ends the run without a reward. No key is spent.
class ExitDungeonButton final : public Component {
public:
    Ref<Button> exitButton;
    FIELDS(exitButton)

private:
    void OnEnabled() override {
        Listen(exitButton->onClick, [] {
            // The mode is switched off before the event goes out, so its listeners already find
            // the dungeon left. DungeonManager stops its clock on that event.
            LeaveDungeon();
            Hub::ExitDungeon();
        });
    }
};
REGISTER(ExitDungeonButton)

/// Ends a run that has reached its aim, without the rewards' own screen.
class DungeonLevelCompleteScreenController final : public Component {
public:
    Ref<Button> completeDungeonButton;
    FIELDS(completeDungeonButton)

private:
    void OnEnabled() override {
        Listen(completeDungeonButton->onClick, [this] {
            // Completes the level and spends the key directly, with no use of the saved mark that
            // the rewards screen depends on.
            dungeonData->CompleteDungeonLevel();
            LeaveDungeon();
            Hub::DungeonLevelCompleted();
            Hub::SpendDungeonKey(1);
        });
    }
    Inject<Interfaces::IDungeonDataProvider> dungeonData{this};
};
REGISTER(DungeonLevelCompleteScreenController)  // spare

class DungeonLevelFailedScreenController final : public Component, public Interfaces::IInitializable {
public:
    Ref<Label> levelFailedText;
    FIELDS(levelFailedText)

    void Initialize() override {
        // The level is read when the screen is initialized, so the text follows the level that was
        // just played.
        levelFailedText->SetText(Text::Format("Level {0} failed!", dungeonData->GetCurrentDungeonLevelID()));
    }

private:
    Inject<Interfaces::IDungeonDataProvider> dungeonData{this};
};
REGISTER(DungeonLevelFailedScreenController)

/// How much time is left.
class DungeonDurationDisplay final : public Component {
public:
    Ref<Label> durationText;
    FIELDS(durationText)

private:
    // Rounds up, so 0 appears only when the time is really over: 59.2 seconds show as 60, which
    // gives 1m 00s. 3725 seconds give 1h 02m 05s, from 3725 / 3600 = 1, 62 % 60 = 2 and 3725 % 60
    // = 5.
    void OnFrame() override {
        const int seconds = static_cast<int>(std::ceil(Hub::GetRemainingDungeonDuration()));
        // Compares and stores in one step, so the text is built once for each new second and not
        // on every frame.
        if (std::exchange(_lastShown, seconds) == seconds) return;
        const int hours = seconds / 3600, minutes = seconds / 60 % 60;
        // All three patterns get the same arguments and pick theirs by index, so the shorter ones
        // leave out the hours or the minutes.
        durationText->SetText(Text::Format(hours > 0     ? "{0}h {1:00}m {2:00}s"
                                           : minutes > 0 ? "{1}m {2:00}s"
                                                         : "{2}s",
                                           hours, minutes, seconds % 60));
    }
    // No time rounds to this value at the start, so the first frame draws its text even if it is
    // 0.
    int _lastShown = -1;
};
REGISTER(DungeonDurationDisplay)

/// How many steps of tuning are done, of all that the car needs.
class DungeonQuestView final : public Component {
public:
    Ref<Label> tuningProgressText;
    Ref<Image> tuningProgressFillImage;
    Ref<SceneObject> completedBadge, durationBadge;
    Ref<Button> helpButton;
    FIELDS(tuningProgressText, tuningProgressFillImage, completedBadge, durationBadge, helpButton)

private:
    void OnEnabled() override {
        Listen(Hub::TuningActionCompleted, &DungeonQuestView::UpdateVisuals);
        Listen(helpButton->onClick,
               [] { QuestSystem::QuestEventManager::HighlightCurrentQuest(ProgressType::Tuning, true); });
        // The event tells of later changes only, so the state at the time of enabling has to be
        // drawn here.
        UpdateVisuals();
    }
    void UpdateVisuals() {
        const auto [total, completed] = carModification->GetTuningCounts();
        tuningProgressText->SetText(Text::Format("{0}/{1}", completed, total));
        // The cast keeps the fraction: 3 of 4 gives 0.75, where whole numbers would give 0. A car
        // without steps shows an empty bar and avoids a division by zero.
        tuningProgressFillImage->SetFillAmount(total < 1 ? 0 : static_cast<float>(completed) / total);
        // Without any steps, 0 of 0 does not count as complete here, and the time badge stays.
        const bool isComplete = completed >= total && total > 0;
        completedBadge->SetActive(isComplete);
        durationBadge->SetActive(!isComplete);
    }
    Inject<Interfaces::ICarModificationProvider> carModification{this};
};
REGISTER(DungeonQuestView)
