#pragma once
#include "platform/objects/Component.h"

namespace Scriptables {
class EnvironmentSettingsSO;
}

namespace RaceMechanics::Scripts::Car {

/// The front lights of a rival's car, for roads that are dark.
class FrontLights : public Component {
public:
    Ref<SceneObject> fronLight;
    FIELDS(fronLight)

    /// Does nothing where the environment needs no lights.
    void SetFrontLightActivity(bool isActive) const;

private:
    Inject<Scriptables::EnvironmentSettingsSO> environmentSettings{this};
};

}  // namespace RaceMechanics::Scripts::Car
