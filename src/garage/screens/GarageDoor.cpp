#include "garage/screens/GarageDoor.h"

#include "core/data/settings/GameLoopSettingsSO.h"
#include "core/hub/EventManager.h"
#include "core/vocabulary/Screens.h"
#include "platform/tasks/Waits.h"

using Managers::EventManager;

Task<> GarageDoor::CoverFirstVisit(Scriptables::GameLoopSettingsSO& settings, CancelToken token) {
    if (settings.GarageOpenedBefore()) co_return;
    EventManager::ChangeScreen(ScreenType::Transition);
    settings.SetGarageOpenedBefore(true);
    while (EventManager::Transitioning) co_await NextFrame(token);
}

void GarageDoor::Enter() {
    EventManager::PauseGame();
    EventManager::IsGarageOpened = true;
    EventManager::ChangeSceneAdditive(EventManager::WeekendEventLoaded ? SceneType::EventGarage
                                                                       : SceneType::Garage);
    EventManager::OnGarageOpened();
    EventManager::ChangeScreen(ScreenType::Garage);
}

Task<> GarageDoor::LeaveCovered(CancelToken token) {
    EventManager::ChangeScreen(ScreenType::Transition);
    while (EventManager::Transitioning) co_await NextFrame(token);
    EventManager::OnGarageClosed();
    EventManager::IsGarageOpened = false;
}

void GarageDoor::BackToTheRoad() {
    EventManager::OnGarageClosed();
    EventManager::IsGarageOpened = false;
    EventManager::ChangeSceneAdditive(SceneType::Main);
    EventManager::ResumeGame();
    EventManager::ChangeScreen(ScreenType::Idle);
}
