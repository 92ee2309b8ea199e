#include "dungeon/DungeonRewards.h"

#include "core/hub/events/Dungeon.h"
#include "core/hub/events/Screens.h"
#include "core/vocabulary/Screens.h"

namespace Hub = Managers::EventManager;

void OpenDungeonRewards(const Interfaces::IDungeonDataProvider& dungeonData,
                        UI::Dungeon::GivenRewardType type) {
    const auto items = Hub::OpenDungeonChest(dungeonData.GetDungeonRewardData());
    Hub::ChangeScreen(ScreenType::DungeonRewards);  // it listens from now on
    Hub::OpenDungeonRewards(items, type);
}

void LeaveDungeon() {
    Hub::DungeonModeActive = false;
    Hub::CleanLoadedScreens();
}
