#pragma once
#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

/// The weekly leaderboard of stamina upgrades: `VessikStaminaLeaderboard::Report(levelId, staminaLevel)`. The
/// backend sends the last of several quick reports.
class VessikStaminaLeaderboard {
public:
    PER_GAME inline static Event<int, int> Report;
};
