/*
 * Gathers the reward kinds that parts of the game register, and answers questions about them by
 * type or chest. `REWARD_KINDS` adds a function to `Parts` during static initialization; the first
 * lookup runs these functions and keeps the result in one map. What registers after that lookup is
 * not seen, so no static initializer may look up a kind.
 */
#include "core/data/rewards/RewardKind.h"

#include <algorithm>
#include <map>

#include "core/data/rewards/IAPRewardMap.h"
#include "core/util/CurrencyFormatter.h"
#include "platform/log/Log.h"
#include "platform/text/Format.h"

using InventorySystem::ItemTierType;

namespace {

// A static inside a function is made at its first use, so registrations work in whatever order the
// source files are initialized.
std::vector<std::vector<RewardKind> (*)()>& Parts() {
    static std::vector<std::vector<RewardKind> (*)()> parts;
    return parts;
}

const std::map<RewardType, RewardKind>& All() {
    static const std::map<RewardType, RewardKind> all = [] {
        std::map<RewardType, RewardKind> kinds{{RewardType::None, {.name = "None"}}};
        for (const auto& describe : Parts()) {
            for (RewardKind& kind : describe()) {
                // Copied because `kind` is moved from below and the log still needs the type.
                // `emplace` keeps an existing entry, so the first description wins.
                const RewardType type = kind.type;
                if (kind.name.empty()) kind.name = NameOf(type);
                if (!kinds.emplace(type, std::move(kind)).second)
                    Log::Error("The reward {} is described twice", NameOf(type));
            }
        }
        return kinds;
    }();
    return all;
}

template <class Chest>
const RewardKind& With(std::optional<Chest> RewardKind::*member, Chest chest) {
    // A kind without such a chest holds an empty optional, which equals no chest.
    const auto found = std::ranges::find_if(All(), [&](auto& each) { return each.second.*member == chest; });
    return found == All().end() ? RewardKind::Of(RewardType::None) : found->second;
}

}  // namespace

RewardKinds::RewardKinds(std::vector<RewardKind> (*describe)()) { Parts().push_back(describe); }

RewardKind RewardKind::Currency(RewardType type, const Event<double>& add, const Provider<double()>& balance,
                                const Event<bool>* holdDisplay) {
    // The lambdas hold references to the event and the provider, so both must outlive the map of
    // kinds.
    return {.type = type,
            .give = [&add](const IAP::IAPRewardMap& reward) { add(reward.quantity); },
            .balance = [&balance] { return balance(); },
            .holdDisplay = holdDisplay};
}

void RewardKind::GivePrize(double amount, ChestDropType from) const {
    if (!give) return Log::Error("{} can't be given as a prize", name);
    give({.rewardType = type,
          .chestDropType = from,
          .quantity = static_cast<float>(amount),
          .overrideAmount = true});
}

const RewardKind& RewardKind::Of(RewardType type) {
    const auto found = All().find(type);
    // `None` is put into the map before any other kind, so this call to itself ends after one
    // step.
    return found == All().end() ? Of(RewardType::None) : found->second;
}

const RewardKind& RewardKind::Of(ChestType carChest) { return With(&RewardKind::carChest, carChest); }
const RewardKind& RewardKind::Of(InventorySystem::ChestType driverChest) {
    return With(&RewardKind::driverChest, driverChest);
}

std::string RewardKind::GetRewardTypeName(RewardType rewardType) { return Of(rewardType).name; }

std::string RewardKind::GetShopQuantityString(RewardType rewardType, double quantity) {
    return Text::FormatLocal(Of(rewardType).shopQuantity, quantity,
                             Utilities::CurrencyFormatter::Format(quantity));
}

bool RewardKind::CanBeWon(RewardType rewardType) {
    const RewardKind& kind = Of(rewardType);
    // Tests the argument, not the kind found: an undescribed type also gets the kind `None`, but
    // that has no `give`, so it can't be won.
    return rewardType == RewardType::None || (kind.give && kind.isPrize);
}

bool RewardKind::IsChestProduct(RewardType rewardType) { return Of(rewardType).IsChest(); }

ItemTierType RewardKind::GetChestTierType(RewardType rewardType) {
    const RewardKind& kind = Of(rewardType);
    return kind.IsChest() ? kind.tier : ItemTierType::COMMON;
}

bool RewardKind::IsDriverItemType(RewardType rewardType) { return Of(rewardType).isDriverItem; }

ItemTierType RewardKind::GetItemTierType(RewardType rewardType) {
    const RewardKind& kind = Of(rewardType);
    return kind.isDriverItem ? kind.tier : ItemTierType::COMMON;
}
