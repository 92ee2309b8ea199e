/*
 * Takes the player from the garage into the hall scene and back to the road. Enter starts Open, a
 * task that covers and pauses the game, unloads the garage, loads the hall and turns back if that
 * takes too long. Leave and GoBack end the visit, and StartGame brings Close, which unloads the
 * scene. If he came from a customer's garage, racesFromCustomerGarage stays set until Close or
 * EndRace, so that a race begun in the hall can still lead back there.
 */
#include "hall/HallDoor.h"

#include "core/data/tables/rows/LevelData.h"
#include "core/hub/Cover.h"
#include "core/hub/WaitUntilWithTimeout.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/Hall.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Pause.h"
#include "core/hub/events/Scenes.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/ICustomerGarageDataProvider.h"
#include "core/interfaces/IPlayerCarBuilder.h"
#include "core/save/SaveSystem.h"
#include "core/util/Busy.h"
#include "core/vocabulary/Screens.h"
#include "hall/screens/GarageCarSelectedScreenController.h"
#include "platform/data/Registry.h"
#include "platform/injection/Installer.h"
#include "platform/objects/BindComponent.h"
#include "platform/objects/World.h"
#include "platform/tasks/Waits.h"

namespace Hub = Managers::EventManager;

REGISTER(HallDoor)

INSTALLER(HallInstaller) { BindComponent<HallDoor>(container); }

void HallDoor::OnEnabled() {
    Listen(Hub::StartGame, &HallDoor::Close);
    Listen(Hub::FetchAndBuildFromArcade, &HallDoor::EndRace);
    Listen(Hub::OnCarSelectButtonClicked, &HallDoor::ShowCar);
    Listen(Hub::OnWelcomeScreenClaimed, [] { Hub::ChangeScreen(ScreenType::Hall); });
}

// Both flags are needed: IsHallOpened turns true late in Open, and until then a second call would
// start a second load.
void HallDoor::Enter() {
    if (!_isOpening && !Hub::IsHallOpened) Open().Forget();
}

Task<> HallDoor::Open() {
    constexpr float longestLoad = 10;  // seconds
    const Busy opening(_isOpening);
    co_await CoverGame();
    Hub::PauseGame();
    if (Hub::IsGarageOpened) currentLevel->TakeNotedCar();
    if (customerGarageData->IsCustomerGarageActive()) {
        racesFromCustomerGarage->SetValue(true);  // should the game end before he is back
        customerGarageData->LeaveCustomerGarage();
        // Read after the customer's garage is left, so that it is his own level. EndRace puts it
        // back.
        _carBefore = currentLevel->GetCurrentLevelData();
        Hub::LoadParameterAssets();
    }
    // GarageCarSelectedScreenController forgets its car on this, so the first choice in the hall
    // notes anew which car he came with.
    Hub::OnGarageClosed();
    Hub::UnloadScene(SceneType::Garage);
    // His own comes in; a customer's stays outside, as one does that he has only looked at.
    if (currentLevel->SettedCurrentLevelData()) co_await playerCarBuilder->BuildCarAsObject(Lifetime());
    // Set before the load, since Close does nothing without it and could not unload a scene that
    // came too late.
    Hub::IsHallOpened = true;
    Hub::ChangeSceneAdditive(SceneType::Hall);
    co_await WaitUntilWithTimeout([] { return Hub::AdditiveSceneLoaded; }, longestLoad);
    if (!Hub::AdditiveSceneLoaded) co_return GoBack();  // the log says why
    Hub::IsGarageOpened = true;
    Hub::OnGarageOpened();
}

void HallDoor::Leave() {
    currentLevel->SetSettedCurrentLevelData(false);  // the road is built for it anyway
    Hub::StartIdleWithNewCar();
}

void HallDoor::GoBack() {
    if (racesFromCustomerGarage->Value()) customerGarageData->JoinCustomerGarage();
    Leave();
}

/// Whatever has led to the road.
void HallDoor::Close() {
    // StartGame also comes when he was not in the hall, and a second one finds the flag already
    // cleared.
    if (!std::exchange(Hub::IsHallOpened, false)) return;
    Hub::UnloadScene(SceneType::Hall);
    // The customer flag stays set during a race, because EndRace returns early without it.
    if (raceActive->Value()) return;  // his customer still waits
    racesFromCustomerGarage->SetValue(false);
    Managers::SaveSystem::SaveCommonParameterAssets();
}

/// He was only to race with a car of the hall.
void HallDoor::EndRace() {
    if (!racesFromCustomerGarage->Value()) return;
    racesFromCustomerGarage->SetValue(false);
    // The second argument is the level that was current until now. His own car is back before he
    // joins the customer again, the reverse of the order in Open.
    if (_carBefore) currentLevel->SetCurrentLevelData(*_carBefore, currentLevel->GetCurrentLevelData());
    customerGarageData->JoinCustomerGarage();
    Hub::LoadParameterAssets();
}

void HallDoor::ShowCar(ArcadeGarageCarPoint* point) {
    // That screen listens for the same event while it is enabled. It is called by hand below
    // because the click came before it was there.
    if (Hub::IsScreenActive(ScreenType::HallCar)) return;  // then it has heard of it
    Hub::ChangeScreen(ScreenType::HallCar);
    if (auto* screen = World::Find<UI::Customization::Arcade::GarageCarSelectedScreenController>())
        screen->CarSelected(point);
}
