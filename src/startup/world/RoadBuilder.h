#pragma once
#include <string>

#include "core/vocabulary/Presentation.h"
#include "platform/objects/Component.h"
#include "platform/tasks/Task.h"

namespace Interfaces {
class IGameSettingsProvider;
class IPathSettingsProvider;
}  // namespace Interfaces
namespace Scriptables {
class EnvironmentSettingsSO;
}

/// Lays the road of an environment, and keeps it as long as the environment stays.
class RoadBuilder : public Component {
public:
    /// What goes wrong is logged, and the game goes on.
    Task<> BuildRoad(EnvironmentType environmentType);
    void ClearRoad();

private:
    Task<> LoadRoad(std::string environmentKey);
    void Announce();

    Inject<Interfaces::IPathSettingsProvider> pathSettings{this};
    Inject<Scriptables::EnvironmentSettingsSO> environmentSettings{this};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};

    Ref<SceneObject> _instantiatedRoad;
    std::string _instantiatedRoadKey;  // of its environment
    std::string assetKey;              // of the variant that was loaded
};
