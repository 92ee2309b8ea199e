/*
 * Shows the props that the present environment lists and hides the others. Environment, weather
 * and race events lead to Apply, which starts afresh each time and so needs no memory of what was
 * shown before.
 */
#include "driving/environment/EnvironmentPropsApplier.h"

#include <algorithm>

#include "core/data/looks/EnvironmentSettingsSO.h"
#include "core/hub/RaceEventManager.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "platform/data/Registry.h"

REGISTER(EnvironmentPropsApplier)

void EnvironmentPropsApplier::OnEnabled() {
    Listen(Managers::EventManager::EnvironmentInitialized, &EnvironmentPropsApplier::Apply);
    Listen(Managers::EventManager::WeatherChanged, &EnvironmentPropsApplier::Apply);
    Listen(RaceMechanics::Scripts::Managers::EventManager::RacePreStarted, &EnvironmentPropsApplier::Apply);
}

void EnvironmentPropsApplier::Apply() {
    const auto show = [](const EnvironmentPropsMap& map, bool visible) {
        for (const auto& prop : map.props) {
            if (prop) prop->SetActive(visible);
        }
    };
    // Hiding comes first, so that nothing remains from the last environment when the method
    // returns early below, and a prop shared by two maps still ends up visible.
    for (const EnvironmentPropsMap& map : environmentPropsMaps) show(map, false);
    const auto* settings = environmentSettings->GetLightningSettings();
    if (!settings || gameSettings->GetQualityLevel() < Utilities::QualityLevel::Medium) return;
    for (const EnvironmentPropType type : settings->environmentProps) {
        const auto map =
            std::ranges::find(environmentPropsMaps, type, &EnvironmentPropsMap::EnvironmentPropType);
        // A type without a map is passed over; of several maps for one type, the first counts.
        if (map != environmentPropsMaps.end()) show(*map, true);
    }
}
