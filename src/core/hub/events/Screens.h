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
inline Event<> OpenLoadingScreen;
inline Event<ScreenType> CloseLoadingScreen;
inline Event<> TryConnection;
inline Event<> OnWelcomeScreenOpened;
inline Event<> OnWelcomeScreenClaimed;

inline bool IsWelcomeScreenActive = false;

PER_GAME_END

}  // namespace Managers::EventManager
