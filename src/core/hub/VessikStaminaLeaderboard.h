#pragma once
#include "platform/events/Event.h"

/// The weekly leaderboard of stamina upgrades: `VessikStaminaLeaderboard::Report(levelId, staminaLevel)`. The
/// backend sends the last of several quick reports.
class VessikStaminaLeaderboard {
public:
    [[clang::no_destroy]] inline static Event<int, int> Report;
};
