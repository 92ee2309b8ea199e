#pragma once
#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

/// A game begins when its world stands: car, road and traffic.
namespace Managers::EventManager {

PER_GAME_BEGIN

inline Event<> ResetGame;
inline Event<> PreStartGame;
inline Event<> StartGame;
inline Event<> ForceIdleSpeed;  // spare

inline bool GameStarted = false;
inline bool ShowIdleWelcome = false;  // spare

PER_GAME_END

}  // namespace Managers::EventManager
