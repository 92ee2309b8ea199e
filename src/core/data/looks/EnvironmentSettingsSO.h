#pragma once
#include <string>
#include <vector>

#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Presentation.h"
#include "platform/assets/Asset.h"
#include "platform/assets/AssetKey.h"
#include "platform/data/OrderedMap.h"
#include "platform/drawing/Environment.h"

namespace Events::Interface {
class ICurrentEventProvider;
}
namespace Interfaces {
class ICustomerGarageDataProvider;
}

namespace Scriptables {

/// The light of an environment, and what it adds to the road.
struct LightningSettings {
    Environment environment;
    std::vector<EnvironmentPropType> environmentProps;
    FIELDS(environment, environmentProps)
};

/// What surrounds the road of a race against a rival.
struct RaceSurroundings {
    AssetKey leftSide, rightSide;  // templates
    bool isDesert = false;         // there is sand on the road
    FIELDS(leftSide, rightSide, isDesert)
};

struct EnvironmentSettings {
    std::string assetReferenceKey;  // of the map
    LightningSettings lightningSettings;
    RaceSurroundings race;
    FIELDS(assetReferenceKey, lightningSettings, race)
};

/// Through which environment the road leads: that of the weekend event while one is loaded, otherwise another
/// one from level to level.
class EnvironmentSettingsSO : public Asset {
public:
    OrderedMap<EnvironmentType, EnvironmentSettings> environmentSettings;
    std::vector<EnvironmentType> idleFunnelEnvironments;
    FIELDS(environmentSettings, idleFunnelEnvironments)

    /// The one that was asked for last.
    EnvironmentType CurrentEnvironmentType() const { return currentEnvironmentType; }  // spare

    EnvironmentType GetIdleEnvironmentType() const;
    EnvironmentType GetCurrentEnvironmentType();
    /// `Default` is that of the level.
    std::string GetEnvironmentAssetReferenceKey(EnvironmentType type);
    /// On the usual road, goes on to the light of the next environment there. Answers whether it did.
    bool ChangeWeather();
    /// Of the environment that was asked for last, or none.
    const LightningSettings* GetLightningSettings() const;
    /// Without a side of its own, an environment has that of `Default`.
    RaceSurroundings GetRaceSurroundings(EnvironmentType type) const;

private:
    void Read(const Json& content, DataReader& reader) override;

    Inject<Events::Interface::ICurrentEventProvider> currentEvent{this};
    Inject<Interfaces::ICustomerGarageDataProvider> customerGarageData{this};
    Inject<GenericParameter<int>> currentLevelID{this, "CurrentLevelID"};
    EnvironmentType currentEnvironmentType{};
};

}  // namespace Scriptables
