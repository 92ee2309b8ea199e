#pragma once
#include "platform/events/Event.h"
#include "platform/memory/PerGame.h"

inline namespace Enums {
enum class ScreenType;
}  // namespace Enums
namespace UI::Screens {
class UIScreen;
}  // namespace UI::Screens

/// The screen loader shows and hides screens.
namespace Managers::EventManager {

PER_GAME_BEGIN

inline Event<ScreenType> ChangeScreen;
inline Event<UI::Screens::UIScreen*, bool> HideScreen;  // which, whether to destroy it too
inline Event<ScreenType> HidePopupScreen;
inline Event<> CleanLoadedScreens;
inline Event<> OpenLoadingScreen;             // spare
inline Event<ScreenType> CloseLoadingScreen;  // spare
inline Event<> TryConnection;
inline Event<> OnWelcomeScreenOpened;  // spare
inline Event<> OnWelcomeScreenClaimed;

inline bool IsWelcomeScreenActive = false;  // spare

PER_GAME_END

}  // namespace Managers::EventManager
