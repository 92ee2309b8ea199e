/*
 * Shares which screen and panel are showing: events tell of a change, and the variables keep the
 * latest state for code that looks later.
 */
#pragma once
#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

enum class PanelType;

inline namespace Enums {
enum class ScreenType;
}  // namespace Enums

/// Which screens and panels are open.
namespace Managers::EventManager {

PER_GAME_BEGIN

inline Event<ScreenType> OnScreenChanged;
inline Event<PanelType> OnPanelChanged;
inline Event<> QuestPanelActivityChanged;  // spare

inline Provider<bool(ScreenType)> IsScreenActive;

// Empty braces give the value 0, whichever screen that is.
inline ScreenType RecentMainScreen{};
inline ScreenType LastMainScreen{};  // spare
inline ScreenType RecentPopupScreen{};
inline bool Transitioning = false;
inline PanelType CurrentPanelType{};
inline bool QuestPanelActivity = true;

PER_GAME_END

}  // namespace Managers::EventManager
