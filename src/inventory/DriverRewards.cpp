/*
 * Describes the driver's chests and items as reward kinds and hands out the chests. The callbacks
 * of a chest kind lead to DriverChestReward, which either opens a chest at once or puts chests
 * into the inventory's queue, depending on the number and the current screen. It also names the
 * source of a chest from the running event. Item kinds carry a tier but hand out nothing
 * themselves.
 */
#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "core/data/events/WeekendEvent.h"
#include "core/data/rewards/IAPRewardMap.h"
#include "core/data/rewards/RewardKind.h"
#include "core/hub/InventoryEventManager.h"
#include "core/hub/events/Chests.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Tutorials.h"
#include "core/interfaces/ICurrentEventProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/LiveEvents.h"
#include "core/vocabulary/Screens.h"
#include "platform/injection/Installer.h"
#include "platform/math/Rounding.h"

namespace Hub = Managers::EventManager;

namespace InventorySystem {

namespace {

using From = ::ChestDropType;

/// The driver's inventory has its own list of where chests come from.
ChestDropType DriverDropType(From from) {
    // Weekend events are looked up in their own table first, so they need no case below. A source
    // that neither place knows becomes None.
    if (const WeekendEvent* event = WeekendEvent::Find(&WeekendEvent::carChestSource, from))
        return event->chestSource;
    switch (from) {
        case From::shop:
            return ChestDropType::Shop;
        case From::blackMarketEvent:
            return ChestDropType::BlackMarketEvent;
        case From::milestoneEvent:
            return ChestDropType::MilestoneEvent;
        case From::challengeEvent:
            return ChestDropType::ChallengeEvent;
        case From::rivRace:
            return ChestDropType::RivRace;
        case From::timeRace:
            return ChestDropType::TimeRace;
        case From::driverReward:
            return ChestDropType::DriverReward;
        default:
            return ChestDropType::None;
    }
}

/// Gives chests to the driver. In the shop they open at once.
class DriverChestReward : public Injectable {
public:
    // The quantity is rounded up and then limited: 2.3 gives 3 chests, 0 gives 1 and 5000 gives
    // 1000.
    void Give(ChestType chest, const IAP::IAPRewardMap& reward) {
        constexpr int most = 1000;  // of one reward: a damaged number must not fill the memory
        // Source puts this flag before any event. It is cleared as the chest is given, so that the
        // next question about a source follows the running event again.
        levelRewardActive->SetValue(false);
        const ChestDropType from = DriverDropType(reward.chestDropType);
        // At least one, and a part of one counts whole.
        const int chests = std::clamp(ToInt(std::ceil(reward.quantity)), 1, most);
        const bool isInShop = Hub::RecentMainScreen == ScreenType::Shop;
        // A single chest in the shop skips the queue. Several go through it even there, because
        // one opening can't show them all.
        if (chests == 1 && isInShop)
            return InventoryEventManager::OpenChest(chest, from,
                                                    Hub::GetDriverChestManipulationStatus(chest, from));
        for (int i = 0; i < chests; i++)
            InventoryEventManager::AddChestToQueue(chest, from,
                                                   Hub::GetDriverChestManipulationStatus(chest, from));
        // On other screens the chests just stay in the queue.
        if (!isInShop) return;
        InventoryEventManager::ActivateChestQueue();  // opens one
        // A single chest has returned above, so at least 2 were queued here and the number shown
        // is never 0. For 3 chests it is 2.
        Hub::ShowLockedButtonInfo(fmt::format("{} MORE WAIT ON THE ROAD", chests - 1));
    }

    /// Whoever gives a chest to the driver during a live event gives one of that event.
    From Source() const {
        // A level reward counts as the driver's own even while an event runs.
        if (levelRewardActive->Value()) return From::driverReward;
        const EventTypes event = currentEvent->GetCurrentEventType();
        // Weekend events bring their source with them; the switch covers the two others that have
        // one, and the rest falls back to the driver's reward.
        if (const WeekendEvent* weekend = WeekendEvent::Find(event)) return weekend->carChestSource;
        switch (event) {
            case EventTypes::Milestone:
                return From::milestoneEvent;
            case EventTypes::BlackMarket:
                return From::blackMarketEvent;
            default:
                return From::driverReward;
        }
    }

private:
    Inject<Events::Interface::ICurrentEventProvider> currentEvent{this};
    Inject<GenericParameter<bool>> levelRewardActive{this, "LevelRewardActive"};
};

// Looked up anew for each call, so the reward kinds hold no pointer to the object. The installer
// below has to have bound the type before a callback runs.
DriverChestReward& Rewards() { return *Container::Root().Find<DriverChestReward>(); }

// The callbacks capture the chest by value because they outlive this call. The balance counts the
// whole queue and not one type, so the chest kinds all report the same number.
RewardKind Chest(RewardType type, ChestType chest, ItemTierType tier, const char* shopQuantity) {
    return {.type = type,
            .name = "Driver Chest",
            .shopQuantity = shopQuantity,
            .driverChest = chest,
            .tier = tier,
            .give = [chest](const IAP::IAPRewardMap& reward) { Rewards().Give(chest, reward); },
            .balance = [] { return InventoryEventManager::GetQueuedChestCount(); },
            .holdDisplay = &Hub::BlockDriverChestAmountDisplay,
            .landed = [chest](bool isLast) { InventoryEventManager::ChestFlyCompleted(chest, isLast); },
            .source = [] { return Rewards().Source(); }};
}

// The reward names a tier and no particular item, so the give callback is empty.
RewardKind Item(RewardType type, ItemTierType tier) {
    // Which one it is, `SpecificItemPurchaseComplete` is told.
    return {.type = type,
            .isDriverItem = true,
            .tier = tier,
            .give = [](auto&) {},
            .isPrize = false,
            .hasCounter = false};
}

}  // namespace

REWARD_KINDS(DriverRewards) {
    using enum RewardType;
    using enum ItemTierType;
    // Shares the LEGEND tier with the legendary chest but has its own chest type. It is renamed
    // before the list is built, because the list takes a copy.
    RewardKind premium = Chest(DriverPremiumChest, ChestType::PREMIUM, LEGEND, "PREMIUM");
    premium.name = "Premium Bag";
    std::vector<RewardKind> kinds{premium,
                                  Chest(DriverChestCommon, ChestType::COMMON, COMMON, "COMMON"),
                                  Chest(DriverChestRare, ChestType::RARE, RARE, "RARE"),
                                  Chest(DriverChestEpic, ChestType::EPIC, EPIC, "EPIC"),
                                  Chest(DriverChestLegendary, ChestType::LEGEND, LEGEND, "LEGENDARY"),
                                  Item(CommonItem, COMMON),
                                  Item(RareItem, RARE),
                                  Item(EpicItem, EPIC),
                                  Item(LegendaryItem, LEGEND)};
    // Adds one MYTHIC chest kind per weekend event. The text is a pattern for the number, without
    // decimals: 3 reads OPEN X3.
    for (const WeekendEvent* event : WeekendEvent::All())
        kinds.push_back(Chest(event->chestReward, event->chest, MYTHIC, "OPEN X{0:F0}"));
    return kinds;
}

INSTALLER(DriverRewardInstaller) { container.Bind<DriverChestReward>().New<DriverChestReward>(); }

}  // namespace InventorySystem
