#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "core/vocabulary/Chests.h"
#include "core/vocabulary/Items.h"
#include "core/vocabulary/Rewards.h"
#include "platform/events/Event.h"

namespace IAP {
struct IAPRewardMap;
}

/// What the game knows of one kind of reward: its name, how it is given, how it flies to its counter. Each
/// part of the game describes its own kinds, in a source file of that part; they need no other entry:
///
///     REWARD_KINDS(Tickets) {
///         return {RewardKind::Currency(RewardType::Ticket, Hub::AddTickets, Hub::GetTickets)};
///     }
struct RewardKind {
    RewardType type = RewardType::None;

    std::string name;                     // as the player reads it; that of the type unless it has its own
    std::string shopQuantity = "{0:F0}";  // {0} is how much of it there is, {1} the same as balances show it

    std::optional<ChestType> carChest;
    std::optional<InventorySystem::ChestType> driverChest;
    bool isDriverItem = false;
    InventorySystem::ItemTierType tier{};  // of a chest or an item

    /// Gives it. Without this, whoever shows such a reward has given it: experience, for one.
    std::function<void(const IAP::IAPRewardMap& reward)> give;
    bool isPrize = true;  // the amount says all; else a table can't give it: which item, which boost?

    bool hasCounter = true;                    // to which its icons can fly
    std::function<double()> balance;           // what the counter shows; else it counts what flies
    const Event<bool>* holdDisplay = nullptr;  // on the hub: keeps the counter still until icons bring it on
    std::function<void(bool isLast)> landed;   // an icon has arrived; else whoever sent it is told
    std::function<ChestDropType()> source;     // of a chest that flies

    /// One that the hub keeps the balance of.
    static RewardKind Currency(RewardType type, const Event<double>& add, const Provider<double()>& balance,
                               const Event<bool>* holdDisplay = nullptr);

    /// The kind `None`, which nobody can give, for what no part of the game describes.
    static const RewardKind& Of(RewardType type);
    static const RewardKind& Of(ChestType carChest);
    static const RewardKind& Of(InventorySystem::ChestType driverChest);

    /// Gives so much of it as it was won, not bought: money is just this amount. A chest tells its source.
    void GivePrize(double amount, ChestDropType from) const;

    bool IsChest() const { return carChest || driverChest; }

    // The same by the type.

    /// Whether a table can name it as a prize. It can also name nothing.
    static bool CanBeWon(RewardType rewardType);
    static std::string GetRewardTypeName(RewardType rewardType);  // spare
    /// How the shop writes how much of it there is.
    static std::string GetShopQuantityString(RewardType rewardType, double quantity);
    /// Whether it is a chest, for the car or for the driver.
    static bool IsChestProduct(RewardType rewardType);
    static InventorySystem::ItemTierType GetChestTierType(RewardType rewardType);  // spare
    static bool IsDriverItemType(RewardType rewardType);                           // spare
    static InventorySystem::ItemTierType GetItemTierType(RewardType rewardType);
};

/// Behind `REWARD_KINDS`, which asks for them when the first is needed.
class RewardKinds {
public:
    explicit RewardKinds(std::vector<RewardKind> (*describe)());
};

#define REWARD_KINDS(name)                           \
    static std::vector<RewardKind> name();           \
    static const RewardKinds registered##name(name); \
    static std::vector<RewardKind> name()
