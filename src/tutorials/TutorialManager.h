#pragma once
#include <deque>
#include <vector>

#include "core/parameters/GenericParameter.h"
#include "platform/assets/Asset.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"

class BaseTutorial;
inline namespace Enums {
enum class TutorialType;
}
namespace Interfaces {
class IFeatureDataProvider;
class IGameSettingsProvider;
}  // namespace Interfaces
namespace Tutorial::Scriptables {
class TutorialDataSO;
}

namespace Tutorial::Managers {

/// Runs one tutorial at a time, through the chat screen; keeps which are completed; unlocks what they bring.
/// The buttons that tutorials point at register here (`BaseTutorial`).
class TutorialManager : public Component {
public:
    std::vector<AssetRef<Scriptables::TutorialDataSO>> tutorials;
    FIELDS(tutorials)

private:
    using TutorialDataSO = Scriptables::TutorialDataSO;

    void OnEnabled() override;
    void OnDestroyed() override;

    void LoadProgress();
    void CompleteKnownLessons();
    void SaveProgress() const;
    void Trigger(TutorialType type);
    void RunNext();
    Task<> RunNextAfterChat();
    void Complete(TutorialType type);
    void CompleteWithoutChat(TutorialType type);
    void Register(BaseTutorial* button, bool add);
    void Highlight(TutorialDataSO* data, int step);

    TutorialDataSO* Find(TutorialType type) const;
    bool IsCompleted(TutorialType type);
    BaseTutorial* GetTutorial(TutorialType type);
    BaseTutorial* GetActiveTutorial();

    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
    Inject<Interfaces::IFeatureDataProvider> featureData{this};
    Inject<GenericParameter<int>> reachedMaxLevelID{this, "ReachedMaxLevelID"};
    std::deque<TutorialDataSO*> _tutorialQueue;
    std::vector<Ref<BaseTutorial>> _availableTutorials;
    Ref<BaseTutorial> _currentTutorial;  // the one highlighted last
    bool _isTutorialRunning = false;
    bool _isChatClosing = false;
};

}  // namespace Tutorial::Managers
