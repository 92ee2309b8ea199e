#include "garage/screens/GarageDoor.h"

#include "core/data/settings/GameLoopSettingsSO.h"
#include "core/hub/Cover.h"
#include "core/hub/WaitUntilWithTimeout.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Pause.h"
#include "core/hub/events/Scenes.h"
#include "core/hub/events/Screens.h"
#include "core/vocabulary/Screens.h"
#include "platform/tasks/Waits.h"

namespace EventManager = Managers::EventManager;

Task<> GarageDoor::CoverFirstVisit(Scriptables::GameLoopSettingsSO& settings, CancelToken token) {
    if (settings.GarageOpenedBefore()) co_return;
    settings.SetGarageOpenedBefore(true);
    co_await CoverGame(token);
}

void GarageDoor::Enter() {
    EventManager::PauseGame();
    EventManager::IsGarageOpened = true;
    EventManager::ChangeSceneAdditive(EventManager::WeekendEventLoaded ? SceneType::EventGarage
                                                                       : SceneType::Garage);
    EventManager::OnGarageOpened();
    EventManager::ChangeScreen(ScreenType::Garage);
}

Task<> GarageDoor::EnterForOrder(const Event<>* opened) {
    EventManager::IsGarageOpened = EventManager::StartOrderOpened = true;
    EventManager::ChangeSceneAdditive(SceneType::Garage);
    constexpr float longestLoad = 10;  // seconds; without its garage the order goes on, too
    co_await WaitUntilWithTimeout([] { return EventManager::AdditiveSceneLoaded; }, longestLoad);
    (*opened)();
}

Task<> GarageDoor::LeaveCovered(CancelToken token) {
    co_await CoverGame(token);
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
