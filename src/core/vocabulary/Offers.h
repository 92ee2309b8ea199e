#pragma once
#include "platform/data/Enum.h"

/// Boosts of the income that run for a time. Their timers are named after them.
ENUM(BoostType, None, ProfitX2, ProfitX5, ForeverX2, IncomeBoost, ClubBoost, GeneratorBoost)

/// What the player gets for watching an ad. The timers of these offers are named after them.
ENUM(OfferType, Cash, IncomeBoost, PerformanceBoost, DoubleStamina, F1)

ENUM(InvestorType, None, Cash, IncomeBoost)

ENUM(ShopSectionType, None = 1, Premium, Daily, Soft, Hard, Driver, Customization, Bolt)

namespace RewardedSystem {

/// The offers on the left panel of the idle screen.
ENUM(OfferRewardedType, None, Cash, IncomeBoost, PerformanceBoost, DoubleStamina, F1)

}  // namespace RewardedSystem
