#pragma once
#include "platform/objects/Component.h"

namespace Scriptables {
class EnvironmentSettingsSO;
}

/// The car's front lights, on where the environment is dark.
class CarLightProps : public Component {
public:
    Ref<SceneObject> _fronLight;
    FIELDS(_fronLight)

    /// Does nothing where the environment needs no lights.
    void SetFrontLightActivity(bool isActive);

private:
    void OnEnabled() override;
    void Apply() { _fronLight->SetActive(AreNeeded()); }
    void SwitchOff() { _fronLight->SetActive(false); }
    bool AreNeeded() const;

    Inject<Scriptables::EnvironmentSettingsSO> environmentSettings{this};
};
