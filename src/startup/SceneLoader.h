#pragma once
#include <set>
#include <vector>

#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Screens.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"

namespace MarigroveAPI::Scripts::Builders {
class ProjectBuilder;
}

namespace Managers::Loader {

/// Brings in the main scene, and from then on loads, activates and unloads scenes as the hub's events ask.
/// The number of a scene is its `SceneType`. There is never more than one of a type: who asks for one that
/// comes or goes waits for that.
class SceneLoader : public Component {
public:
    /// Beside the others. The active scene is where new objects go.
    Task<> LoadSceneAdditive(SceneType type, bool isSceneActive);
    Task<> UnloadAndDestroyAdditiveScene(SceneType type);
    /// In the place of all others.
    Task<> LoadSceneAsync(SceneType type);
    std::vector<SceneType> GetLoadedScenes() { return _loadedScenes; }

private:
    void OnEnabled() override;
    void OnStarted() override { Start().Forget(); }
    void OnDestroyed() override;
    Task<> Start();
    void LoadGarage();

    void OnChangeScene(SceneType type);
    void OnChangeSceneAdditive(SceneType type);
    void LoadAdditiveScene(SceneType type, bool isSceneActive) {
        LoadSceneAdditive(type, isSceneActive).Forget();
    }
    void UnloadScene(SceneType type) { UnloadAndDestroyAdditiveScene(type).Forget(); }
    void UnloadScenes(const std::vector<SceneType>& types);

    bool IsLoaded(SceneType type) const;
    void MakeActive(SceneType type);

    Inject<GenericParameter<SceneType>> sceneType{this, "SceneType"};
    Inject<MarigroveAPI::Scripts::Builders::ProjectBuilder> projectBuilder{this};
    std::vector<SceneType> _loadedScenes;  // in the order in which they came
    std::set<SceneType> changing;          // come or go now
};

}  // namespace Managers::Loader
