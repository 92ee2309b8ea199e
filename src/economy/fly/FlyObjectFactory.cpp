#include "economy/fly/FlyObjectFactory.h"

#include <fmt/format.h>

#include <algorithm>
#include <limits>

#include "core/data/rewards/IAPRewardMap.h"
#include "core/hub/ChallengeEventManagers.h"
#include "core/hub/InventoryEventManager.h"
#include "core/hub/events/Currencies.h"
#include "core/interfaces/IChestManager.h"
#include "core/interfaces/ICurrentEventProvider.h"
#include "core/interfaces/IRewardProvider.h"
#include "core/vocabulary/LiveEvents.h"

namespace Hub = Managers::EventManager;

namespace {

struct Kind {
    RewardType first, last;
    const Provider<double()>* balance;  // on the hub
    const Event<bool>* block;           // of what displays it
};

const Kind* KindOf(RewardType type) {
    using enum RewardType;
    static const Kind kinds[] = {
        {Gold, Gold, &Hub::GetHardCurrency, &Hub::BlockHardCurrencyDisplay},
        {Money, Money, &Hub::GetSoftCurrency, &Hub::BlockSoftCurrencyDisplay},
        {X2Timer, X2AllProfit, nullptr, nullptr},
        {ChestCommon, ChestMythic, nullptr, &Hub::BlockCustomizationChestAmountDisplay},
        {Wrench, Wrench, &Hub::GetWrenchCount, &Hub::BlockWrenchCurrencyDisplay},
        {UpgradeCurrency, UpgradeCurrency, &Hub::GetUpgradeCurrency, &Hub::BlockUpgradeCurrencyDisplay},
        {PitStopCurrency, PitStopCurrency, &Hub::GetPitStopCurrency, &Hub::BlockBlackMarketCurrencyDisplay},
        {RaceEventCurrency, RaceEventCurrency, &Hub::GetRaceEventCurrency, nullptr},
        {DriverChestCommon, DriverMythicGerman, nullptr, &Hub::BlockDriverChestAmountDisplay},
        {DriverPremiumChest, DriverPremiumChest, nullptr, &Hub::BlockDriverChestAmountDisplay},
        {DriverToken, DriverToken, &Hub::GetDriverToken, &Hub::BlockDriverTokenDisplay}};
    const auto kind = std::ranges::find_if(
        kinds, [type](const Kind& each) { return type >= each.first && type <= each.last; });
    return kind == std::end(kinds) ? nullptr : &*kind;
}

bool IsChest(RewardType type) { return type >= RewardType::ChestCommon && type <= RewardType::ChestMythic; }
bool IsDriverChest(RewardType type) {
    return KindOf(type) && KindOf(type)->block == &Hub::BlockDriverChestAmountDisplay;
}

/// Experience, and upgrades of the car: whoever shows them has given them.
bool IsGivenElsewhere(RewardType type) {
    return type == RewardType::ChallengeXp || type == RewardType::DailyMissionXp ||
           (type >= RewardType::ReflexXp && type <= RewardType::TopSpeedUpgrade);
}

/// Whoever gives a chest to the driver during a live event gives one of that event.
ChestDropType DropTypeOf(EventTypes event) {
    switch (event) {
        case EventTypes::Milestone:
            return ChestDropType::milestoneEvent;
        case EventTypes::BlackMarket:
            return ChestDropType::blackMarketEvent;
        case EventTypes::TokyoStreets:
            return ChestDropType::tokyoEvent;
        case EventTypes::GermanAutobahn:
            return ChestDropType::germanEvent;
        case EventTypes::DubaiDeserts:
            return ChestDropType::dubaiEvent;
        case EventTypes::AmericanCountryside:
            return ChestDropType::americanEvent;
        default:
            return ChestDropType::driverReward;
    }
}

}  // namespace

std::optional<double> FlyObjectFactory::Balance(RewardType type) const {
    if (IsChest(type)) return chestManager->GetChestCount();
    if (IsDriverChest(type)) return InventorySystem::InventoryEventManager::GetQueuedChestCount();
    if (type == RewardType::ChallengeXp) return SevenDayChallenge::EventManager::GetCollectedXp();
    if (type == RewardType::DailyMissionXp) return DailyMission::EventManager::GetCollectedXp();
    const Kind* kind = KindOf(type);
    if (!kind || !kind->balance) return {};
    return (*kind->balance)();
}

std::shared_ptr<void> FlyObjectFactory::HoldCounter(RewardType type) {
    const Event<bool>* block = KindOf(type)->block;
    std::shared_ptr<void> hold = held[type].lock();  // of another that still flies
    if (hold || !block) return hold;
    (*block)(true);
    hold.reset(this, [block](void*) {
        (*block)(false);
        Hub::UpdateCurrencyDisplays();
    });
    held[type] = hold;
    return hold;
}

std::shared_ptr<void> FlyObjectFactory::Pay(RewardType type, double amount) {
    if (IsGivenElsewhere(type)) return {};
    if (!KindOf(type)) throw std::out_of_range(fmt::format("rewardType {} can't fly", NameOf(type)));
    constexpr double most = std::numeric_limits<float>::max();
    IAP::IAPRewardMap reward{.rewardType = type,
                             .quantity = static_cast<float>(std::clamp(amount, -most, most)),
                             .overrideAmount = true};
    if (IsChest(type)) reward.chestDropType = ChestDropType::idle;
    if (IsDriverChest(type)) {
        reward.chestDropType = levelRewardActive->Value() ? ChestDropType::driverReward
                                                          : DropTypeOf(currentEvent->GetCurrentEventType());
    }
    std::shared_ptr<void> hold = HoldCounter(type);
    rewards->PurchaseComplete(reward);
    if (!KindOf(type)->balance) return {};  // chests are counted by their own queue as they land
    return hold;
}
