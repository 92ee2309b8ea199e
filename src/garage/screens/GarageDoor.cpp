/*
 * Moves the player between road and garage by setting the hub's flags, raising its events and
 * changing scene and screen in a fixed order. Enter pauses the game and BackToTheRoad resumes it,
 * while LeaveCovered closes a garage without resuming, for a caller that goes on into the next.
 */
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
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/vocabulary/Screens.h"
#include "platform/tasks/Waits.h"

namespace Hub = Managers::EventManager;

Task<> GarageDoor::CoverFirstVisit(Scriptables::GameLoopSettingsSO& settings, CancelToken token) {
    if (settings.GarageOpenedBefore()) co_return;
    // Noted before the wait, so a second call during the cover returns at once.
    settings.SetGarageOpenedBefore(true);
    co_await CoverGame(token);
}

void GarageDoor::Enter(Interfaces::ICurrentLevelProvider& currentLevel) {
    // Comes before anything in the garage can change the car; GarageLeaveButton takes this note up
    // again.
    currentLevel.NoteCar();
    Hub::PauseGame();
    Hub::IsGarageOpened = true;
    Hub::ChangeSceneAdditive(Hub::WeekendEventLoaded ? SceneType::EventGarage : SceneType::Garage);
    Hub::OnGarageOpened();
    Hub::ChangeScreen(ScreenType::Garage);
}

// The event is held by pointer across the wait, so it has to live until the scene has loaded or
// the time is up.
Task<> GarageDoor::EnterForOrder(const Event<>* opened) {
    Hub::IsGarageOpened = Hub::StartOrderOpened = true;
    Hub::ChangeSceneAdditive(SceneType::Garage);
    constexpr float longestLoad = 10;  // seconds; without its garage the order goes on, too
    co_await WaitUntilWithTimeout([] { return Hub::AdditiveSceneLoaded; }, longestLoad);
    (*opened)();
}

Task<> GarageDoor::LeaveCovered(CancelToken token) {
    co_await CoverGame(token);
    Hub::OnGarageClosed();
    Hub::IsGarageOpened = false;
}

void GarageDoor::BackToTheRoad() {
    Hub::OnGarageClosed();
    Hub::IsGarageOpened = false;
    Hub::ChangeSceneAdditive(SceneType::Main);
    Hub::ResumeGame();
    Hub::ChangeScreen(ScreenType::Idle);
}
