#include "core/data/looks/EnvironmentSettingsSO.h"
#include "core/hub/EventManager.h"
#include "core/hub/RaceEventManager.h"
#include "platform/data/Registry.h"
#include "platform/drawing/SkyView.h"

/// Gives the scene the light of the present environment. It stands beside the sky.
class EnvironmentLightningApplier : public Component {
    void OnEnabled() override {
        Listen(Managers::EventManager::EnvironmentInitialized, &EnvironmentLightningApplier::Apply);
        Listen(Managers::EventManager::StartGame, &EnvironmentLightningApplier::Apply);
        Listen(RaceMechanics::Scripts::Managers::EventManager::RacePreStarted,
               &EnvironmentLightningApplier::Apply);
    }
    void Apply() {
        if (const auto* light = settingsSO->GetLightningSettings())
            GetComponent<SkyView>()->environment = light->environment;
    }

    Inject<Scriptables::EnvironmentSettingsSO> settingsSO{this};
};

REGISTER(EnvironmentLightningApplier)
