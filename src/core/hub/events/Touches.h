#pragma once
#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

class QXButton;

/// Touches, wherever they fall.
namespace Managers::EventManager {

PER_GAME_BEGIN

inline Event<QXButton*> ButtonClicked;  // spare
inline Event<> PointerDown;             // spare
inline Event<> PointerUp;               // spare
inline Event<> PointerClick;            // spare
inline Event<> PointerScroll;           // spare

PER_GAME_END

}  // namespace Managers::EventManager
