/*
 * Plays through the rival ladder by way of its data provider alone, with no screen open. A test
 * marks races as won, then asks the provider which races it would show, which reward is owed and
 * which race is next. Progress lives in the save, so each step builds on the ones before it and
 * their order matters. The weekend tests reuse the same helpers, but write their progress under
 * the key of the current event.
 */
#include "GameTest.h"
#include "core/data/ActiveEventInstance.h"
#include "core/data/events/WeekendEventSerializedData.h"
#include "core/data/levels/LevelLists.h"
#include "core/data/levels/RivalRaces.h"
#include "core/hub/events/LiveEvents.h"
#include "core/interfaces/ICurrentEventProvider.h"
#include "core/interfaces/IRivalFunnelDataProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/save/SaveSystem.h"

namespace Hub = Managers::EventManager;
using Managers::SaveSystem;

namespace {

auto& Rivals() { return Get<Race::RivalFunnel::Interface::IRivalFunnelDataProvider>(); }

struct RivalFunnelTest : GameTest {
    RivalFunnelTest() { PlayToTheRoad(); }

    static void SetMode(LevelMode mode) { Get<GenericParameter<LevelMode>>("LevelMode").SetValue(mode); }
    /// As a won race does.
    static void Win(int races, LevelMode mode = LevelMode::MainFunnel) {
        for (; races > 0; races--) {
            // The provider gives null once no race is left, so asking for more wins than remain
            // fails here.
            const RaceRivalData* race = Rivals().GetAvailableFunnelData();
            ASSERT_TRUE(race);
            race->MarkAsCompleted(GarageOf(race->PlayerCarID) + 1, mode);
        }
    }
    static int Give() {
        // The pending reward stays pending until it is marked as given. With nothing owed this is
        // -1, which is passed on all the same.
        const int reward = Rivals().CheckForPendingCompletionReward();
        Rivals().MarkRewardAsGiven(reward);
        return reward;
    }
    static int FirstShown() { return Rivals().GetRivalFunnelUIData().at(0).FunnelId; }
    // One letter for each race shown, the first of its state's name: two won races of sixteen read
    // as "CCA" and thirteen times "L".
    static std::string States() {
        std::string states;
        for (const auto& race : Rivals().GetRivalFunnelUIData())
            states += NameOf(race.ItemState).substr(0, 1);
        return states;
    }
};

TEST_F(RivalFunnelTest, ItGoesFromGarageToGarageAndThenToTheCustomers) {
    EXPECT_EQ(Give(), -1);
    EXPECT_EQ(States(), "ALLLLLLLLLLLLLLL");
    EXPECT_EQ(Rivals().GetRaceFunnelId(), 1);
    Win(2);
    EXPECT_EQ(States(), "CCALLLLLLLLLLLLL");
    EXPECT_TRUE(Rivals().RaceCompleted(2));
    EXPECT_EQ(Rivals().CompletedRaceCount(), 2);

    // 2 + 13 makes 15 wins, one short of the sixteen of a garage, so nothing is owed until the
    // next.
    Win(13);
    EXPECT_EQ(Give(), -1);
    Win(1);
    EXPECT_EQ(FirstShown(), 17);
    EXPECT_EQ(Rivals().CheckForPendingCompletionReward(), 1);
    EXPECT_EQ(Give(), 1);
    EXPECT_EQ(Give(), -1);

    SetMode(LevelMode::CustomerGarage);  // he goes there before the main ladder is won
    EXPECT_TRUE(Rivals().ShouldUseMainFunnelInsteadOfCustomerGarage());
    EXPECT_EQ(Rivals().GetCustomerGarageLeagueIndex(), -1);
    EXPECT_EQ(FirstShown(), 17);
    // Races 17 to 48, which finishes the main ladder and opens the other one.
    Win(32);
    EXPECT_EQ(Rivals().GetVisualGarageIDForCustomerGarage(20), 1);
    EXPECT_EQ(FirstShown(), 1);
    EXPECT_EQ(States(), "ALLLLLLL");
    EXPECT_EQ(Give(), 2);  // what the main ladder owes him
    EXPECT_EQ(Give(), 3);
    EXPECT_EQ(Give(), -1);
    // Two leagues of eight at once, hence index 2 and two rewards waiting.
    Win(16, LevelMode::CustomerGarage);
    EXPECT_EQ(FirstShown(), 17);
    EXPECT_EQ(Rivals().GetCustomerGarageLeagueIndex(), 2);
    EXPECT_EQ(Give(), 5);  // the last league first
    EXPECT_EQ(Give(), 4);
    Win(8, LevelMode::CustomerGarage);
    EXPECT_EQ(States(), "CCCCCCCC");
    EXPECT_EQ(Give(), 6);
    EXPECT_FALSE(Rivals().GetAvailableFunnelData());
    EXPECT_EQ(Rivals().GetCurrentRaceDistance(), 1000);

    SetMode(LevelMode::MainFunnel);
    EXPECT_EQ(FirstShown(), 33);
    EXPECT_EQ(Give(), -1);
}

struct WeekendRivalsTest : RivalFunnelTest {
    WeekendRivalsTest() {
        // The base class has already started a game, so it must end before the date can change.
        End();
        date = DateTime(2026, 3, 7, 12);  // a Saturday
        Start();
        PlayToTheRoad();
        Hub::WeekendEventLoaded = true;
    }
    static std::string Key() {
        return Get<Events::Interface::ICurrentEventProvider>().GetCurrentEventInstance()->UniqueKey;
    }
};

TEST_F(WeekendRivalsTest, EachEventHasRivalsAndARewardOfItsOwn) {
    EXPECT_EQ(States(), "ALLLLL");
    for (int race = 1; race <= 6; race++) {
        EXPECT_EQ(Give(), -1);
        EXPECT_EQ(Rivals().GetRaceFunnelId(), race);
        // Loaded and saved anew for each race, since the provider takes its answers from what is
        // saved.
        auto progress = SaveSystem::Load<WeekendEventSerializedData>(Key());
        progress.CompleteRivalFunnel(race);
        SaveSystem::Save(Key(), progress);
    }
    EXPECT_EQ(States(), "CCCCCC");
    EXPECT_EQ(Rivals().CompletedRaceCount(), 6);
    EXPECT_EQ(Rivals().GetRaceFunnelId(), -1);
    EXPECT_EQ(Give(), 7);
    EXPECT_EQ(Give(), -1);

    SaveSystem::Delete(Key());  // its data is gone
    EXPECT_FALSE(Rivals().GetAvailableFunnelData());
    EXPECT_EQ(Give(), -1);
}

}  // namespace
