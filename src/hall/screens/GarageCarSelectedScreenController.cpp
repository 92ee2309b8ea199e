/*
 * Makes the car chosen in the hall the current level and offers what to do with it. CarSelected
 * switches the level and announces the new car; driving off keeps that choice, while the back
 * button restores the level he came with. _levelData is null while no car is chosen, and this
 * decides when _levelBefore is noted.
 */
#include "hall/screens/GarageCarSelectedScreenController.h"

#include <utility>

#include "core/data/tables/rows/LevelData.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/Hall.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tutorials.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "hall/HallDoor.h"
#include "hall/world/ArcadeGarageCarPoint.h"
#include "platform/data/Registry.h"

namespace Hub = Managers::EventManager;

namespace UI::Customization::Arcade {

REGISTER(GarageCarSelectedScreenController)

void GarageCarSelectedScreenController::OnCreated() {
    // Both listeners are set up on creation and not in OnEnabled, as these events can come while
    // the screen is not showing.
    Listen(Hub::OnGarageClosed, [this] { _levelData = nullptr; });      // whichever way he left
    Listen(Hub::GarageSlotUnlocked, [this] { _levelData = nullptr; });  // he goes on with the new car
}

void GarageCarSelectedScreenController::OnEnabled() {
    Listen(Hub::OnCarSelectButtonClicked, &GarageCarSelectedScreenController::CarSelected);
    Listen(driveButton->onClick, [this] { hallDoor->Leave(); });
    Listen(customizationButton->onClick, [] { Hub::ChangeScreen(ScreenType::Garage); });
    Listen(raceButton->onClick, &GarageCarSelectedScreenController::OnRaceButtonClicked);
    Listen(backButton->onClick, &GarageCarSelectedScreenController::OnBackButtonClicked);
}

void GarageCarSelectedScreenController::CarSelected(ArcadeGarageCarPoint* point) {
    const LevelData* before = currentLevel->GetCurrentLevelData();
    // Noted for the first choice only. If he came with CAR 3 and chooses CAR 5 and then CAR 6,
    // going back still leads to CAR 3.
    if (!_levelData) _levelBefore = before;
    _levelData = point->LevelData;
    carID->SetValue(point->LevelID);
    Hub::CachedLevelData = before;
    // The level is not set again when he chooses the car he already has, but the events and the
    // card below still follow.
    if (_levelData != before) currentLevel->SetCurrentLevelData(*_levelData, before);
    Hub::LoadParameterAssets();
    Hub::NewCarSelected(_levelData);
    Hub::NewCarSelectedID(currentLevelID->Value());
    carCard->Show(*_levelData, point->LevelID);
    // The race button stays hidden until its tutorial is completed, unless tutorials are skipped.
    raceButton->Object().SetActive(gameSettings->IsTutorialSkipped() ||
                                   Hub::IsTutorialCompleted(TutorialType::RaceButton));
}

void GarageCarSelectedScreenController::OnRaceButtonClicked() {
    Hub::ChangeScreen(ScreenType::RaceProgressPopup);
    Hub::SetCurrentLevelDataForRace(_levelData);
}

/// He goes on with the car with which he came.
void GarageCarSelectedScreenController::OnBackButtonClicked() {
    // Clears the choice, so that the next one notes its starting level anew, yet keeps the old
    // value for the calls below.
    const LevelData* chosen = std::exchange(_levelData, nullptr);
    if (_levelBefore != chosen) currentLevel->SetCurrentLevelData(*_levelBefore, chosen);
    Hub::LoadParameterAssets();
    Hub::CarDeselected(chosen);
    Hub::ChangeScreen(ScreenType::Hall);
}

}  // namespace UI::Customization::Arcade
