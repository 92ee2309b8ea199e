#pragma once
#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

struct WeekendEventData;

/// Live events of the week and the weekend.
namespace Managers::EventManager {

PER_GAME_BEGIN

inline Event<> RewardedWatched;
inline Event<> ResetChallengeEventData;
inline Event<> EventPopupInitialized;
inline Event<> EventCompleted;
inline Event<> EventInitialized;
inline Event<> EventPopupCanvasActivated;
inline Event<const WeekendEventData*> NotifyEventProgressUpdated;
inline Event<> BuildWeekendEvent;
inline Event<> ExitWeekendEvent;
inline Event<> UtcMidnightReached;
inline Event<> OnEventPopupClosed;

inline bool WeekendEventLoaded = false;

PER_GAME_END

}  // namespace Managers::EventManager
