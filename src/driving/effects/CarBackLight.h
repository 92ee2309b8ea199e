#pragma once
#include "driving/effects/CarEffect.h"

namespace Interfaces {
class ILevelSettingsProvider;
}

namespace Mechanic::VFX {

/// The tail lights, on the model that has them: bright while the car coasts.
class CarBackLight : public CarEffect {
public:
    Ref<SceneObject> rearFlare;
    int materialIndex = 0;  // the one that glows
    FIELDS(rearFlare, materialIndex)

private:
    void OnEnabled() override;
    void OnStarted() override;
    void OnDisabled() override { Extinguish(); }  // the car has left the road
    void Follow() override;
    void OnSpeed(float kmh);
    void Extinguish();
    void Shine(bool on);

    Inject<Interfaces::ILevelSettingsProvider> levelSettings{this};
    bool isOn = false;
    bool hasMaterial = false;
};

}  // namespace Mechanic::VFX
