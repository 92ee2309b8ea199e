/*
 * Pays for two things, a car in the hall and a level of the dungeon, while KilledAnywhere watches
 * over what is paid and what is got. What comes before Begin is preparation. After it a test does
 * the paying act, goes on with PlayOn, and hands ExpectAllOrNothing a lambda that puts the state
 * concerned into one string.
 */
#include <fmt/format.h>

#include "KilledAnywhere.h"
#include "SeasonedPlayer.h"
#include "Tuning.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/InventoryEventManager.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/Hall.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tutorials.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Screens.h"
#include "core/vocabulary/Tutorials.h"
#include "hall/HallDoor.h"
#include "hall/world/ArcadeGarageCarPoint.h"

namespace Hub = Managers::EventManager;
using InventorySystem::InventoryEventManager;

namespace {

template <class T>
T Value(const char* parameter) {
    return Get<GenericParameter<T>>(parameter).Value();
}

struct KilledPaymentTest : KilledAnywhere<SeasonedPlayerTest> {
    void EnterHall() {
        Get<HallDoor>().Enter();
        Play(5);
        if (Hub::RecentPopupScreen == ScreenType::HallWelcome) Press("HallWelcome/Panel/Claim");
        // A failed ASSERT leaves just this helper: the test that called it goes on, with the
        // failure recorded.
        ASSERT_EQ(Hub::RecentMainScreen, ScreenType::Hall);
    }
    static ArcadeGarageCarPoint& Stand(int car) {
        for (ArcadeGarageCarPoint* stand : World::FindAll<ArcadeGarageCarPoint>())
            if (stand->LevelID == car) return *stand;
        // A reference can't be null, so a missing stand ends the test with an exception.
        throw std::runtime_error("no such stand");
    }
};

TEST_F(KilledPaymentTest, ACarThatIsUnlockedWhereItStands) {
    CompleteTuning();
    EnterHall();
    Begin();
    Stand(2).Unlock();
    PlayOn(5);
    ExpectAllOrNothing([] {
        // Price and gain stand in one text, so wrenches that are gone without a car, or the
        // reverse, make a text of their own.
        return fmt::format("{} wrenches, {} cars, rewards {}", Hub::GetWrenchCount(),
                           Get<Interfaces::ICurrentLevelProvider>().GetReachedMaxLevelID(),
                           Hub::IsScreenActive(ScreenType::LevelRewards));
    });
}

TEST_F(KilledPaymentTest, ALevelOfTheDungeon) {
    Hub::CompleteSpesificTutorial(TutorialType::DungeonInsideInfo);
    Play(3);
    Hub::ChangeScreen(ScreenType::DungeonMenu);
    Play(0.5);
    Press("DungeonMenu/Panel/Enter");
    Play(6);
    CompleteTuning();
    // With 60 seconds remaining this plays 54, so that Begin comes shortly before the dungeon's
    // time is up.
    Play(Hub::GetRemainingDungeonDuration() - 6);
    Begin();
    PlayOn(5);
    EXPECT_TRUE(Taps::Press("DungeonRewards/Panel/Claim"));
    PlayOn(6);
    ExpectAllOrNothing([] {
        return fmt::format("{} keys, {} things, level {}", Hub::GetTotalDungeonKeyAmount(),
                           InventoryEventManager::GetPlayerInventory().size(),
                           Value<int>("CurrentDungeonLevelID"));
    });
}

}  // namespace
