#pragma once
#include "core/vocabulary/Cars.h"

struct LevelData;

/// A car of the player's, as the cards of the rival ladder show it.
struct CarCardData {
    int Id = 0;
    CarTier Tier{};
    ::CarType CarType{};
    int CarRating = 0;  // its power
    const ::LevelData* LevelData = nullptr;
};
