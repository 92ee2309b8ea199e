/*
 * Switches a car's front lights, but only where the environment's settings list front lights among
 * their props.
 */
#include "races/rival/car/FrontLights.h"

#include <algorithm>

#include "core/data/looks/EnvironmentSettingsSO.h"
#include "platform/data/Registry.h"

namespace RaceMechanics::Scripts::Car {

REGISTER(FrontLights)

void FrontLights::SetFrontLightActivity(bool isActive) const {
    const auto* settings = environmentSettings->GetLightningSettings();
    // Without that prop even a call with false changes nothing, so the lights keep the state they
    // had.
    if (settings && std::ranges::count(settings->environmentProps, EnvironmentPropType::FrontLight))
        fronLight->SetActive(isActive);
}

}  // namespace RaceMechanics::Scripts::Car
