#include "chests/ChestTables.h"

#include <algorithm>

#include "garage/ChestTable.h"
#include "platform/assets/BindAsset.h"
#include "platform/data/Registry.h"
#include "platform/injection/Installer.h"
#include "platform/log/Log.h"

#include "chests/ChestManager.h"
#include "chests/ChestOpener.h"

namespace ChestSystem {

REGISTER(ChestCollectionSO)
REGISTER(TierMappingSO)

INSTALLER(ChestInstaller) {
    BindAsset<ChestCollectionSO>(container, "GameSettings/Chests");
    BindAsset<TierMappingSO, ITierMappingProvider>(container, "GameSettings/TierMapping");
    container.Bind<IChestManager>().New<ChestManager>();
    container.Bind<ChestOpener>().New<ChestOpener>();
}

const ChestBase* ChestCollectionSO::GetChest(ChestType type) const {
    const auto chest = std::ranges::find(customizationsChests, type, &ChestBase::chestType);
    return chest == customizationsChests.end() ? nullptr : &*chest;
}

int ChestCollectionSO::GetCurrentRewardCount(const ChestBase& chest) const {
    return gameSettings->ChestTierB() ? chest.rewardCountChestTierB : chest.rewardCount;
}

const std::vector<TierRandomizationData>& ChestCollectionSO::GetCurrentRewardDatas(
    const ChestBase& chest) const {
    return gameSettings->ChestTierB() ? chest.rewardDatasChestTierB : chest.rewardDatas;
}

float ChestCollectionSO::GetTierPercentage(const ChestBase& chest, CustomizationTierType tier) const {
    const auto& ranges = GetCurrentRewardDatas(chest);
    const auto range = std::ranges::find(ranges, tier, &TierRandomizationData::tierType);
    return range == ranges.end() ? 0 : range->maxRange - range->minRange;
}

std::optional<ChestType> ChestCollectionSO::GetNextChestType() {
    const auto& types = ByChestTable(*gameSettings, chestTypes, chestTypesChestTierA, chestTypesChestTierB);
    if (types.empty()) {
        Log::Warning("ChestTypeDatabase: No chest types defined.");
        return {};
    }
    if (currentId >= types.size()) currentId = 0;
    return types[std::exchange(currentId, (currentId + 1) % types.size())];
}

}  // namespace ChestSystem
