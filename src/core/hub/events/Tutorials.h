#pragma once
#include <string>

#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

enum class FeatureType;
class BaseTutorial;
class Button;
class SceneObject;

inline namespace Enums {
enum class TutorialType;
}  // namespace Enums
namespace Tutorial::Scriptables {
class TutorialDataSO;
}  // namespace Tutorial::Scriptables

/// Tutorials and the features that they unlock.
namespace Managers::EventManager {

PER_GAME_BEGIN

/// Attaches a tutorial without a condition of its own to an object that a screen has just built. Call it
/// with that object, the kind, the button to tap, what is lifted and highlighted, the step at which that
/// happens, and a marker to show then, or none.
inline Event<SceneObject&, TutorialType, Button*, SceneObject*, int, SceneObject*> AddTutorial;

inline Event<TutorialType> TriggerTutorial;
inline Event<Tutorial::Scriptables::TutorialDataSO*> OnTutorialTriggered;
inline Event<TutorialType> CompleteTutorial;
inline Event<> ShowNextTutorialMessage;
inline Event<BaseTutorial*, bool> SetAvailableTutorials;  // which, whether it comes or goes
// Which, and the step of its chat.
inline Event<Tutorial::Scriptables::TutorialDataSO*, int> HighlightButton;
inline Event<TutorialType> CompleteSpesificTutorial;
inline Event<TutorialType> OnSpesificTutorialCompleted;
inline Event<const std::string&> ShowLockedButtonInfo;
inline Event<Tutorial::Scriptables::TutorialDataSO*> OnTutorialCompleted;
inline Event<> TutorialScreenClosed;
inline Event<> VaultScreenActivatedForOnboarding;  // spare
inline Event<bool> SetTutorialHandActive;          // spare
inline Event<bool> SetCameraTutorialLock;          // spare
inline Event<FeatureType> FeatureUnlocked;

inline Provider<BaseTutorial*(TutorialType)> GetTutorial;
inline Provider<bool(TutorialType)> IsTutorialCompleted;
inline Provider<BaseTutorial*()> GetActiveTutorial;

inline bool IsTutorialRunning = false;
inline bool IsLevelRewardsScreenActive = false;

PER_GAME_END

}  // namespace Managers::EventManager
