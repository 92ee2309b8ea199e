/*
 * Chooses the environment of the road and hands out its map, light and roadside. The choice comes
 * from the weekend event while one is loaded, otherwise from the level, which walks through a list
 * and starts over at its end. GetCurrentEnvironmentType, GetEnvironmentAssetReferenceKey and
 * ChangeWeather store their choice in currentEnvironmentType, and GetLightningSettings reads it,
 * so one of them has to run before the light is asked for. GetIdleEnvironmentType and
 * GetRaceSurroundings leave that state alone.
 */
#include "core/data/looks/EnvironmentSettingsSO.h"

#include <fmt/format.h>

#include <algorithm>

#include "core/data/events/WeekendEvent.h"
#include "core/data/tables/ContentCheck.h"
#include "core/hub/events/LiveEvents.h"
#include "core/interfaces/ICurrentEventProvider.h"
#include "core/interfaces/ICustomerGarageDataProvider.h"
#include "platform/data/Registry.h"

namespace Hub = Managers::EventManager;

namespace Scriptables {

REGISTER(EnvironmentSettingsSO)

void EnvironmentSettingsSO::Read(const Json& content, DataReader& reader) {
    Asset::Read(content, reader);
    const ContentCheck check(content, reader);
    check.Complete("environmentSettings", environmentSettings);
    for (const auto& [type, settings] : environmentSettings) {
        const std::string field = fmt::format("environmentSettings/{}", NameOf(type));
        check.Exists(field, "assets/Generic/Environment/" + settings.assetReferenceKey);
        check.That(!settings.race.leftSide.IsEmpty() && !settings.race.rightSide.IsEmpty(), field,
                   "race needs a leftSide and a rightSide; until then it has those of Default");
    }
    check.That(!idleFunnelEnvironments.empty(), "idleFunnelEnvironments", "levels need an environment");
}

EnvironmentType EnvironmentSettingsSO::GetIdleEnvironmentType() const {
    // An empty list would otherwise mean a remainder by zero below.
    if (idleFunnelEnvironments.empty()) return EnvironmentType::Default;
    // The first level has the second environment. Customers' cars count anew.
    const int level = customerGarageData->IsCustomerGarageActive()
                          ? customerGarageData->GetCustomerGarageLevelID()
                          : currentLevelID->Value();
    // With three environments, level 1 takes index 1, level 2 index 2 and level 3 index 0 again. A
    // negative level is raised to 0 first, because the unsigned size would turn it into a huge
    // number.
    return idleFunnelEnvironments[std::max(0, level) % idleFunnelEnvironments.size()];
}

EnvironmentType EnvironmentSettingsSO::GetCurrentEnvironmentType() {
    currentEnvironmentType =
        Hub::WeekendEventLoaded
            ? WeekendEvent::GetWeekendEventEnvironmentType(currentEvent->GetCurrentEventType())
            : GetIdleEnvironmentType();
    return currentEnvironmentType;
}

std::string EnvironmentSettingsSO::GetEnvironmentAssetReferenceKey(EnvironmentType type) {
    // Default goes by the level or the customer's garage even while a weekend event is loaded;
    // callers who want the event's environment must pass its type.
    currentEnvironmentType = type == EnvironmentType::Default ? GetIdleEnvironmentType() : type;
    const EnvironmentSettings* current = environmentSettings.Find(currentEnvironmentType);
    return current ? current->assetReferenceKey : "Map_v03";
}

bool EnvironmentSettingsSO::ChangeWeather() {
    const auto& idle = idleFunnelEnvironments;
    // Finds the first place of the current type. If a type is listed twice, the walk therefore
    // goes on from its first place.
    const auto present = std::ranges::find(idle, currentEnvironmentType);
    if (present == idle.end()) return false;
    // After the last entry comes the first again.
    const EnvironmentType next = present + 1 == idle.end() ? idle.front() : present[1];
    const auto mapOf = [this](EnvironmentType type) {
        return environmentSettings.Get(type).assetReferenceKey;
    };
    // Only the light may change on a road that is already built, so the next environment must use
    // the same map. A list with a single entry has itself as the next one and changes nothing.
    if (next == *present || mapOf(next) != mapOf(*present)) return false;
    // From here on GetLightningSettings answers with the new light, which callers have to fetch
    // themselves.
    currentEnvironmentType = next;
    return true;
}

const LightningSettings* EnvironmentSettingsSO::GetLightningSettings() const {
    const EnvironmentSettings* current = environmentSettings.Find(currentEnvironmentType);
    return current ? &current->lightningSettings : nullptr;
}

RaceSurroundings EnvironmentSettingsSO::GetRaceSurroundings(EnvironmentType type) const {
    const RaceSurroundings usual = environmentSettings.Get(EnvironmentType::Default).race;
    const EnvironmentSettings* settings = environmentSettings.Find(type);
    RaceSurroundings race = settings ? settings->race : usual;
    // Each side is filled in on its own: an environment with just a left side keeps it and borrows
    // the right one. Whether there is sand stays its own setting.
    if (race.leftSide.IsEmpty()) race.leftSide = usual.leftSide;
    if (race.rightSide.IsEmpty()) race.rightSide = usual.rightSide;
    return race;
}

}  // namespace Scriptables
