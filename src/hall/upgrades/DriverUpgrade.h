#pragma once
#include "core/vocabulary/Upgrades.h"

/// A level of what the driver learns. It takes some purchases; the last one makes every car better for good.
struct DriverUpgrade {
    int levelId = 0;  // from 1
    DriverUpgradeType type{};
    float multiplier = 1;
    int upgradesNeeded = 1;
    int progressLevel = 0;  // purchases so far
    bool completed = false;
    double cost = 0;  // of a purchase, in wrenches of the hall
};
