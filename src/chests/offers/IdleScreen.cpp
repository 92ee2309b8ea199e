#include "chests/offers/IdleScreen.h"

#include "core/hub/EventManager.h"
#include "core/vocabulary/Screens.h"

using Managers::EventManager;

bool Chest::IsOnIdleScreen() {
    return !EventManager::IsGarageOpened && EventManager::RecentMainScreen == ScreenType::Idle &&
           EventManager::RecentPopupScreen == ScreenType::None;
}

bool Chest::IsIdleScreenClear() {
    return IsOnIdleScreen() && !EventManager::IsTutorialRunning &&
           EventManager::CurrentPanelType != PanelType::Tuning && !EventManager::DungeonModeActive;
}
