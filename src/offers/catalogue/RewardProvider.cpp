#include "offers/catalogue/RewardProvider.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include <fmt/format.h>
#include "core/data/rewards/IAPRewardMap.h"
#include "core/hub/EventManager.h"
#include "core/hub/InventoryEventManager.h"
#include "core/interfaces/IChestManager.h"
#include "core/interfaces/ILevelMoneySettingsProvider.h"
#include "core/save/SaveSystem.h"
#include "core/time/Stopwatch.h"

#include "platform/injection/Installer.h"
#include "platform/tasks/Waits.h"

using Hub = Managers::EventManager;
using InventorySystem::InventoryEventManager;
using StopwatchLib::Stopwatch;

INSTALLER(RewardInstaller) { container.Bind<IAP::IRewardProvider>().New<IAP::RewardProvider>(); }

namespace IAP {

namespace {

constexpr int mostChests = 1000;  // of one reward: a damaged number must not fill the memory

const Event<double>* BalanceOf(RewardType type) {
    switch (type) {
        case RewardType::Gold:
            return &Hub::AddHardCurrency;
        case RewardType::Money:
            return &Hub::AddSoftCurrency;
        case RewardType::Wrench:
            return &Hub::AddWrench;
        case RewardType::UpgradeCurrency:
            return &Hub::AddUpgradeCurrency;
        case RewardType::PitStopCurrency:
            return &Hub::AddPitStopCurrency;
        case RewardType::RaceEventCurrency:
            return &Hub::AddRaceEventCurrency;
        case RewardType::DriverToken:
            return &Hub::AddDriverToken;
        default:
            return nullptr;
    }
}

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

InventorySystem::ChestType DriverChest(RewardType type) {
    using enum InventorySystem::ChestType;
    constexpr InventorySystem::ChestType chestManager[] = {COMMON,   RARE,  EPIC,  LEGEND,
                                                           AMERICAN, DUBAI, JAPAN, GERMAN};
    if (type == RewardType::DriverPremiumChest) return PREMIUM;
    return chestManager[static_cast<int>(type) - static_cast<int>(RewardType::DriverChestCommon)];
}

bool IsInShop() { return Hub::RecentMainScreen == ScreenType::Shop; }

Task<> CreateCountdown(std::string name, TimeSpan span) {
    if (!Stopwatch::IsInitialized()) co_await Until(&Stopwatch::IsInitialized);
    Stopwatch::Create(name, span);
}

}  // namespace

void RewardProvider::PurchaseComplete(const IAPRewardMap& reward) {
    using enum RewardType;
    const RewardType type = reward.rewardType;
    if (const Event<double>* add = BalanceOf(type)) {
        const bool isShopMoney = type == Money && !reward.overrideAmount;
        return (*add)(isShopMoney ? levelMoneySettings->GetShopLevelMoney() : reward.quantity);
    }
    if (type >= X2Timer && type <= X2AllProfit) return StartBoost(reward);
    if (type >= ChestCommon && type <= ChestMythic) return AddChests(reward);
    if ((type >= DriverChestCommon && type <= DriverMythicGerman) || type == DriverPremiumChest)
        return AddDriverChests(reward);
    if (type == PremiumMembership || type == PremiumPlusMembership) {
        Managers::SaveSystem::Save("premium", PremiumSerializedData());
        return Hub::OnAnyPurchaseCompleted();
    }
    if (type >= CommonItem && type <= LegendaryItem) return;  // `SpecificItemPurchaseComplete` gives these
    throw std::out_of_range(fmt::format("rewardType {} can't be given", NameOf(type)));
}

void RewardProvider::SpecificItemPurchaseComplete(InventorySystem::ItemType tab, int item) {
    InventoryEventManager::AddItem(tab, item);
}

void RewardProvider::StartBoost(const IAPRewardMap& reward) {
    if (reward.rewardType != RewardType::X2AllProfit)
        CreateCountdown(std::string(NameOf(reward.boostType)), TimeSpan::FromMinutes(reward.quantity))
            .Forget();
    Hub::TimerProductPurchased();
}

void RewardProvider::AddChests(const IAPRewardMap& reward) const {
    const auto count = static_cast<size_t>(std::clamp<float>(reward.quantity, 0, mostChests));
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

void RewardProvider::AddDriverChests(const IAPRewardMap& reward) const {
    levelRewardActive->SetValue(false);
    const InventorySystem::ChestType chest = DriverChest(reward.rewardType);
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
