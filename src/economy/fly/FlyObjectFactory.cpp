/*
 * Pays a reward through the provider and measures what arrived by the balance before and after.
 */
#include "economy/fly/FlyObjectFactory.h"

#include <fmt/format.h>

#include <algorithm>
#include <limits>
#include <stdexcept>

#include "core/data/rewards/IAPRewardMap.h"
#include "core/data/rewards/RewardKind.h"
#include "core/interfaces/IRewardProvider.h"

std::optional<double> FlyObjectFactory::Balance(RewardType type) {
    const RewardKind& kind = RewardKind::Of(type);
    return kind.balance ? std::optional(kind.balance()) : std::nullopt;
}

double FlyObjectFactory::Pay(RewardType type, double amount) {
    const RewardKind& kind = RewardKind::Of(type);
    if (kind.type == RewardType::None)
        throw std::out_of_range(fmt::format("rewardType {} can't fly", NameOf(type)));
    if (!kind.give) return amount;  // whoever shows it has given it
    // The quantity is a float, and converting a double beyond its range would be undefined.
    constexpr double most = std::numeric_limits<float>::max();
    IAP::IAPRewardMap reward{.rewardType = type,
                             .quantity = static_cast<float>(std::clamp(amount, -most, most)),
                             .overrideAmount = true};
    if (kind.source) reward.chestDropType = kind.source();
    const double before = Balance(type).value_or(0);
    rewards->PurchaseComplete(reward);
    // With 95 before and a limit of 100, paying 20 answers 5. Without a balance, before is 0 and
    // the answer is the amount asked for.
    return Balance(type).value_or(amount) - before;
}
