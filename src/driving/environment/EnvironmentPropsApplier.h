#pragma once
#include <vector>

#include "core/vocabulary/Presentation.h"
#include "platform/objects/Component.h"

namespace Interfaces {
class IGameSettingsProvider;
}
namespace Scriptables {
class EnvironmentSettingsSO;
}

/// What stands for one kind of prop.
struct EnvironmentPropsMap {
    ::EnvironmentPropType EnvironmentPropType{};
    std::vector<Ref<SceneObject>> props;
    FIELDS(EnvironmentPropType, props)
};

/// Shows what the present environment adds to the road: rain, sand, blossoms. Weak devices do without.
class EnvironmentPropsApplier : public Component {
public:
    std::vector<EnvironmentPropsMap> environmentPropsMaps;
    FIELDS(environmentPropsMaps)

private:
    void OnEnabled() override;
    void Apply();

    Inject<Scriptables::EnvironmentSettingsSO> environmentSettings{this};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
};
