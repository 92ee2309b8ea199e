/*
 * Listens for requests for another world and passes them to GameBuilder, which does the building.
 * FreshBuildForF1 is the exception: it only raises CalculateReachableSpeed. The dungeon handlers
 * also report to analytics, in a fixed order: first the parameters, then the change of world, then
 * the event.
 */
#include "startup/Builder.h"

#include "core/hub/PipwhistleAPI.h"
#include "core/hub/events/Driving.h"
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/FormulaCar.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "platform/data/Registry.h"
#include "startup/world/GameBuilder.h"

namespace Managers::Builder {

REGISTER(Builder)

void Builder::OnEnabled() {
    Listen(EventManager::FetchAndBuild, &Builder::FetchAndBuild);
    Listen(EventManager::FetchAndBuildFromArcade, &Builder::FetchAndBuildFromArcade);
    Listen(EventManager::StartIdleWithNewCar, &Builder::StartIdleForNewCar);
    Listen(EventManager::BuildWeekendEvent, &Builder::BuildForWeekendEvent);
    Listen(EventManager::ExitWeekendEvent, &Builder::ExitWeekendEvent);
    Listen(EventManager::BuildRace, &Builder::BuildRace);
    Listen(EventManager::BuildDungeon, &Builder::BuildDungeon);
    Listen(EventManager::ExitDungeon, &Builder::ExitDungeon);
    Listen(EventManager::DungeonLevelCompleted, &Builder::CompleteDungeonLevel);
    Listen(EventManager::FreshBuildForF1, &Builder::FreshBuildForF1);
}

// Not connected to an event in OnEnabled; it is there to be called directly.
void Builder::BuildForIdle() { gameBuilder->BuildForIdle(); }

// The world builder sleeps while another scene is the active one.

void Builder::FetchAndBuild() {
    // Woken before it is asked, as another scene may have left it asleep.
    gameBuilder->Object().SetActive(true);
    gameBuilder->FetchAndBuild();
}
void Builder::FetchAndBuildFromArcade() {
    gameBuilder->Object().SetActive(true);
    gameBuilder->FetchAndBuildFromArcade();
}

void Builder::StartIdleForNewCar() { gameBuilder->StartIdleForNewCar(false); }
void Builder::BuildForWeekendEvent() { gameBuilder->BuildForWeekendEvent(); }
void Builder::ExitWeekendEvent() { gameBuilder->ExitWeekendEvent(); }
void Builder::BuildRace() {
    gameBuilder->Object().SetActive(true);
    // The settings choose between two kinds of race; exactly one of them is built.
    gameSettings->RaceMechanicsWithoutStamina() ? gameBuilder->BuildForRaceMechanics()
                                                : gameBuilder->BuildForRace();
}
void Builder::FreshBuildForF1() { EventManager::CalculateReachableSpeed(); }

// Notes the place together with the dungeon level current at this moment. This fits when a level
// starts or is left, because the player's level is still the current one.
void Builder::NotePlace(const char* place) {
    gamePlace->SetValue(place);
    restoLastLvl->SetValue(currentDungeonLevelID->Value());
}

void Builder::BuildDungeon() {
    // This also fixes the level for a later restoComp: if level 7 starts here and is completed,
    // restoLastLvl still says 7 although the current level has moved on.
    NotePlace("restoRush");
    gameBuilder->DungeonStarted();
    PipwhistleAPI::TrackEvent("restoStart");
}

void Builder::ExitDungeon() {
    // Noted before the idle world is built, so the place is already right for whatever that sets
    // off.
    NotePlace("idle");
    gameBuilder->StartIdleForNewCar(false);
    PipwhistleAPI::TrackEvent("restoFail");
}

void Builder::CompleteDungeonLevel() {
    gamePlace->SetValue("idle");  // the next level is open by now: which one this was, its start has noted
    gameBuilder->DungeonCompleted();
    PipwhistleAPI::TrackEvent("restoComp");
}

}  // namespace Managers::Builder
