#pragma once
#include "core/vocabulary/Cards.h"

/// A level of a card, and how far the player is on it.
struct CardUpgradeData {
    CardUpgradeType upgradeType{};
    int level = 1;
    float multiplier = 1;
    int currentProgress = 0;  // cards
    int targetProgress = 0;   // that the next level takes
    double cost = 0;          // and its gold
    bool hasNotif = false;    // the player hasn't looked at it yet
};
