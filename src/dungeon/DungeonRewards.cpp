/*
 * Holds the steps shared by the ways in which a dungeon level can pay and end. A saved mark
 * bridges the time between giving the rewards of a run and claiming them, so the level can still
 * be completed at the next start.
 */
#include "dungeon/DungeonRewards.h"

#include "core/hub/events/Currencies.h"
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/Screens.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Screens.h"

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;

void OpenDungeonRewards(const Interfaces::IDungeonDataProvider& dungeonData,
                        UI::Dungeon::GivenRewardType type) {
    // The items are drawn once, here, and the event carries them to the screen for display.
    const auto items = Hub::OpenDungeonChest(dungeonData.GetDungeonRewardData());
    Hub::ChangeScreen(ScreenType::DungeonRewards);  // it listens from now on
    Hub::OpenDungeonRewards(items, type);
}

namespace {
constexpr const char* givenKey = "DungeonRewardsGiven";
}

void NoteRewardsGiven() { SaveSystem::Save(givenKey, true); }

void CompleteRewardedLevel(Interfaces::IDungeonDataProvider& dungeonData) {
    if (!SaveSystem::Has(givenKey)) return;
    // The mark goes first, so a second call returns early and can't complete another level or
    // spend another key.
    SaveSystem::Delete(givenKey);
    dungeonData.CompleteDungeonLevel();
    Hub::SpendDungeonKey(1);
}

void LeaveDungeon() {
    Hub::DungeonModeActive = false;
    Hub::CleanLoadedScreens();
}
