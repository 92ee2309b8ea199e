/*
 * Declares how timed boosts and memberships are given, as a table that pairs each reward type with
 * a give function. RewardProvider finds the kind by its type, calls give and then flushes the
 * preferences. A boost becomes a stopwatch, a membership a saved record, and both are announced
 * through the hub.
 */
#include "core/data/rewards/IAPRewardMap.h"
#include "core/data/rewards/PremiumSerializedData.h"
#include "core/data/rewards/RewardKind.h"
#include "core/hub/events/Purchases.h"
#include "core/save/SaveSystem.h"
#include "core/time/Stopwatch.h"

namespace Hub = Managers::EventManager;
using IAP::IAPRewardMap;

static void StartBoost(const IAPRewardMap& reward) {
    // Only booster products get a stopwatch, named by the reward's id; a quantity of 30 runs for
    // 30 minutes. The event below goes out for the others too.
    if (reward.IsBoosterProduct())
        StopwatchLib::Stopwatch::CreateSoon(reward.GetId(), TimeSpan::FromMinutes(reward.quantity));
    Hub::TimerProductPurchased();
}

static void BeginMembership(const IAPRewardMap& /*reward*/) {
    // A store tells of a membership again on a new device: its rewards of today may be taken already.
    if (!Managers::SaveSystem::Has("premium")) Managers::SaveSystem::Save("premium", PremiumSerializedData());
    Hub::OnAnyPurchaseCompleted();
}

REWARD_KINDS(ShopRewards) {
    using enum RewardType;
    constexpr auto minutes = "{0} mins";
    return {{.type = X2Timer,
             .shopQuantity = minutes,
             .give = &StartBoost,
             .isPrize = false,
             .hasCounter = false},
            {.type = X5Timer,
             .shopQuantity = minutes,
             .give = &StartBoost,
             .isPrize = false,
             .hasCounter = false},
            {.type = X2AllProfit, .give = &StartBoost, .isPrize = false, .hasCounter = false},
            {.type = PremiumMembership, .give = &BeginMembership, .hasCounter = false},
            {.type = PremiumPlusMembership, .give = &BeginMembership, .hasCounter = false}};
}
