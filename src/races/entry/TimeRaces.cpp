/*
 * Starts and ends races against the clock and keeps the wait between them. `Enter` remembers the
 * screen and the car before it builds the race; `Leave` restores the last active car, begins the
 * wait and builds the idle world. A bought race suspends the wait until `BeginCooldown` uses it
 * up.
 */
#include "races/entry/TimeRaces.h"

#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/save/SaveSystem.h"
#include "core/time/Stopwatch.h"
#include "core/vocabulary/Races.h"
#include "core/vocabulary/Screens.h"
#include "platform/injection/Installer.h"

namespace Hub = Managers::EventManager;
using StopwatchLib::IStopwatch;
using StopwatchLib::Stopwatch;

namespace Race {

INSTALLER(TimeRacesInstaller) { container.Bind<TimeRaces>().New<TimeRaces>(); }

namespace {
constexpr auto cooldownKey = "StopwatchMoneyRace";
}

void TimeRaces::Enter() {
    raceEntryScreen->SetValue(Hub::RecentMainScreen);
    Hub::CachedLevelData = currentLevel->GetCurrentLevelData();
    raceMode->SetValue(RaceMode::TimeAgainst);
    Hub::BuildRace();
}

void TimeRaces::Leave() {
    currentLevel->SetCurrentLevelIDToLastActiveCar();
    BeginCooldown();
    Hub::FetchAndBuildFromArcade();
}

void TimeRaces::BeginCooldown() {
    // Must come first: while a race is bought, `Cooldown` returns none, and a wait still running
    // would be started over.
    SetBought(false);
    if (!Cooldown()) Stopwatch::CreateSoon(cooldownKey, TimeSpan::FromSeconds(150));
}

void TimeRaces::BuyRace() { SetBought(true); }

void TimeRaces::SetBought(bool isBought) {
    moneyRaceBought->SetValue(isBought);
    // Saved at once, so that the purchase or its use outlasts the end of the game.
    Managers::SaveSystem::SaveCommonParameterAssets();
}

std::shared_ptr<IStopwatch> TimeRaces::Cooldown() const {
    if (moneyRaceBought->Value()) return nullptr;
    auto cooldown = Stopwatch::TryGet(cooldownKey);
    // A stopwatch that has expired counts as no wait, so callers need only check for null.
    return cooldown && !cooldown->IsExpired() ? cooldown : nullptr;
}

}  // namespace Race
