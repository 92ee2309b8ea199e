/*
 * Queues triggered tutorials and starts them one at a time. Starting one shows the tutorial screen
 * and announces it; the completion that comes back through the hub marks it, saves, and lets the
 * next one start a frame later. Completion lives in the `IsCompleted` flags of the tutorial
 * assets, and the saved list is rebuilt from them, so progress has to be loaded before anything is
 * completed. Buttons register themselves, and each highlighted step picks one of them as the
 * current tutorial, which the chat then asks for.
 */
#include "tutorials/TutorialManager.h"

#include <algorithm>

#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tutorials.h"
#include "core/interfaces/IFeatureDataProvider.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/tasks/Waits.h"
#include "tutorials/BaseTutorial.h"
#include "tutorials/TutorialDataSO.h"

namespace Hub = Managers::EventManager;
using ::Managers::SaveSystem;
using Tutorial::Scriptables::TutorialActionType;

namespace Tutorial::Managers {

REGISTER(TutorialManager)

/// A line of the saved progress.
struct SerializableTutorialData {
    std::string TutorialID;
    bool IsCompleted = false;
    FIELDS(TutorialID, IsCompleted)
    SAVED_AS("Tutorial::Managers::SerializableTutorialData")
};

static constexpr const char* saveKey = "tutorial_progress";
// Only the presence of this key counts, not its value.
static constexpr const char* knownLessonsKey = "tutorial_known_lessons";

void TutorialManager::OnEnabled() {
    Listen(Hub::PreStartGame, &TutorialManager::LoadProgress);
    Listen(Hub::TriggerTutorial, &TutorialManager::Trigger);
    Listen(Hub::HighlightButton, &TutorialManager::Highlight);
    Listen(Hub::CompleteTutorial, &TutorialManager::Complete);
    Listen(Hub::CompleteSpesificTutorial, &TutorialManager::CompleteWithoutChat);
    Listen(Hub::SetAvailableTutorials, &TutorialManager::Register);
    Listen(Hub::GetTutorial, &TutorialManager::GetTutorial);
    Listen(Hub::IsTutorialCompleted, &TutorialManager::IsCompleted);
    Listen(Hub::GetActiveTutorial, &TutorialManager::GetActiveTutorial);
}

// The hub's flag outlives this component, so it would stay true if the manager went in the middle
// of a tutorial.
void TutorialManager::OnDestroyed() { Hub::IsTutorialRunning = false; }

void TutorialManager::LoadProgress() {
    if (gameSettings->IsTutorialSkipped()) return Object().SetActive(false);
    const auto saved = SaveSystem::Load<std::vector<SerializableTutorialData>>(saveKey);
    for (TutorialDataSO* data : tutorials) {
        const auto own = std::ranges::find(saved, data->SaveKey, &SerializableTutorialData::TutorialID);
        // Assigned in both cases, so a flag that is already set is cleared when the save has no
        // line for this key.
        data->IsCompleted = own != saved.end() && own->IsCompleted;
    }
    // Comes after the loop, which would overwrite its flags. It may also save, and by then every
    // flag has to be loaded.
    CompleteKnownLessons();
}

/// The collection book and the dungeon got their lessons late. Who had them before needs none, whichever car
/// they open at by now.
void TutorialManager::CompleteKnownLessons() {
    // Runs once per save, and the mark is set whatever the car is. A player first seen here at car
    // 7 has the book completed but not the dungeon; on reaching car 8 later he still gets that
    // lesson.
    if (SaveSystem::Has(knownLessonsKey)) return;
    SaveSystem::Save(knownLessonsKey, true);
    constexpr int bookCar = 6, dungeonCar = 8;
    if (reachedMaxLevelID->Value() >= bookCar) CompleteWithoutChat(TutorialType::CollectionBookButton);
    if (reachedMaxLevelID->Value() >= dungeonCar) CompleteWithoutChat(TutorialType::DungeonButton);
}

void TutorialManager::SaveProgress() const {
    std::vector<SerializableTutorialData> completed;
    for (const TutorialDataSO* data : tutorials) {
        // Tutorials that aren't completed are left out, since a missing line loads as not
        // completed.
        if (data->IsCompleted) completed.push_back({data->SaveKey, true});
    }
    SaveSystem::Save(saveKey, completed);
}

// The first of this type wins; null when the list has none, which the callers check.
Scriptables::TutorialDataSO* TutorialManager::Find(TutorialType type) const {
    const auto found =
        std::ranges::find(tutorials, type, [](const auto& data) { return data->TutorialType; });
    return found == tutorials.end() ? nullptr : found->Get();
}

void TutorialManager::Trigger(TutorialType type) {
    TutorialDataSO* data = Find(type);
    if (!data || data->IsCompleted) return;
    _tutorialQueue.push_back(data);
    RunNext();
}

void TutorialManager::RunNext() {
    // A call that comes too early leaves the queue as it is. `Complete` leads back here through
    // `RunNextAfterChat`, so nothing waiting is lost.
    if (_tutorialQueue.empty() || _isTutorialRunning || _isChatClosing) return;
    TutorialDataSO* data = _tutorialQueue.front();
    _tutorialQueue.pop_front();
    // Set before the events go out, so a tutorial that a listener triggers meanwhile is only
    // queued.
    _isTutorialRunning = Hub::IsTutorialRunning = true;
    // The screen has to come first: its controller listens for the trigger only once it is
    // enabled.
    Hub::ChangeScreen(ScreenType::TutorialScreen);
    Hub::OnTutorialTriggered(data);
}

/// The chat completes its tutorial while it closes, and would miss the start of another.
Task<> TutorialManager::RunNextAfterChat() {
    // While this is set, `RunNext` returns at once, so a tutorial triggered in the closing frame
    // waits for the call below.
    _isChatClosing = true;
    co_await NextFrame();
    _isChatClosing = false;
    RunNext();
}

void TutorialManager::Complete(TutorialType type) {
    TutorialDataSO* data = Find(type);
    if (!data) return;
    data->IsCompleted = true;
    _isTutorialRunning = Hub::IsTutorialRunning = false;
    RunNextAfterChat().Forget();
    Hub::OnTutorialCompleted(data);
    SaveProgress();
    featureData->FeatureUnlocked(type);
}

// Touches neither the queue nor `_isTutorialRunning`, so it doesn't start the next tutorial as
// `Complete` does.
void TutorialManager::CompleteWithoutChat(TutorialType type) {
    TutorialDataSO* data = Find(type);
    if (!data) return;
    data->IsCompleted = true;
    SaveProgress();
    Hub::OnSpesificTutorialCompleted(type);
    Hub::IsTutorialRunning = false;
    featureData->FeatureUnlocked(type);
}

bool TutorialManager::IsCompleted(TutorialType type) {
    // An unlocked feature counts as completed, even if its tutorial was never played or isn't in
    // the list.
    if (featureData->IsFeatureUnlocked(type)) return true;
    const TutorialDataSO* data = Find(type);
    return data && data->IsCompleted;
}

void TutorialManager::Register(BaseTutorial* button, bool add) {
    // Removing the button first keeps it from standing in the list twice, drops those that have
    // gone, and is all there is to do when `add` is false.
    std::erase_if(_availableTutorials, [=](BaseTutorial* each) { return !each || each == button; });
    if (!add) return;
    _availableTutorials.emplace_back(button);
    // It would stay locked, or wait for a guide who never comes.
    if (!Find(button->TutorialType)) Log::Error("There is no lesson {}", NameOf(button->TutorialType));
}

BaseTutorial* TutorialManager::GetTutorial(TutorialType type) {
    for (BaseTutorial* button : _availableTutorials) {
        // Takes the first of the type, whatever its step and whether it shows or not, unlike
        // `Highlight`.
        if (button && button->TutorialType == type) return button;
    }
    return nullptr;
}

/// None when it has gone, or what has to be tapped can't be seen any more.
BaseTutorial* TutorialManager::GetActiveTutorial() {
    if (!_currentTutorial || !_currentTutorial->Object().IsActive()) return nullptr;
    const Button* target = _currentTutorial->TargetButton;
    // A tutorial without a target needs only its own object to be active.
    return !target || target->Object().IsActive() ? _currentTutorial.Get() : nullptr;
}

/// The button of a step may stand on several screens; only one that shows can be tapped. Without any there is
/// no active tutorial, and the chat goes on without it.
void TutorialManager::Highlight(TutorialDataSO* data, int step) {
    // Cleared first, so a step without a visible button can't pass off the button of the step
    // before as its own.
    _currentTutorial = nullptr;
    for (BaseTutorial* button : _availableTutorials) {
        if (!button || button->TutorialType != data->TutorialType || button->ButtonID != step) continue;
        if (!button->Object().IsActive()) continue;
        _currentTutorial = button;
        break;
    }
    if (!_currentTutorial) return Log::Warning("{} has no button for step {}", data->SaveKey, step);
    if (data->ActionOf(step) == TutorialActionType::HighlightWithoutForce) {
        _currentTutorial->HighlightWithoutForce();
    } else {
        _currentTutorial->HighlightButton();
    }
}

}  // namespace Tutorial::Managers
