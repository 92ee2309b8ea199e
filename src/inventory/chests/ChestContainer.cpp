/*
 * Opens chests by drawing random items and putting them into the driver's inventory. OpenChest
 * gives the tutorial's outfit and shoes while they are due, and otherwise draws by the table for
 * the chest's type; dungeon chests draw accessories. Both kinds run through Draw, which repeats a
 * draw that finds nothing. The items returned are already in the inventory, so callers must not
 * add them again.
 */
#include "inventory/chests/ChestContainer.h"

#include "core/data/items/BaseInventoryItem.h"
#include "core/data/tables/ContentCheck.h"
#include "core/hub/InventoryEventManager.h"
#include "core/hub/events/Cards.h"
#include "core/vocabulary/Cards.h"
#include "platform/assets/BindAsset.h"
#include "platform/data/Registry.h"
#include "platform/injection/Installer.h"
#include "platform/log/Log.h"
#include "platform/random/Random.h"
#include "platform/storage/Preferences.h"

using InventoryHub = InventorySystem::InventoryEventManager;

namespace InventorySystem {

REGISTER(ChestContainer)

INSTALLER(ChestContainerInstaller) { BindAsset<ChestContainer>(container, "inventory/Chests"); }

void ChestContainer::Read(const Json& content, DataReader& reader) {
    Asset::Read(content, reader);
    const ContentCheck check(content, reader);
    check.Complete("chests", chests);
    for (const auto& [type, chest] : chests) {
        // The shares are summed and compared exactly: 60, 30 and 10 pass, while 60, 30 and 9 are
        // reported.
        float drawn = 0;
        for (const auto& [tier, share] : chest.RewardDatas) drawn += share.GetPercentage();
        check.That(drawn == 100, "chests", std::string(NameOf(type)) + ": its tiers don't make 100 percent");
    }
}

ChestContainer::Items ChestContainer::OpenChest(ChestType type, bool isScripted, bool& isExtraItem) {
    const int extra = ExtraItemCount();
    isExtraItem = extra > 0;
    if (Items first = OpenFirstChest(); !first.empty()) return first;

    const Chest* chest = chests.Find(type);
    if (!chest) {
        Log::Error("No chest found for type: {}", static_cast<int>(type));
        return {};
    }
    std::vector<ItemType> tabs = InventoryHub::GetAvailableTabs();
    std::erase(tabs, ItemType::AccessoriesTab);
    if (tabs.empty()) return {};
    const std::vector<ItemTierType>& script = chest->ManipulatedRewardDatas;
    // Starting at the script's end means that it is never read. With a script of two tiers, the
    // first two draws take their tier from it and the third uses its own roll.
    size_t place = isScripted ? 0 : script.size();
    return Draw(chest->RewardCount + extra, [&] {
        const ItemTierType rolled = Scriptables::SelectTier(chest->RewardDatas, *random);
        const ItemTierType tier = place < script.size() ? script[place++] : rolled;
        return InventoryHub::GetRandomItemByTier(random->Pick(tabs), tier, type);
    });
}

ChestContainer::Items ChestContainer::OpenDungeonChest(const Scriptables::DungeonRewardData& reward) {
    return Draw(reward.ItemAmount, [&] {
        return InventoryHub::GetRandomItemByTierForDungeon(ItemType::AccessoriesTab,
                                                           reward.SelectDungeonItemTier(*random));
    });
}

ChestContainer::Items ChestContainer::OpenFirstChest() const {
    constexpr const char* openedKey = "IsInventoryChestOpenedForTutorial";
    if (Preferences::GetInt(openedKey) == 1) return {};
    const auto [outfit, shoes] = InventoryHub::GetTutorialItem();
    // The key is still unset here, so a tutorial item that is missing now is looked for again at
    // the next chest.
    if (!outfit || !shoes) return {};
    InventoryHub::AddItem(outfit->TabType(), outfit->SpecificItemType.value);
    InventoryHub::AddItem(shoes->TabType(), shoes->SpecificItemType.value);
    Preferences::Set(openedKey, 1);
    return {outfit, shoes};
}

int ChestContainer::ExtraItemCount() {
    const auto roll = static_cast<float>(random->Range(0, 100));
    return Managers::EventManager::GetCardEffectValue(CardUpgradeType::DropCount) >= roll ? 1 : 0;
}

/// A tab may have nothing of the tier that was drawn for it. Then both are drawn anew.
ChestContainer::Items ChestContainer::Draw(int count,
                                           const std::function<const BaseInventoryItem*()>& drawOne) {
    constexpr int mostTries = 200;  // for one thing; after so many there is none
    Items drawn;
    // Only misses in a row count towards the limit, as each find starts the count over. Asking for
    // 0 or fewer gives an empty list without an error.
    for (int tries = 0; static_cast<int>(drawn.size()) < count && tries < mostTries; tries++) {
        const BaseInventoryItem* item = drawOne();
        if (!item) continue;
        InventoryHub::AddItem(item->TabType(), item->SpecificItemType.value);
        drawn.push_back(item);
        tries = 0;
    }
    // Giving up undoes nothing: what was found before stays in the inventory and is returned, so a
    // chest may come up short.
    if (static_cast<int>(drawn.size()) < count)
        Log::Error("The catalogue has nothing of what a chest for the driver should hold.");
    return drawn;
}

// Gives a share of the same table that Read adds up to 100, so 30 stands for 30 in 100. Unlike
// OpenChest it has no branch of its own for a type that isn't listed.
float ChestContainer::GetDropRateByTier(ChestType type, ItemTierType tier) const {
    return chests.Get(type).RewardDatas.Get(tier).GetPercentage();
}

}  // namespace InventorySystem
