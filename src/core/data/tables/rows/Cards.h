/*
 * Describes the rows of the card tables and ties each type to its file. The reader matches columns
 * to fields by name, so renaming a field means renaming its column too.
 */
#pragma once
#include "core/data/tables/Table.h"
#include "core/vocabulary/Cards.h"
#include "platform/data/Fields.h"

struct CardUpgradeExcelData {
    int ID = 0, Level = 0;
    CardUpgradeType UpgradeType{};
    int TargetProgress = 0;
    float UpgradeMultiplier = 0;
    double UpgradeCost = 0;
    FIELDS(ID, Level, UpgradeType, TargetProgress, UpgradeMultiplier, UpgradeCost)
};
// Without an ID column the rows keep 0 there, and nothing is noted.
TABLE(CardUpgradeExcelData, CardUpgradeData, .without = "ID")

struct CardUpgradeBaseValueData {
    CardUpgradeType UpgradeType{};
    float BaseValue = 0;
    FIELDS(UpgradeType, BaseValue)
};
// Type and table can share a name because the table lies in the namespace Tables and the macro
// looks for the type from the global one.
TABLE(CardUpgradeBaseValueData, CardUpgradeBaseValueData)

/// How the tiers of cards share the numbers from 0 to 100.
struct CardDropData {
    int Level = 0;
    float CommonMin = 0, CommonMax = 0, RareMin = 0, RareMax = 0, EpicMin = 0, EpicMax = 0, LegendaryMin = 0,
          LegendaryMax = 0;
    FIELDS(Level, CommonMin, CommonMax, RareMin, RareMax, EpicMin, EpicMax, LegendaryMin, LegendaryMax)
};
TABLE(CardDropData, CardDropData)

struct CardCollectionData {
    int Level = 0, Progress = 0;
    FIELDS(Level, Progress)
};
TABLE(CardCollectionData, CardCollectionData)
