/*
 * Checks what stands behind the steps of tuning: their prices in each world, the mark on the
 * garage button and the saving of completed steps. The tests write into the tables and lists of
 * the providers, switch worlds through flags and events of Hub, and then ask the same providers
 * again. Dungeon, weekend and main game share one current level, so what a call answers depends on
 * the world that is active at that moment.
 */
#include "GameTest.h"
#include "LiveEvent.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Tuning.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/ICarModificationProvider.h"
#include "core/interfaces/ICarTuningHolderProvider.h"
#include "core/parameters/GenericParameter.h"
#include "dungeon/DungeonRewards.h"
#include "garage/tuning/CarTuningSO.h"
#include "garage/tuning/TuningCostHolderSO.h"
#include "platform/storage/Preferences.h"
#include "publishing/RemoteValues.h"

namespace Hub = Managers::EventManager;
using Scriptables::TuningCostHolderSO;

namespace {

struct TuningTest : GameTest {
    // The reference below is set before this body runs, as members are initialised first, and it
    // is used for the whole test.
    TuningTest() { PlayToTheRoad(); }
    Interfaces::ICarModificationProvider& cars = Get<Interfaces::ICarModificationProvider>();
};

}  // namespace

TEST_F(TuningTest, EachPlaceHasItsPrices) {
    auto& costs = dynamic_cast<TuningCostHolderSO&>(Get<Interfaces::ITuningCostHolderProvider>());
    // The outer key is the level, the inner one the number of the step. Step 2 costs nothing,
    // which matters further down.
    costs.TuningCosts[1] = {{1, 10}, {2, 0}};
    costs.DungeonTuningCosts[1] = {{1, 20}};
    costs.EventTuningCosts[EventTypes::DubaiDeserts][1] = {{1, 30}};
    costs.EventTuningCosts[EventTypes::GermanAutobahn][1] = {{1, 40}};
    ActiveEventInstance event;
    // The event is handed over by its address, so the loop can change its type in place. It is a
    // local, so it must be taken back before the test ends.
    RunEvent(&event);
    // The dungeon goes before the weekend, so with both on the cost is 20. A weekend event without
    // a table of its own, like Milestone, falls back to 10, and an event type counts for nothing
    // while no weekend is loaded.
    const struct {
        bool dungeon, weekend;
        EventTypes event;
        double cost;
    } places[] = {{false, false, EventTypes::DubaiDeserts, 10},  {false, true, EventTypes::DubaiDeserts, 30},
                  {false, true, EventTypes::GermanAutobahn, 40}, {false, true, EventTypes::Milestone, 10},
                  {true, true, EventTypes::DubaiDeserts, 20},    {false, false, EventTypes::None, 10}};
    for (const auto& place : places) {
        Hub::DungeonModeActive = place.dungeon;
        Hub::WeekendEventLoaded = place.weekend;
        event.EventType = place.event;
        EXPECT_EQ(costs.GetCost(1, 1), place.cost);
    }
    // An unknown step or level costs 0, yet an unknown level must not offer a tuning as if it were
    // free.
    EXPECT_EQ(costs.GetCost(1, 9), 0);
    EXPECT_EQ(costs.GetCost(99, 1), 0);
    EXPECT_FALSE(costs.IsAnyTuningAvailable(99));

    // Without a wrench only the second step can be had.
    EXPECT_FALSE(costs.IsFirstTuningAvailable(1));
    EXPECT_TRUE(costs.IsAnyTuningAvailable(1));
    // The free step 2 was all that could be had. Once it is completed, step 1 at 10 is out of
    // reach and nothing is left.
    cars.GetSelectedCarTuningItems(*cars.GetCurrentLevelData())->TuningItemList[2].IsCompleted = true;
    EXPECT_FALSE(costs.IsAnyTuningAvailable(1));
    RunEvent(nullptr);
}

/// Each world counts its cars from 1. Here the player leaves it before the camera shows him the part.
TEST_F(TuningTest, ANewPartMarksTheGarageOfItsOwnWorld) {
    // Takes the step from the level that is current, so the same helper tunes the car of whichever
    // world is active.
    const auto tune = [this] {
        auto& steps = cars.GetSelectedCarTuningItems(*cars.GetCurrentLevelData())->TuningItemList;
        Hub::ApplyTuning(&*std::ranges::find(steps, CustomizationType::BodyPaint, &TuningItem::Type));
    };
    const auto isMarkedAfter = [this](double seconds) {
        Play(seconds);
        return World::FindObject("Idle/Panel/GarageButton/Dot") != nullptr;
    };
    Hub::DungeonModeActive = true;
    Hub::CleanLoadedScreens();
    Hub::BuildDungeon();
    Play(6);
    // No time is played before leaving, so the part belongs to the dungeon while the main garage
    // is what gets looked at next. It must not be marked.
    tune();
    LeaveDungeon();
    Hub::ExitDungeon();
    EXPECT_FALSE(isMarkedAfter(8));
    // The same with the main car: no mark in the weekend, but one on the return. Then the
    // weekend's own car is tuned, and its mark must wait until the weekend is entered again.
    tune();
    EnterWeekend();
    EXPECT_FALSE(isMarkedAfter(6));
    LeaveWeekend();
    EXPECT_TRUE(isMarkedAfter(8));
    EnterWeekend();
    Play(6);
    tune();
    LeaveWeekend();
    Play(8);
    EnterWeekend();
    EXPECT_TRUE(isMarkedAfter(6));
}

TEST_F(TuningTest, CompletedStepsAreKeptByTheirNumber) {
    const LevelData& level = *cars.GetCurrentLevelData();
    std::vector<TuningItem>& steps = cars.GetSelectedCarTuningItems(level)->TuningItemList;
    const auto completed = [&] {
        // Strings the numbers together in the order of the list, so steps 3 and 5 give "35".
        std::string ids;
        for (const TuningItem* step : cars.GetSelectedCarCompletedTuningItems(level))
            ids += std::to_string(step->ID);
        return ids;
    };
    const std::string key = "1L001_Variant1_Tuning";
    steps[3].IsCompleted = steps[5].IsCompleted = true;
    cars.SaveTuningData(level);
    // Cleared in memory only, so that loading has to bring it back from the save.
    steps[3].IsCompleted = false;
    cars.LoadTuningData(level);
    EXPECT_EQ(completed(), "35");
    // His group may become known only now, and have steps of its own; what he saves next is all that he has.
    CarTuningSO& tuning = *Get<Interfaces::ICarTuningHolderProvider>().GetCarTuning(level.CarType);
    // The copy is made before step 4 is completed, so its own flags say 3 and 5. That both groups
    // answer 345 shows that completion goes by the number of the step and not by the list.
    tuning.Tunings_ChestTierB = tuning.Tunings;
    steps[4].IsCompleted = true;
    cars.SaveTuningData(level);
    for (const char* group : {"CHESTTIER_A", "CHESTTIER_B"}) {
        Get<PipwhistleRemoteConfigs>().baseConfigs["chestTierAb"] = group;
        EXPECT_EQ(completed(), "345") << group;
    }

    std::string saved(Preferences::GetText(key));
    // The last completed entry belongs to step 5. Turned to "F" it must drop out, and 345 becomes
    // 34.
    saved.replace(saved.rfind("\"T\""), 3, "\"F\"");
    Preferences::Set(key, saved);
    cars.LoadTuningData(level);
    EXPECT_EQ(completed(), "34");
    // With no save at all, loading must clear the steps and not leave the earlier ones standing.
    Preferences::Delete(key);
    cars.LoadTuningData(level);
    EXPECT_EQ(completed(), "");
}
