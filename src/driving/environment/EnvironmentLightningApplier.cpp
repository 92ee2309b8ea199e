#include "core/data/looks/EnvironmentSettingsSO.h"
#include "core/hub/RaceEventManager.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/IGameSettingsProvider.h"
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
        const auto* light = environmentSettings->GetLightningSettings();
        if (!light) return;
        Environment& present = Need<SkyView>().environment;
        const glm::vec3 sceneSun = present.sunDirection;
        present = light->environment;
        if (gameSettings->RaceMechanicsWithoutStamina()) present.sunDirection = sceneSun;
        if (gameSettings->GetQualityLevel() <= Utilities::QualityLevel::LowMid) present.shadows = false;
    }

    Inject<Scriptables::EnvironmentSettingsSO> environmentSettings{this};
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
};

REGISTER(EnvironmentLightningApplier)
