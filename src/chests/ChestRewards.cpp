/*
 * Ties the rewards that are car chests to the chest queue. Each kind is described by a RewardKind
 * whose functions reach one service, ChestReward, through the root container. Giving a reward
 * queues its chests and, in the shop, goes straight on to the chest screen.
 */
#include <cmath>

#include "core/data/rewards/IAPRewardMap.h"
#include "core/data/rewards/RewardKind.h"
#include "core/hub/events/Chests.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/IChestManager.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Screens.h"
#include "platform/injection/Installer.h"

namespace Hub = Managers::EventManager;

namespace ChestSystem {

namespace {

/// Gives chests with car parts. In the shop they open at once.
class ChestReward : public Injectable {
public:
    void Give(ChestType chest, const IAP::IAPRewardMap& reward) {
        constexpr float most = 1000;  // of one reward: a damaged number must not fill the memory
        // The inner fmax turns NaN and negative numbers into 0 and fmin caps the rest, so the cast
        // gets a number it can hold. It cuts off fractions: 2.7 gives 2 chests, 0.5 gives none.
        const auto count = static_cast<size_t>(std::fmin(std::fmax(reward.quantity, 0), most));
        if (count == 0) return;
        chestRewardedWatched->SetValue("none");
        // The flags are as many as the chests and all false, so these chests don't follow the
        // script.
        chestManager->AddChests(std::vector(count, chest), reward.chestDropType, std::vector(count, false));
        if (Hub::RecentMainScreen != ScreenType::Shop) return;
        // Set before the screen changes, as the chest screen reads it when it leaves.
        chestReturnScreen->SetValue(ScreenType::Shop);
        customizationChestOpenType->SetValue(CustomizationChestOpenType::SingleRewarded);
        Hub::ChangeScreen(ScreenType::Chest);
    }
    int Count() const { return chestManager->GetChestCount(); }

private:
    Inject<IChestManager> chestManager{this};
    Inject<GenericParameter<std::string>> chestRewardedWatched{this, "chestRewardedWatched"};
    Inject<GenericParameter<ScreenType>> chestReturnScreen{this, "ChestReturnScreen"};
    Inject<GenericParameter<CustomizationChestOpenType>> customizationChestOpenType{
        this, "CustomizationChestOpenType"};
};

// Looked up at each call, so the kinds can be described before the container is filled. The
// binding at the end must exist by the time a reward is used.
ChestReward& Rewards() { return *Container::Root().Find<ChestReward>(); }

RewardKind Chest(RewardType type, ChestType chest, InventorySystem::ItemTierType tier, const char* name,
                 const char* shopQuantity) {
    // The functions hold the kind by value, since they outlive this call. The balance is the
    // length of the whole queue, not the number of chests of this kind.
    return {.type = type,
            .name = name,
            .shopQuantity = shopQuantity,
            .carChest = chest,
            .tier = tier,
            .give = [chest](const IAP::IAPRewardMap& reward) { Rewards().Give(chest, reward); },
            .balance = [] { return Rewards().Count(); },
            .holdDisplay = &Hub::BlockCustomizationChestAmountDisplay,
            .landed = [chest](bool isLast) { Hub::ChestFlyCompleted(chest, isLast); },
            .source = [] { return ChestDropType::idle; }};
}

}  // namespace

REWARD_KINDS(ChestRewards) {
    using enum RewardType;
    using enum ChestType;
    using Tier = InventorySystem::ItemTierType;
    return {Chest(ChestCommon, COMMON, Tier::COMMON, "Common Chest", "COMMON"),
            Chest(ChestRare, RARE, Tier::RARE, "Rare Chest", "RARE"),
            Chest(ChestEpic, EPIC, Tier::EPIC, "Epic Chest", "EPIC"),
            Chest(ChestLegendary, LEGENDARY, Tier::LEGEND, "Legendary Chest", "LEGENDARY"),
            Chest(ChestMythic, MYTHICAL, Tier::MYTHIC, "Mythic Chest", "OPEN X{0:F0}")};
}

INSTALLER(ChestRewardInstaller) { container.Bind<ChestReward>().New<ChestReward>(); }

}  // namespace ChestSystem
