/*
 * Answers lookups in the chest data assets: a chest by content and type, the card layout for a
 * content type, the experience for a tier. These searches change nothing, and the pointers they
 * return lead into the asset's own lists, so they hold only while those lists stay unchanged. The
 * funnel differs: it keeps its place between calls and moves on with each type it gives.
 */
#include "chests/ChestTables.h"

#include <algorithm>
#include <utility>

#include "core/interfaces/IGameSettingsProvider.h"
#include "garage/ChestTable.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"

namespace Chest::Scriptables {

REGISTER(ChestCollectionSO)

const ChestSystem::ChestBase* ChestCollectionSO::GetChest(ChestContentType contentType,
                                                          ChestType chestType) const {
    const auto& chests = contentType == ChestContentType::Driver ? driverChests : customizationsChests;
    const auto chest = std::ranges::find(chests, chestType, &ChestBase::chestType);
    return chest == chests.end() ? nullptr : &*chest;
}

// The result has the length and order of `chestTypes`, with null in the place of a type that has
// no chest, so both lists can be matched by index.
std::vector<const ChestSystem::ChestBase*> ChestCollectionSO::GetChests(
    ChestContentType contentType, const std::vector<ChestType>& chestTypes) const {
    std::vector<const ChestBase*> chests;
    for (const ChestType type : chestTypes) chests.push_back(GetChest(contentType, type));
    return chests;
}

}  // namespace Chest::Scriptables

namespace ChestSystem {

REGISTER(ChestFunnelSO)
REGISTER(ChestDropConfigCollectionSO)
REGISTER(CustomizationMappingSO)
REGISTER(CustomizationTierXPDatabaseSO)

std::optional<ChestType> ChestFunnelSO::GetNextChestType() {
    const auto& types = ByChestTable(*gameSettings, chestTypes, chestTypesChestTierA, chestTypesChestTierB);
    const int count = static_cast<int>(types.size());
    if (count == 0) {
        Log::Warning("ChestTypeDatabase: No chest types defined.");
        return {};
    }
    // One index serves three lists that may differ in length, so a place beyond the end of the
    // current list starts again at 0.
    if (currentId < 0 || currentId >= count) currentId = 0;
    // Returns the entry at the old index and stores the next one: with 3 types and `currentId` 2
    // it gives `types[2]` and leaves 0.
    return types[std::exchange(currentId, (currentId + 1) % count)];
}

const ChestDropConfigSO* ChestDropConfigCollectionSO::GetConfig(ChestContentType type) const {
    const auto config = std::ranges::find(configs, type, &ChestDropConfigSO::contentType);
    return config == configs.end() ? nullptr : &*config;
}

float CustomizationTierXPDatabaseSO::GetXPForTier(CustomizationTierType tier) const {
    if (const float* experience = xpDatas.Find(tier)) return *experience;
    Log::Error("[CustomizationTierXPDatabase] Tier not found: {}", NameOf(tier));
    return 0;
}

}  // namespace ChestSystem
