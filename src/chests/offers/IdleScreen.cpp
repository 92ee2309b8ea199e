/*
 * Answers from the shared screen state whether the idle screen is free, first for what covers it
 * and then for what else keeps the player busy.
 */
#include "chests/offers/IdleScreen.h"

#include "core/hub/events/Dungeon.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Tutorials.h"
#include "core/vocabulary/Screens.h"

namespace EventManager = Managers::EventManager;

bool Chest::IsOnIdleScreen() {
    return !EventManager::IsGarageOpened && EventManager::RecentMainScreen == ScreenType::Idle &&
           EventManager::RecentPopupScreen == ScreenType::None;
}

// The stricter test of the two: whenever it holds, IsOnIdleScreen holds as well.
bool Chest::IsIdleScreenClear() {
    return IsOnIdleScreen() && !EventManager::IsTutorialRunning &&
           EventManager::CurrentPanelType != PanelType::Tuning && !EventManager::DungeonModeActive;
}
