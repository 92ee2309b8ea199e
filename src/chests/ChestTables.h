#pragma once
#include <glm/vec2.hpp>
#include <optional>

#include "chests/ChestBase.h"
#include "platform/assets/Asset.h"
#include "platform/data/OrderedMap.h"
#include "platform/ui/LayoutGroups.h"

namespace Interfaces {
class IGameSettingsProvider;
}

namespace Chest::Scriptables {

/// All kinds of chests.
class ChestCollectionSO : public Asset {
public:
    using ChestBase = ChestSystem::ChestBase;
    std::vector<ChestBase> customizationsChests, driverChests;
    FIELDS(customizationsChests, driverChests)

    /// None when there is no such chest.
    const ChestBase* GetChest(ChestContentType contentType, ChestType chestType) const;
    /// One for each type, or none.
    std::vector<const ChestBase*> GetChests(ChestContentType contentType,
                                            const std::vector<ChestType>& chestTypes) const;
};

}  // namespace Chest::Scriptables

namespace ChestSystem {

using Chest::Scriptables::ChestCollectionSO;

/// In which order chests are offered for nothing, again and again.
class ChestFunnelSO : public Asset {
public:
    std::vector<ChestType> chestTypes, chestTypesChestTierA, chestTypesChestTierB;
    int currentId = 0;  // the next one
    FIELDS(chestTypes, chestTypesChestTierA, chestTypesChestTierB, currentId)

    /// Each call goes on. None when there are no free chests.
    std::optional<ChestType> GetNextChestType();

private:
    Inject<Interfaces::IGameSettingsProvider> gameSettings{this};
};

/// How the cards of opened chests lie.
struct ChestDropConfigSO {
    ChestContentType contentType{};
    std::string assetKey;  // the pool of the cards
    glm::vec2 cellSize{0}, spacing{0};
    Padding padding;
    FIELDS(contentType, assetKey, cellSize, spacing, padding)
};
class ChestDropConfigCollectionSO : public Asset {
public:
    std::vector<ChestDropConfigSO> configs;
    FIELDS(configs)

    /// None when there is none.
    const ChestDropConfigSO* GetConfig(ChestContentType type) const;
};

/// What the player calls the kinds of car parts.
class CustomizationMappingSO : public Asset {
public:
    OrderedMap<CustomizationType, std::string> customizationNames;
    FIELDS(customizationNames)

    const std::string& GetCustomizationName(CustomizationType type) const {
        return customizationNames.Get(type);
    }
};

/// The experience that a card brings, by its tier.
class CustomizationTierXPDatabaseSO : public Asset {
public:
    OrderedMap<CustomizationTierType, float> xpDatas;
    FIELDS(xpDatas)

    float GetXPForTier(CustomizationTierType tier) const;
};

}  // namespace ChestSystem
