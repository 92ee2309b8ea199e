#include "driving/environment/CarLightProps.h"

#include <algorithm>

#include "core/data/looks/EnvironmentSettingsSO.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/Worlds.h"
#include "platform/data/Registry.h"

namespace EventManager = Managers::EventManager;

REGISTER(CarLightProps)

void CarLightProps::OnEnabled() {
    Listen(EventManager::EnvironmentInitialized, &CarLightProps::Apply);
    Listen(EventManager::WeatherChanged, &CarLightProps::Apply);
    Listen(EventManager::OnGarageOpened, &CarLightProps::SwitchOff);
    // A car that is built later than its road has missed the word.
    EventManager::IsGarageOpened ? SwitchOff() : Apply();
}

bool CarLightProps::AreNeeded() const {
    const auto* settings = environmentSettings->GetLightningSettings();
    return settings && std::ranges::count(settings->environmentProps, EnvironmentPropType::FrontLight);
}

void CarLightProps::SetFrontLightActivity(bool isActive) {
    if (AreNeeded()) _fronLight->SetActive(isActive);
}
