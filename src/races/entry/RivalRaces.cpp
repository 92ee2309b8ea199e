/*
 * Chooses the car for races against rivals, works out its power, and takes the player into a race
 * and back. Both ways in remember the current car in `CachedLevelData`, leave the customers'
 * garage if need be, and end in `Begin`, which makes the race's car the current one. On the way
 * back `TakeBack` first restores the garage through `ReturnToGarage` and then the remembered car.
 * The flags in the hub and the saved parameters carry this state between the two.
 */
#include "races/entry/RivalRaces.h"

#include <algorithm>
#include <utility>

#include "core/data/looks/CarSpriteHolderSO.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/data/tables/rows/Races.h"
#include "core/hub/RaceEventManager.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/ICustomerGarageDataProvider.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/interfaces/IRivalFunnelDataProvider.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Levels.h"
#include "core/vocabulary/Races.h"
#include "core/vocabulary/Screens.h"
#include "platform/injection/Installer.h"
#include "platform/storage/Preferences.h"

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;
using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace Race::Rival {

INSTALLER(RivalRacesInstaller) {
    container.Bind<RivalRaces>().New<RivalRaces>();
    // If the race could not be built, the car and the garage are put back. The container is asked
    // when the event comes, not when it is bound.
    Hub::RivalRaceNotBuilt.Add([] { Container::Root().Find<RivalRaces>()->TakeBack(); });
}

bool RivalRaces::ShouldActLikeMainFunnel() const {
    return currentLevel->GetWorld() == GameWorld::CustomersGarage &&
           rivalFunnel->ShouldUseMainFunnelInsteadOfCustomerGarage();
}

const LevelData* RivalRaces::RaceCar() const {
    const RaceRivalData* race = rivalFunnel->GetAvailableFunnelData();
    // With no race available, the last one in the list stands in, so that its car can still be
    // shown.
    if (!race)
        if (const auto races = rivalFunnel->GetCurrentFunnelDataList(); !races.empty()) race = races.back();
    // The same ID is looked up in the main ladder or in the current world, depending on which of
    // them the race belongs to.
    const LevelData* car = !race ? nullptr
                           : ShouldActLikeMainFunnel()
                               ? levelDatabase->GetLevelDataByIDFromMainFunnel(race->PlayerCarID)
                               : currentLevel->GetLevelDataByID(race->PlayerCarID);
    return car ? car : currentLevel->GetCurrentLevelData();
}

const LevelData* RivalRaces::BestCar() const {
    const LevelData* current = currentLevel->GetCurrentLevelData();
    const GameWorld world = currentLevel->GetWorld();
    if (world == GameWorld::Weekend) {
        const LevelList cars = levelDatabase->GetCurrentEventDataList();
        // The first car is the starting point even if it is locked, so a list that isn't empty
        // always yields a car. With 1 to 5 in the list and 1 to 3 unlocked, the result is 3.
        const LevelData* best = cars.empty() ? nullptr : cars.front();
        for (const LevelData* car : cars)
            if (currentLevel->IsLevelUnlocked(car->LevelID) && car->LevelID > best->LevelID) best = car;
        return best;
    }
    // In the customers' garage only the current car counts, unless the main ladder is raced from
    // there.
    if (world == GameWorld::CustomersGarage && !ShouldActLikeMainFunnel()) return current;
    const LevelData* best =
        levelDatabase->GetLevelDataByIDFromMainFunnel(currentLevel->GetReachedMaxLevelID());
    return best ? best : current;
}

int RivalRaces::Power() const {
    const LevelData* best = BestCar();
    return best ? PowerOf(*best) : 0;
}

int RivalRaces::PowerOf(const LevelData& car) const {
    // Addresses are compared, not IDs: only the very row that is current takes its rating from the
    // settings. On the main ladder out of the customers' garage the saved levels are read instead.
    if (&car == currentLevel->GetCurrentLevelData() && !ShouldActLikeMainFunnel())
        return levelSettings->GetCarRating();
    // Its upgrades are read where they are kept: to make it the current car for a moment would touch the
    // save.
    const bool isEvents = currentLevel->GetWorld() == GameWorld::Weekend;
    // Outside the weekend world the key is that of the main garages, in the customers' garage too.
    const std::string key =
        currentLevel->GetCarKey(car, isEvents ? GameWorld::Weekend : GameWorld::MainGarages);
    constexpr int newCar = 1;
    int power = car.BaseCarRating;
    // An upgrade never saved counts as level 1, so a car with base rating 10 and nothing saved has
    // a power of 13.
    for (const auto* upgrade : {&staminaUpgradeLevel, &topSpeedUpgradeLevel, &accelerationUpgradeLevel})
        power += Preferences::GetInt((*upgrade)->SaveKey + key, newCar);
    return power;
}

void RivalRaces::Enter(const LevelData& car) {
    // Clears what an earlier race of the book may have left, so that this one is not taken for it.
    Hub::CollectionBookCurrentRivalRaceData = nullptr;
    // Has to come before `Begin` replaces the current car, or `TakeBack` would bring back the
    // race's car.
    Hub::CachedLevelData = currentLevel->GetCurrentLevelData();
    if (ShouldActLikeMainFunnel()) LeaveCustomerGarage();
    Begin(car);
}

void RivalRaces::EnterFromBook(CollectionBook::CollectionEntryPoint entryPoint, int levelId,
                               const RaceRivalData& race) {
    if (collectionBookRaceActive->Value()) return;  // a second tap
    // Only the address is kept, so the row has to outlive the race.
    Hub::CollectionBookCurrentRivalRaceData = &race;
    const LevelData* car = levelDatabase->GetLevelDataByID(entryPoint, levelId);
    if (!car) return;
    Hub::CollectionBookCurrentEntryPoint = entryPoint;
    Hub::CollectionBookCurrentLevelId = levelId;
    Hub::CachedLevelData = currentLevel->GetCurrentLevelData();
    if (customerGarageData->IsCustomerGarageActive()) LeaveCustomerGarage();
    colRaceId->SetValue(race.RaceFunnelId);
    collectionBookRaceActive->SetValue(true);  // from now on the current car is that of the book
    Begin(*car);
}

void RivalRaces::LeaveCustomerGarage() {
    Hub::LoadCustomerGarageAfterRivalRace = true;
    racesFromCustomerGarage->SetValue(true);  // should the game end before he is back
    levelMode->SetValue(LevelMode::MainFunnel);
}

void RivalRaces::Begin(const LevelData& car) {
    // The car, the entry screen and the mode are set before `BuildRace`, which starts the
    // building.
    currentLevel->SetCurrentLevelDataForRivalry(car);
    Hub::LoadParameterAssets();
    raceEntryScreen->SetValue(ScreenType::Idle);
    raceMode->SetValue(RaceMode::Rivalry);
    Hub::BuildRace();
}

void RivalRaces::ReturnToGarage() {
    RaceHub::RaceFinishedBool = true;  // nobody comes in any more
    collectionBookRaceActive->SetValue(false);
    // Reading the flag also clears it, so a second call does not switch the garage or save again.
    // A race begun elsewhere leaves the mode alone.
    if (std::exchange(Hub::LoadCustomerGarageAfterRivalRace, false)) {
        racesFromCustomerGarage->SetValue(false);
        levelMode->SetValue(LevelMode::CustomerGarage);
        SaveSystem::SaveCommonParameterAssets();
    }
}

void RivalRaces::TakeBack() {
    ReturnToGarage();
    // The garage is restored before the car, so that the car is set in the world it came from.
    if (Hub::CachedLevelData) currentLevel->SetCurrentLevelDataForRivalry(*Hub::CachedLevelData);
}

void RivalRaces::Leave() {
    TakeBack();
    Hub::StartIdleWithNewCar();
}

void RivalRaces::Abandon() {
    // Marks the race as finished and learns in one step whether it already was. A second call, or
    // one after the finish, does nothing more.
    if (std::exchange(RaceHub::RaceFinishedBool, true)) return;
    RaceHub::RaceStartedBool = false;
    RaceHub::RaceFinished();
    RaceHub::StopCarMovement = true;
    Leave();
}

bool RivalRaces::IsOpen(const RaceRivalData& race) const {
    // IDs below 1 name no car and are turned away before the lookup.
    return race.PlayerCarID >= 1 && currentLevel->IsLevelUnlocked(race.PlayerCarID);
}

std::optional<RivalClanMember> RivalRaces::NextOpponent() const {
    const RaceRivalData* race = rivalFunnel->GetAvailableFunnelData();
    return race ? Opponent(race->RaceTier, race->RaceFunnelId, race->Boss) : std::nullopt;
}

std::optional<RivalClanMember> RivalRaces::Opponent(CarTier tier, int funnelId, BossType boss) const {
    const RivalClanSpriteMapping* clan =
        carSpriteHolder->GetRivalClanSpriteMapping(carSpriteHolder->GetRivalClanTypeByTier(tier));
    // A boss needs no clan: without one he still appears, with a default colour. Ordinary members
    // can only come from the clan.
    if (boss != BossType::None)
        return RivalClanMember{std::string(NameOf(boss)), carSpriteHolder->GetBossSprite(boss),
                               clan ? clan->clanColor : Colour()};
    if (!clan || clan->clanMembers.empty()) return {};
    // Members take turns by race number. With 4 members, race 1 gets the first, race 4 the last
    // and race 5 the first again; numbers below 1 count as 1.
    return clan->clanMembers[static_cast<size_t>(std::max(funnelId, 1) - 1) % clan->clanMembers.size()];
}

}  // namespace Race::Rival
