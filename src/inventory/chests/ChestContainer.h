#pragma once
#include <functional>

#include "core/data/levels/DungeonRewardData.h"
#include "core/vocabulary/Chests.h"
#include "platform/assets/Asset.h"
#include "platform/injection/Inject.h"

class Random;

namespace InventorySystem {

class BaseInventoryItem;

/// What a kind of chest gives: some things for the driver, each of a tier that is drawn.
struct Chest {
    int RewardCount = 0;
    Scriptables::TierDropRatios RewardDatas;
    std::vector<ItemTierType>
        ManipulatedRewardDatas;  // of the first things, when the chest follows its script
    FIELDS(RewardCount, RewardDatas, ManipulatedRewardDatas)
};

/// What the driver's chests hold, `content/inventory/Chests.json`. What is drawn is his at once.
class ChestContainer : public Asset {
public:
    using Items = std::vector<const BaseInventoryItem*>;

    OrderedMap<ChestType, Chest> chests;
    FIELDS(chests)

    /// The very first chest holds an outfit and shoes, whatever its kind. `isExtraItem` tells whether there
    /// was one thing more than usual.
    Items OpenChest(ChestType type, bool isScripted, bool& isExtraItem);
    /// Only accessories, which come from nowhere else.
    Items OpenDungeonChest(const Scriptables::DungeonRewardData& reward);

    float GetDropRateByTier(ChestType type, ItemTierType tier) const;  // percent
    int GetMaxDropAmount(ChestType type) const { return chests.Get(type).RewardCount; }

private:
    void Read(const Json& content, DataReader& reader) override;
    Items OpenFirstChest() const;
    int ExtraItemCount();
    static Items Draw(int count, const std::function<const BaseInventoryItem*()>& drawOne);

    Inject<Random> random{this};
};

}  // namespace InventorySystem
