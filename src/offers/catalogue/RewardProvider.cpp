#include <fmt/format.h>

#include <stdexcept>

#include "core/data/rewards/IAPRewardMap.h"
#include "core/data/rewards/RewardKind.h"
#include "core/hub/InventoryEventManager.h"
#include "core/interfaces/IRewardProvider.h"
#include "platform/injection/Installer.h"
#include "platform/storage/Preferences.h"

namespace IAP {

/// The one road by which every reward reaches the player. What has been paid here is in his balances, queues
/// and saves for good, however the program ends after this frame.
class RewardProvider final : public IRewardProvider {
public:
    void PurchaseComplete(const IAPRewardMap& reward) override {
        const RewardKind& kind = RewardKind::Of(reward.rewardType);
        if (!kind.give)
            throw std::out_of_range(fmt::format("rewardType {} can't be given", NameOf(reward.rewardType)));
        kind.give(reward);
        Preferences::Flush();
    }
    void SpecificItemPurchaseComplete(InventorySystem::ItemType tab, int item) override {
        InventorySystem::InventoryEventManager::AddItem(tab, item);
        Preferences::Flush();
    }
};

}  // namespace IAP

INSTALLER(RewardInstaller) { container.Bind<IAP::IRewardProvider>().New<IAP::RewardProvider>(); }
