#pragma once

namespace InventorySystem {
enum class ItemType;
}

namespace IAP {

struct IAPRewardMap;

/// Pays rewards of every kind: to balances, queues of chests, timers, the inventory.
class IRewardProvider {
public:
    virtual ~IRewardProvider() = default;

    /// Throws a std::out_of_range for a kind that can't be given this way.
    virtual void PurchaseComplete(const IAPRewardMap& reward) = 0;
    /// One certain item for the driver: its tab, and which of the tab's items.
    virtual void SpecificItemPurchaseComplete(InventorySystem::ItemType tab, int item) = 0;  // spare
};

}  // namespace IAP
