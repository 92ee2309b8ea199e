#pragma once
#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

// What other parts of the game ask of the seven-day challenge and of daily missions.

namespace SevenDayChallenge {

PER_GAME_BEGIN

class EventManager {
public:
    inline static Event<> NotificationStateChanged;
    inline static Event<> ResetChallenge;

    inline static Provider<bool()> CanCountProgress;
    inline static Provider<int()> GetElapsedDays;  // the days that count, from 1 to this one
    inline static Provider<bool()> HasButtonNotification;
    /// A reward that is still flying counts.
    inline static Provider<int()> GetCollectedXp;
};

PER_GAME_END

}  // namespace SevenDayChallenge

namespace DailyMission {

PER_GAME_BEGIN

class EventManager {
public:
    inline static Event<> ResetChallenge;
    inline static Event<> NotificationStateChanged;
    inline static Event<> DailyRefresh;       // there are new missions
    inline static Event<> CompleteAllQuests;  // each can be claimed; for developers

    inline static Provider<bool()> CanCountProgress;
    inline static Provider<bool()> HasButtonNotification;
    inline static Provider<int()> GetCollectedXp;
};

PER_GAME_END

}  // namespace DailyMission
