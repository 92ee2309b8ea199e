#pragma once
#include <optional>
#include <string>

#include "core/interfaces/IRewardProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Chests.h"
#include "core/vocabulary/Screens.h"
#include "platform/data/Fields.h"
#include "platform/injection/Inject.h"
#include "platform/tasks/Task.h"
#include "platform/time/DateTime.h"

namespace ChestSystem {
class IChestManager;
}
namespace Interfaces {
class ILevelMoneySettingsProvider;
}

namespace IAP {

/// The player as a member, with a reward each day. Saved under "premium".
struct PremiumSerializedData {
    std::optional<DateTime> LastClaimedDate;  // UTC
    int claimedDaysCount = 0;
    FIELDS(LastClaimedDate, claimedDaysCount)
};

/// The one road by which every reward reaches the player. It is in his balances, queues and saves before this
/// returns.
class RewardProvider final : public IRewardProvider, public Injectable {
public:
    /// Throws a std::out_of_range for a kind that can't be given this way.
    void PurchaseComplete(const IAPRewardMap& reward) override;
    void SpecificItemPurchaseComplete(InventorySystem::ItemType tab, int item) override;

private:
    static void StartBoost(const IAPRewardMap& reward);
    void AddChests(const IAPRewardMap& reward) const;
    void AddDriverChests(const IAPRewardMap& reward) const;

    Inject<Interfaces::ILevelMoneySettingsProvider> levelMoneySettings{this};
    Inject<ChestSystem::IChestManager> chestManager{this};
    Inject<GenericParameter<std::string>> chestRewardedWatched{this, "chestRewardedWatched"};
    Inject<GenericParameter<ScreenType>> chestReturnScreen{this, "ChestReturnScreen"};
    Inject<GenericParameter<CustomizationChestOpenType>> chestOpenType{this, "CustomizationChestOpenType"};
    Inject<GenericParameter<bool>> levelRewardActive{this, "LevelRewardActive"};
};

}  // namespace IAP
