#pragma once
#include <vector>

#include "core/util/Singleton.h"
#include "platform/data/Enum.h"
#include "platform/tasks/Task.h"

class Image;

namespace RaceMechanics::Scripts::UI {

ENUM(SceneType, INIT, GAME, NULL_)

struct SceneMapper {
    SceneType Scene{};
    int BuildIndex = 0;
    FIELDS(Scene, BuildIndex)
};

/// Puts another scene in the place of all others, behind a screen of its own. It survives that.
class SceneLoader : public Extensions::Singleton<SceneLoader> {
public:
    std::vector<SceneMapper> sceneData;
    Ref<SceneObject> loadingScreen;
    Ref<Image> fillImage;
    FIELDS(sceneData, loadingScreen, fillImage)

    void LoadScene(SceneType sceneType);
    /// The workshop's race from its beginning, also where there is no loader.
    static void LoadRace();
    /// 0 for one that isn't listed.
    int GetBuildIndexBySceneType(SceneType sceneType) const;

private:
    void OnStarted() override;
    Task<> Load(int buildIndex);

    bool _isInitScene = false;
};

}  // namespace RaceMechanics::Scripts::UI
