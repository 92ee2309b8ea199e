#pragma once
#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

// What other parts of the game ask of the two tracks of experience. A reward that is still flying counts.

namespace SevenDayChallenge {
class EventManager {
public:
    PER_GAME inline static Provider<int()> GetCollectedXp;
};
}  // namespace SevenDayChallenge

namespace DailyMission {
class EventManager {
public:
    PER_GAME inline static Provider<int()> GetCollectedXp;
};
}  // namespace DailyMission
