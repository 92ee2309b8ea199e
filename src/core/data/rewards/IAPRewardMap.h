#pragma once
#include <string>

#include "core/vocabulary/Chests.h"
#include "core/vocabulary/Offers.h"
#include "core/vocabulary/Rewards.h"
#include "platform/data/Fields.h"

namespace IAP {

/// One reward, bought or won. `IRewardProvider` pays it.
struct IAPRewardMap {
    RewardType rewardType = RewardType::None;
    BoostType boostType = BoostType::None;
    ChestDropType chestDropType = ChestDropType::debugger;
    float quantity = 0;           // of a boost: minutes
    bool overrideAmount = false;  // money: this quantity, not what the shop gives at this level
    FIELDS(rewardType, boostType, chestDropType, quantity, overrideAmount)

    bool IsBoosterProduct() const {
        return rewardType == RewardType::X2Timer || rewardType == RewardType::X5Timer;
    }
    /// Of a boost, the name of its countdown.
    std::string GetId() const {
        return std::string(IsBoosterProduct() ? NameOf(boostType) : NameOf(rewardType));
    }
};

}  // namespace IAP
