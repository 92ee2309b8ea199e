#pragma once
#include "platform/data/Fields.h"

/// How far the car of a level can be upgraded.
struct LevelUpgradeData {
    int LevelID = 0;
    int RequiredUpgradeForWrench = 0;  // so many levels of an upgrade pay one wrench
    int MaxUpgradeAmount = 0;
    FIELDS(LevelID, RequiredUpgradeForWrench, MaxUpgradeAmount)
};
