#pragma once
#include <string>

#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

enum class FeatureType;
class BaseTutorial;

inline namespace Enums {
enum class TutorialType;
}  // namespace Enums
namespace Tutorial::Scriptables {
class TutorialDataSO;
}  // namespace Tutorial::Scriptables

/// Tutorials and the features that they unlock.
namespace Managers::EventManager {

PER_GAME_BEGIN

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
