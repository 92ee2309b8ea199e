/*
 * Holds the rows that describe perks: their names and tiers, the condition of each level, its
 * effects, and the fixed offers and amounts for a level. The rows refer to each other by value,
 * not by pointer: PerkType leads from a build to its levels, and PerkType with PerkLevel from a
 * level to its effects.
 */
#pragma once
#include <string>

#include "core/data/tables/Table.h"
#include "core/vocabulary/Perks.h"
#include "platform/data/Fields.h"

struct PerkBuildData {
    PerkSystem::PerkBuildType PerkBuildType{};
    PerkSystem::PerkType PerkType{}, ConnectedPerkType{};
    std::string PerkName, ShortName;
    PerkSystem::PerkTierType TierType{};
    FIELDS(PerkBuildType, PerkType, ConnectedPerkType, PerkName, ShortName, TierType)
};
TABLE(PerkBuildData, PerkBuildData)

struct PerkLevelData {
    PerkSystem::PerkType PerkType{};
    int PerkLevel = 0;
    std::string LevelDescription;
    PerkSystem::ConditionType ConditionType{};
    PerkSystem::ComparisionType ComparisionType{};
    float ComparisionValue = 0;
    std::string ColorValue;
    FIELDS(PerkType, PerkLevel, LevelDescription, ConditionType, ComparisionType, ComparisionValue,
           ColorValue)
};
TABLE(PerkLevelData, PerkLevelData)

struct PerkEffectData {
    PerkSystem::PerkType PerkType{};
    int PerkLevel = 0, EffectId = 0;
    PerkSystem::EffectType EffectType{};
    PerkSystem::OperationType OperationType{};
    int Percentage = 0, Duration = 0, Cooldown = 0;
    float EffectValue = 0;
    FIELDS(PerkType, PerkLevel, EffectId, EffectType, OperationType, Percentage, Duration, Cooldown,
           EffectValue)
};
// Duration and Cooldown are not in this table, so they stay 0 in its rows.
TABLE(PerkEffectData, PerkEffectData, .without = "Duration, Cooldown")

/// The perks that the player is offered, whatever the dice say.
struct PerkManipulationData {
    int LevelId = 0, Index = 0;
    PerkSystem::PerkType Perk1{}, Perk2{}, Perk3{};
    FIELDS(LevelId, Index, Perk1, Perk2, Perk3)
};
TABLE(PerkManipulationData, PerkManipulationData, .mayBeMissing = true)

struct PerkProgressData {
    int LevelId = 0, Index = 0;
    double Amount = 0;
    FIELDS(LevelId, Index, Amount)
};
// Both fields make the key: Index 1 of level 2 and Index 1 of level 3 are different rows.
TABLE(PerkProgressData, PerkProgressData, .key = "LevelId, Index")
