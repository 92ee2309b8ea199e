/*
 * Credits bought currency by raising the `EventManager` event that belongs to the reward's type,
 * with the quantity as its argument.
 */
#include "core/data/rewards/IAPRewardMap.h"
#include "core/hub/EventManager.h"
#include "core/interfaces/IRewardProvider.h"
#include "platform/injection/Installer.h"

using Managers::EventManager;

namespace {

struct Balances : IAP::IRewardProvider {
    void PurchaseComplete(const IAP::IAPRewardMap& reward) override {
        // Each type stands here once, so a reward raises one event at most: Gold with a quantity
        // of 500 calls `AddHardCurrency(500)`. A type without a row adds nothing and tells nobody.
        static constexpr std::pair<RewardType, const Event<double>&> add[] = {
            {RewardType::Gold, EventManager::AddHardCurrency},
            {RewardType::Money, EventManager::AddSoftCurrency},
            {RewardType::Wrench, EventManager::AddWrench},
            {RewardType::UpgradeCurrency, EventManager::AddUpgradeCurrency},
            {RewardType::DriverToken, EventManager::AddDriverToken}};
        for (const auto& [type, balance] : add)
            if (type == reward.rewardType) balance(reward.quantity);
    }
    void SpecificItemPurchaseComplete(InventorySystem::ItemType, int) override {}
};

}  // namespace

INSTALLER(OfferStandIns) { container.Bind<IAP::IRewardProvider>().New<Balances>().StandIn(); }
