#pragma once
#include <string>

#include "core/interfaces/IRewardProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Chests.h"
#include "core/vocabulary/Screens.h"
#include "platform/events/Event.h"
#include "platform/injection/Inject.h"

enum class RewardType;
namespace ChestSystem {
class IChestManager;
}
namespace Events::Interface {
class ICurrentEventProvider;
}
namespace Interfaces {
class ILevelMoneySettingsProvider;
}

namespace IAP {

/// The one road by which every reward reaches the player. What `PurchaseComplete` has paid is in his
/// balances, queues and saves for good, however the program ends after this frame.
class RewardProvider final : public IRewardProvider, public Injectable {
public:
    /// Throws a std::out_of_range for a kind that can't be given this way.
    void PurchaseComplete(const IAPRewardMap& reward) override;
    void SpecificItemPurchaseComplete(InventorySystem::ItemType tab, int item) override;

private:
    struct Kind {
        RewardType first, last;
        void (RewardProvider::*give)(const IAPRewardMap& reward);
    };
    static const Kind& KindOf(RewardType type);

    template <const Event<double>& balance>
    void AddTo(const IAPRewardMap& reward);
    void AddMoney(const IAPRewardMap& reward);
    void StartBoost(const IAPRewardMap& reward);
    void AddChests(const IAPRewardMap& reward);
    void AddDriverChests(const IAPRewardMap& reward);
    void ActivateEventPass(const IAPRewardMap& reward);
    void BeginMembership(const IAPRewardMap& reward);
    void LeaveToSpecificItem(const IAPRewardMap& /*reward*/) {}

    Inject<Interfaces::ILevelMoneySettingsProvider> levelMoneySettings{this};
    Inject<ChestSystem::IChestManager> chestManager{this};
    Inject<Events::Interface::ICurrentEventProvider> currentEvent{this};
    Inject<GenericParameter<std::string>> chestRewardedWatched{this, "chestRewardedWatched"};
    Inject<GenericParameter<ScreenType>> chestReturnScreen{this, "ChestReturnScreen"};
    Inject<GenericParameter<CustomizationChestOpenType>> chestOpenType{this, "CustomizationChestOpenType"};
    Inject<GenericParameter<bool>> levelRewardActive{this, "LevelRewardActive"};
};

}  // namespace IAP
