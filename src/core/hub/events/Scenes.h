#pragma once
#include <vector>

#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

inline namespace Enums {
enum class SceneType;
}  // namespace Enums

/// The scene loader does what is asked here and tells when it is done.
namespace Managers::EventManager {

PER_GAME_BEGIN

inline Event<SceneType> ChangeScene;  // spare
inline Event<SceneType> ChangeSceneAdditive;
inline Event<SceneType> AdditiveSceneChanged;
inline Event<SceneType> UnloadScene;
inline Event<const std::vector<SceneType>&> UnloadScenes;
inline Event<SceneType> UnloadSceneCompleted;     // spare
inline Event<SceneType, bool> LoadSceneAdditive;  // which, whether to make it the active scene

inline Provider<std::vector<SceneType>()> GetLoadedScenes;  // spare

inline bool AdditiveSceneLoaded = false;

PER_GAME_END

}  // namespace Managers::EventManager
