#include "offers/catalogue/RewardProvider.h"

#include <fmt/format.h>

#include <cmath>
#include <stdexcept>

#include "core/data/ActiveEventInstance.h"
#include "core/data/events/WeekendEventSerializedData.h"
#include "core/data/rewards/IAPRewardMap.h"
#include "core/data/rewards/PremiumSerializedData.h"
#include "core/hub/InventoryEventManager.h"
#include "core/hub/events/Chests.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Purchases.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/IChestManager.h"
#include "core/interfaces/ICurrentEventProvider.h"
#include "core/interfaces/ILevelMoneySettingsProvider.h"
#include "core/save/SaveSystem.h"
#include "core/time/Stopwatch.h"
#include "core/util/GameUtilities.h"

#include "platform/injection/Installer.h"
#include "platform/log/Log.h"
#include "platform/storage/Preferences.h"

namespace Hub = Managers::EventManager;
using InventorySystem::InventoryEventManager;
using Managers::SaveSystem;
using StopwatchLib::Stopwatch;

INSTALLER(RewardInstaller) { container.Bind<IAP::IRewardProvider>().New<IAP::RewardProvider>(); }

namespace IAP {

namespace {

constexpr int mostChests = 1000;  // of one reward: a damaged number must not fill the memory

/// The driver's inventory has its own list of where chests come from.
InventorySystem::ChestDropType DriverDropType(ChestDropType from) {
    using Driver = InventorySystem::ChestDropType;
    switch (from) {
        case ChestDropType::shop:
            return Driver::Shop;
        case ChestDropType::tokyoEvent:
            return Driver::JapanEvent;
        case ChestDropType::dubaiEvent:
            return Driver::DubaiEvent;
        case ChestDropType::germanEvent:
            return Driver::GermanEvent;
        case ChestDropType::americanEvent:
            return Driver::AmericanEvent;
        case ChestDropType::blackMarketEvent:
            return Driver::BlackMarketEvent;
        case ChestDropType::milestoneEvent:
            return Driver::MilestoneEvent;
        case ChestDropType::challengeEvent:
            return Driver::ChallengeEvent;
        case ChestDropType::rivRace:
            return Driver::RivRace;
        case ChestDropType::timeRace:
            return Driver::TimeRace;
        case ChestDropType::driverReward:
            return Driver::DriverReward;
        default:
            return Driver::None;
    }
}

bool IsInShop() { return Hub::RecentMainScreen == ScreenType::Shop; }

}  // namespace

const RewardProvider::Kind& RewardProvider::KindOf(RewardType type) {
    using enum RewardType;
    using Me = RewardProvider;
    static const Kind kinds[] = {
        {Gold, Gold, &Me::AddTo<Hub::AddHardCurrency>},
        {Money, Money, &Me::AddMoney},
        {X2Timer, X2AllProfit, &Me::StartBoost},
        {ChestCommon, ChestMythic, &Me::AddChests},
        {Wrench, Wrench, &Me::AddTo<Hub::AddWrench>},
        {UpgradeCurrency, UpgradeCurrency, &Me::AddTo<Hub::AddUpgradeCurrency>},
        {PitStopCurrency, PitStopCurrency, &Me::AddTo<Hub::AddPitStopCurrency>},
        {RaceEventCurrency, RaceEventCurrency, &Me::AddTo<Hub::AddRaceEventCurrency>},
        {EventPassJapan, EventPassGermany, &Me::ActivateEventPass},
        {DriverChestCommon, DriverMythicGerman, &Me::AddDriverChests},
        {DriverPremiumChest, DriverPremiumChest, &Me::AddDriverChests},
        {CommonItem, LegendaryItem, &Me::LeaveToSpecificItem},
        {PremiumMembership, PremiumMembership, &Me::BeginMembership},
        {PremiumPlusMembership, PremiumPlusMembership, &Me::BeginMembership},
        {DriverToken, DriverToken, &Me::AddTo<Hub::AddDriverToken>}};
    for (const Kind& kind : kinds)
        if (type >= kind.first && type <= kind.last) return kind;
    throw std::out_of_range(fmt::format("rewardType {} can't be given", NameOf(type)));
}

void RewardProvider::PurchaseComplete(const IAPRewardMap& reward) {
    (this->*KindOf(reward.rewardType).give)(reward);
    Preferences::Flush();
}

void RewardProvider::SpecificItemPurchaseComplete(InventorySystem::ItemType tab, int item) {
    InventoryEventManager::AddItem(tab, item);
    Preferences::Flush();
}

template <const Event<double>& balance>
void RewardProvider::AddTo(const IAPRewardMap& reward) {
    balance(reward.quantity);
}

void RewardProvider::AddMoney(const IAPRewardMap& reward) {
    Hub::AddSoftCurrency(reward.overrideAmount ? reward.quantity : levelMoneySettings->GetShopLevelMoney());
}

void RewardProvider::StartBoost(const IAPRewardMap& reward) {
    if (reward.IsBoosterProduct())
        Stopwatch::CreateSoon(reward.GetId(), TimeSpan::FromMinutes(reward.quantity));
    Hub::TimerProductPurchased();
}

/// Whichever pass was sold, it is that of the event which runs now.
void RewardProvider::ActivateEventPass(const IAPRewardMap& reward) {
    const ActiveEventInstance* event = currentEvent->GetCurrentEventInstance();
    if (!event || event->Category != EventCategory::Weekend)
        return Log::Error("{} was bought, but there is no weekend event", NameOf(reward.rewardType));
    auto data = SaveSystem::Load<WeekendEventSerializedData>(event->UniqueKey);
    data.IsPassActive = true;
    SaveSystem::Save(event->UniqueKey, data);
}

void RewardProvider::BeginMembership(const IAPRewardMap& /*reward*/) {
    SaveSystem::Save("premium", PremiumSerializedData());
    Hub::OnAnyPurchaseCompleted();
}

void RewardProvider::AddChests(const IAPRewardMap& reward) {
    const auto count = static_cast<size_t>(std::fmin(std::fmax(reward.quantity, 0), mostChests));
    if (count == 0) return;
    chestRewardedWatched->SetValue("none");
    const auto tier = static_cast<ChestType>(static_cast<int>(reward.rewardType) -
                                             static_cast<int>(RewardType::ChestCommon) +
                                             static_cast<int>(ChestType::COMMON));
    chestManager->AddChests(std::vector(count, tier), reward.chestDropType, std::vector(count, false));
    if (!IsInShop()) return;
    chestReturnScreen->SetValue(ScreenType::Shop);
    chestOpenType->SetValue(CustomizationChestOpenType::SingleRewarded);
    Hub::ChangeScreen(ScreenType::Chest);
}

void RewardProvider::AddDriverChests(const IAPRewardMap& reward) {
    levelRewardActive->SetValue(false);
    const InventorySystem::ChestType chest = *Utilities::GameUtilities::GetDriverChest(reward.rewardType);
    const InventorySystem::ChestDropType from = DriverDropType(reward.chestDropType);
    const bool isSingle = reward.quantity <= 1;
    if (isSingle && IsInShop())
        return InventoryEventManager::OpenChest(chest, from,
                                                Hub::GetDriverChestManipulationStatus(chest, from));
    // At least one, and a part of one counts whole.
    for (int i = 0; i == 0 || (static_cast<float>(i) < reward.quantity && i < mostChests); i++)
        InventoryEventManager::AddChestToQueue(chest, from,
                                               Hub::GetDriverChestManipulationStatus(chest, from));
    if (!isSingle && IsInShop()) InventoryEventManager::ActivateChestQueue();
}

}  // namespace IAP
