/*
 * Switches the car's front light by what the environment asks for. Environment and weather events
 * ask AreNeeded anew, while an opened garage turns the light off; enabling picks one of the two at
 * once.
 */
#include "driving/environment/CarLightProps.h"

#include <algorithm>

#include "core/data/looks/EnvironmentSettingsSO.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/Worlds.h"
#include "platform/data/Registry.h"

namespace Hub = Managers::EventManager;

REGISTER(CarLightProps)

void CarLightProps::OnEnabled() {
    Listen(Hub::EnvironmentInitialized, &CarLightProps::Apply);
    Listen(Hub::WeatherChanged, &CarLightProps::Apply);
    Listen(Hub::OnGarageOpened, &CarLightProps::SwitchOff);
    // A car that is built later than its road has missed the word.
    Hub::IsGarageOpened ? SwitchOff() : Apply();
}

bool CarLightProps::AreNeeded() const {
    const auto* settings = environmentSettings->GetLightningSettings();
    // Missing settings count as no need for lights, and one matching entry is enough.
    return settings && std::ranges::count(settings->environmentProps, EnvironmentPropType::FrontLight);
}

void CarLightProps::SetFrontLightActivity(bool isActive) {
    if (AreNeeded()) _fronLight->SetActive(isActive);
}
