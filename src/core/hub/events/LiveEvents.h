#pragma once
#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

/// Live events of the week and the weekend.
namespace Managers::EventManager {

PER_GAME_BEGIN

inline Event<> RewardedWatched;
inline Event<> ResetChallengeEventData;
inline Event<> EventPopupInitialized;       // spare
inline Event<> EventCompleted;              // the player has seen its end, and the next may come
inline Event<> EventInitialized;            // after each build of the world, too
inline Event<> EventPopupCanvasActivated;   // spare
inline Event<> NotifyEventProgressUpdated;  // a challenge of the weekend is completed
inline Event<> BuildWeekendEvent;
inline Event<> ExitWeekendEvent;
inline Event<> UtcMidnightReached;  // also when the clock is set to another day; live events have changed
inline Event<> OnEventPopupClosed;

inline bool WeekendEventLoaded = false;  // the player is there

PER_GAME_END

}  // namespace Managers::EventManager
