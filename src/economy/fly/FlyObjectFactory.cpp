#include "economy/fly/FlyObjectFactory.h"

#include <fmt/format.h>

#include <algorithm>
#include <limits>
#include <stdexcept>

#include "core/data/rewards/IAPRewardMap.h"
#include "core/data/rewards/RewardKind.h"
#include "core/hub/events/Currencies.h"
#include "core/interfaces/IRewardProvider.h"

std::optional<double> FlyObjectFactory::Balance(RewardType type) {
    const RewardKind& kind = RewardKind::Of(type);
    return kind.balance ? std::optional(kind.balance()) : std::nullopt;
}

std::shared_ptr<void> FlyObjectFactory::HoldCounter(const RewardKind& kind) {
    const Event<bool>* block = kind.holdDisplay;
    std::shared_ptr<void> hold = held[kind.type].lock();  // of another that still flies
    if (hold || !block) return hold;
    (*block)(true);
    hold.reset(this, [block](void*) {
        (*block)(false);
        Managers::EventManager::UpdateCurrencyDisplays();
    });
    held[kind.type] = hold;
    return hold;
}

std::shared_ptr<void> FlyObjectFactory::Pay(RewardType type, double amount) {
    const RewardKind& kind = RewardKind::Of(type);
    if (kind.type == RewardType::None)
        throw std::out_of_range(fmt::format("rewardType {} can't fly", NameOf(type)));
    if (!kind.give) return {};  // whoever shows it has given it
    constexpr double most = std::numeric_limits<float>::max();
    IAP::IAPRewardMap reward{.rewardType = type,
                             .quantity = static_cast<float>(std::clamp(amount, -most, most)),
                             .overrideAmount = true};
    if (kind.source) reward.chestDropType = kind.source();
    std::shared_ptr<void> hold = HoldCounter(kind);
    rewards->PurchaseComplete(reward);
    if (kind.landed) return {};  // chests are counted by their own queue as they land
    return hold;
}
