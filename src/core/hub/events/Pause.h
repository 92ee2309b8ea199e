#pragma once
#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

/// Whoever covers the road pauses the game, and lets it go on.
namespace Managers::EventManager {

PER_GAME_BEGIN

inline Event<> PauseGame;
inline Event<> ResumeGame;
inline Event<> CarSoundOff;

PER_GAME_END

}  // namespace Managers::EventManager
