#pragma once
#include <string>

#include "core/vocabulary/Upgrades.h"

/// A generator of income on a car: what it costs and earns, and how far the player has brought it.
struct UpgradeQuest_A {
    int QuestID = 0;  // its place in the car's set, from 1
    CarUpgradeQuestType QuestType{};
    double UnlockCost = 0;
    bool IsUnlocked = false;
    int Level = 1;
    int MaxLevel = 0;
    double BaseCost = 0;
    float CostMultiplier = 0;
    double BaseIncome = 0;
    float IncomeIncreaseRate = 0;
    int DoubleIncomeInterval = 0;  // levels; none when it never doubles
    std::string Header;

    float GetIncomeMultiplier() const;
    double CurrentIncome() const;
    /// What the next level adds.
    double PlusIncome() const { return IncomeIncreaseRate * GetIncomeMultiplier(); }
    /// What the next level would earn if it never doubled.
    double NextIncome() const;  // spare
    /// The price of the next level.
    double UpgradeCost() const;
    /// That, or of unlocking it.
    double NextCost() const { return IsUnlocked ? UpgradeCost() : UnlockCost; }
    bool IsMaximized() const { return Level >= MaxLevel; }
};

/// What the generators of a car earn now.
struct UpgradedValues_A {
    double ShiftIncome = 0;
    double OvertakeIncome = 0;
    double DriftIncome = 0;
};
