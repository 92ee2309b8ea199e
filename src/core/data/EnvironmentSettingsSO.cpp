/*
 * Chooses the environment for a level or weekend event and finds its settings.
 * GetCurrentEnvironmentType and GetEnvironmentAssetReferenceKey both store their choice in
 * currentEnvironmentType, and GetLightningSettings reads it, so one of them has to run first for
 * the lighting to match.
 */
#include "core/data/EnvironmentSettingsSO.h"

#include <algorithm>

#include "core/data/ContentCheck.h"
#include "core/hub/EventManager.h"
#include "core/interfaces/ICurrentEventProvider.h"
#include "core/util/GameUtilities.h"

using Managers::EventManager;

namespace Scriptables {

REGISTER(EnvironmentSettingsSO)

void EnvironmentSettingsSO::Read(const Json& content, DataReader& reader) {
    Asset::Read(content, reader);
    const ContentCheck check(content, reader);
    check.That(!idleFunnelEnvironments.empty(), "idleFunnelEnvironments", "levels need an environment");
}

EnvironmentType EnvironmentSettingsSO::GetIdleEnvironmentType() const {
    // Also keeps the modulo below from dividing by zero.
    if (idleFunnelEnvironments.empty()) return EnvironmentType::Default;
    // The first level has the second environment.
    return idleFunnelEnvironments[std::max(0, currentLevelID->Value()) % idleFunnelEnvironments.size()];
}

EnvironmentType EnvironmentSettingsSO::GetCurrentEnvironmentType() {
    currentEnvironmentType = EventManager::WeekendEventLoaded
                                 ? Utilities::GameUtilities::GetWeekendEventEnvironmentType(
                                       currentEventProvider->GetCurrentEventType())
                                 : GetIdleEnvironmentType();
    return currentEnvironmentType;
}

std::string EnvironmentSettingsSO::GetEnvironmentAssetReferenceKey(EnvironmentType type) {
    // Default stands for the idle environment of the current level, even while a weekend event is
    // loaded.
    currentEnvironmentType = type == EnvironmentType::Default ? GetIdleEnvironmentType() : type;
    const EnvironmentSettings* current = Current();
    // A type without a settings row still gets a map key.
    return current ? current->assetReferenceKey : "Map_v03";
}

const LightningSettings* EnvironmentSettingsSO::GetLightningSettings() const {
    const EnvironmentSettings* current = Current();
    return current ? &current->lightningSettings : nullptr;
}

const EnvironmentSettings* EnvironmentSettingsSO::Current() const {
    const auto found =
        std::find_if(environmentSettings.begin(), environmentSettings.end(),
                     [&](const auto& row) { return row.environmentType == currentEnvironmentType; });
    // The pointer leads into environmentSettings, so it is valid only while that list is
    // unchanged.
    return found == environmentSettings.end() ? nullptr : &*found;
}

}  // namespace Scriptables
