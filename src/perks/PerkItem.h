#pragma once
#include <string>
#include <vector>

#include "core/vocabulary/Perks.h"

namespace PerkSystem {

struct PerkEffect {
    EffectType effectType{};
    OperationType operationType{};
    float percentage = 100;  // how often it comes about
    float value = 0;
    int duration = 0, cooldown = 0;  // spare, both; `PerkController` knows how long it works
};

/// What a level of a perk does, always or while the car does something.
struct PerkLevel {
    std::string levelDescription;  // with marks; speeds stand between two "|"
    ConditionType conditionType{};
    ComparisionType comparisionType{};
    float threshold = 0;
    std::vector<PerkEffect> perkEffects;

    bool IsMet(float value) const;
    /// As the player reads it.
    std::string Description(bool isMph) const;
};

/// A perk, and how far the player has learned it.
struct PerkItem {
    PerkType perkType{};
    PerkType connectedPerkType{};  // has to be learned first
    PerkTierType perkTierType{};
    std::string perkName, perkShortName;
    std::vector<PerkLevel> perkLevels;
    int level = 0;   // 0 before it is learned
    int choice = 0;  // that taught its last level; 0 when that was before the world was built

    bool IsLearned() const { return level > 0; }
    bool ReachedMaxLevel() const { return level >= static_cast<int>(perkLevels.size()); }
    const PerkLevel& CurrentLevel() const { return perkLevels.at(level - 1); }
    const PerkLevel& NextLevel() const { return perkLevels.at(level); }  // spare
};

}  // namespace PerkSystem
