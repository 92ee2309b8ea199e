#pragma once
#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

/// Fuel segments, which refill with time.
namespace Managers::EventManager {

PER_GAME_BEGIN

inline Event<bool> ToggleEnergySystemTestArea;
inline Event<> OfflineTimeAddedToEnergySystem;  // spare
inline Event<double> RuntimeTimeAdjusted;       // seconds

PER_GAME_END

inline void PublishRuntimeTimeAdjusted(double seconds) { RuntimeTimeAdjusted(seconds); }

}  // namespace Managers::EventManager
