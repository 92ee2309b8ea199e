/*
 * Works out what a generator earns and costs at its level.
 */
#include "core/data/levels/UpgradeQuest.h"

#include <algorithm>
#include <cmath>
#include <limits>

float UpgradeQuest_A::GetIncomeMultiplier() const {
    if (!IsUnlocked || DoubleIncomeInterval <= 0) return 1;
    // This is 127, the highest power of two that a float can hold.
    constexpr int most = std::numeric_limits<float>::max_exponent - 1;
    // Whole intervals count: level 60 with an interval of 25 doubles twice and gives 4.
    return std::exp2(static_cast<float>(std::min(Level / DoubleIncomeInterval, most)));
}

double UpgradeQuest_A::CurrentIncome() const {
    // Level 1 earns BaseIncome times the multiplier.
    return (BaseIncome + IncomeIncreaseRate * static_cast<float>(Level - 1)) * GetIncomeMultiplier();
}

double UpgradeQuest_A::NextIncome() const {
    return BaseIncome + IncomeIncreaseRate * static_cast<float>(Level);
}

double UpgradeQuest_A::UpgradeCost() const { return BaseCost * std::pow(double{CostMultiplier}, Level - 1); }
