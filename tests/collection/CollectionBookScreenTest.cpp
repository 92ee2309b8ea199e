/*
 * Checks the collection book from its races to its rewards. Entering a race from the book puts the
 * player in another car, and the car and level mode from before must come back whether he leaves
 * or the game is killed. Rewards are claimed by tapping buttons twice and comparing what the
 * player owns. Progress is set through named parameters and completed races, so a test can start
 * where it needs to.
 */
#include "GameTest.h"
#include "collection/CollectionBookFunnel.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/hub/RaceEventManager.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/Races.h"
#include "core/hub/events/Screens.h"
#include "core/interfaces/IChestManager.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/ICustomerGarageDataProvider.h"
#include "core/vocabulary/Levels.h"
#include "core/vocabulary/Screens.h"
#include "platform/injection/Container.h"
#include "races/entry/RivalRaces.h"
#include "startup/world/GameBuilder.h"
#include "startup/world/RoadBuilder.h"
#include "startup/world/TrafficBuilder.h"

using namespace CollectionBook;
using enum CollectionEntryPoint;
namespace Hub = Managers::EventManager;
using RaceHub = RaceMechanics::Scripts::Managers::EventManager;

namespace {

struct CollectionBookScreenTest : GameTest {
    CollectionBookScreenTest() { PlayToTheRoad(); }
    static CollectionBookFunnel& Book() { return *Container::Root().Find<CollectionBookFunnel>(); }
    template <class T>
    static GenericParameter<T>& Parameter(const char* name) {
        // Several parameters share one type, so the name tells them apart. The result is used
        // unchecked, so the name must exist.
        return *Container::Root().Find<GenericParameter<T>>(name);
    }
    static CarType CurrentCar() {
        return Container::Root().Find<Interfaces::ICurrentLevelProvider>()->GetCurrentLevelData()->CarType;
    }
    void Open() {
        Hub::ChangeScreen(ScreenType::CollectionBookScreen);
        Play(1);
    }
    static void Win(CollectionEntryPoint place, int first, int last) {
        // Both ends count, and each rival of a car is marked, so the car is complete.
        for (int car = first; car <= last; car++)
            for (const RaceRivalData& race : Book().GetDataForEntryPoint(place).GetRivalsForLevel(car))
                Book().MarkRaceCompleted(place, car, race.RaceFunnelId);
    }
};

const std::string content = "CollectionBookScreen/Panel/List/Content/";

TEST_F(CollectionBookScreenTest, WhoLeavesARaceIsBackInHisCarAndHisGarage) {
    struct Case {
        CollectionEntryPoint place;
        int car;
        bool fromCustomers, isKilled;
    };
    // The cases share one game: what one leaves behind, such as the customer garage, is where the
    // next one starts.
    for (const Case& test : {Case{MainFunnel, 2, false, true}, Case{EventTokyoStreets, 2, false, false},
                             Case{Dungeon, 3, false, true}, Case{MainFunnel, 5, true, false},
                             Case{EventTokyoStreets, 1, true, true}}) {
        SCOPED_TRACE(NameOf(test.place));
        // The last case finds the player still with the customers, so joining is skipped.
        if (test.fromCustomers && Parameter<LevelMode>("LevelMode").Value() != LevelMode::CustomerGarage) {
            for (const char* level : {"ReachedMaxLevelID", "CurrentLevelID", "LastSelectedActiveCarID"})
                Parameter<int>(level).SetValue(24);
            auto& customers = *Container::Root().Find<Interfaces::ICustomerGarageDataProvider>();
            customers.UnlockCustomerGarage();
            customers.JoinCustomerGarage();
        }
        const CarType before = CurrentCar();
        const LevelMode mode = Parameter<LevelMode>("LevelMode").Value();
        auto& races = *Container::Root().Find<Race::Rival::RivalRaces>();
        const RaceRivalData& race = Book().GetDataForEntryPoint(test.place).GetRivalsForLevel(test.car)[0];
        // May still be true from the case before, which would end the wait below at once.
        RaceHub::RaceStartedBool = false;
        // The second call follows before any time has passed, and must not take the race car for
        // the one to return to.
        for (int tap = 0; tap < 2; tap++) races.EnterFromBook(test.place, test.car, race);
        for (int i = 0; !RaceHub::RaceStartedBool && i < 100; i++) Play(0.1);
        EXPECT_TRUE(RaceHub::RaceStartedBool);
        EXPECT_NE(CurrentCar(), before);
        if (test.isKilled) {
            Restart();
            PlayToTheRoad();
        } else {
            races.Leave();
            Play(5);
        }
        EXPECT_EQ(CurrentCar(), before);
        EXPECT_EQ(Parameter<LevelMode>("LevelMode").Value(), mode);
    }
}

TEST_F(CollectionBookScreenTest, WhoseRaceCannotBeBuiltIsBackInHisCar) {
    const CarType before = CurrentCar();
    auto& races = *Container::Root().Find<Race::Rival::RivalRaces>();
    const auto enter = [&] {
        races.EnterFromBook(Dungeon, 3, Book().GetDataForEntryPoint(Dungeon).GetRivalsForLevel(3)[0]);
    };
    auto& builder = *World::Find<GameBuilder>();
    const auto fail = [&](const auto& build) {
        LogCapture log;
        // Without its road builder the game cannot finish building, which gives the error waited
        // for below.
        const Ref<RoadBuilder> roadBuilder = std::exchange(builder.roadBuilder, nullptr);
        build();
        for (int i = 0; !log.Count("", LogLevel::Error) && i < 100; i++) Play(0.1);
        // Put back before playing on, because the way home has to be built as well and must add no
        // second error.
        builder.roadBuilder = roadBuilder;
        Play(5);
        EXPECT_EQ(log.Count("", LogLevel::Error), 1);
        EXPECT_TRUE(Hub::GameStarted);
    };
    fail(enter);
    EXPECT_EQ(CurrentCar(), before);

    // Midnight brings him home from a weekend's race, to another car than he came with.
    enter();
    Play(8);
    // Chosen during the race, so the way home leads to car 2 and not to the car he came with.
    Parameter<int>("LastSelectedActiveCarID").SetValue(2);
    fail([&] {
        races.ReturnToGarage();
        Hub::ExitWeekendEvent();
    });
    EXPECT_EQ(Parameter<int>("CurrentLevelID").Value(), 2);
}

TEST_F(CollectionBookScreenTest, EachRewardIsPaidOnce) {
    Parameter<int>("ReachedMaxLevelID").SetValue(9);
    // Completes cars 1 to 8, which makes both the garage and a car in it claimable.
    Win(MainFunnel, 1, 8);
    Open();
    const std::string garage = content + "Garage1/Header/Claim",
                      car = content + "Garage1/Cars/Car(Clone)/Claim";
    const double before = Hub::GetHardCurrency();
    for (int tap = 0; tap < 2; tap++) {
        Taps::Press(garage);
        Taps::Press(car);
    }
    // 85 is the sum of both claims, so a second payment of either would show.
    EXPECT_EQ(Hub::GetHardCurrency(), before + 85);
    Restart();
    PlayToTheRoad();
    Open();
    // The claims are saved: after a restart the same taps pay nothing.
    Taps::Press(garage);
    Taps::Press(car);
    EXPECT_EQ(Hub::GetHardCurrency(), before + 85);
}

TEST_F(CollectionBookScreenTest, TheWholeBookGivesAllItsRewardsAtOnce) {
    Book().SetTestAllRacesCompleted(true);
    Open();
    const double gold = Hub::GetHardCurrency(), bolts = Hub::GetUpgradeCurrency();
    const int chests = Container::Root().Find<ChestSystem::IChestManager>()->GetChestCount();
    // The second tap, 3 s after the first, must add nothing to the 500 gold, 500 bolts and one
    // chest.
    for (int tap = 0; tap < 2; tap++) {
        Taps::Press("CollectionBookScreen/Panel/All/Claim");
        Play(3);
    }
    EXPECT_EQ(Hub::GetHardCurrency(), gold + 500);
    EXPECT_EQ(Hub::GetUpgradeCurrency(), bolts + 500);
    EXPECT_EQ(Container::Root().Find<ChestSystem::IChestManager>()->GetChestCount(), chests + 1);
}

TEST_F(CollectionBookScreenTest, TheChosenCarRacesNextAndAWinLeadsBackToTheBook) {
    Parameter<int>("ReachedMaxLevelID").SetValue(4);
    Win(MainFunnel, 1, 1);
    Open();
    RaceHub::RaceStartedBool = false;
    EXPECT_TRUE(Taps::Press("CollectionBookScreen/Panel/Race"));
    for (int i = 0; !RaceHub::RaceStartedBool && i < 100; i++) Play(0.1);
    EXPECT_TRUE(RaceHub::RaceStartedBool);
    // Car 1 is complete, so the race offered is the one for car 2.
    EXPECT_EQ(Hub::CollectionBookCurrentLevelId, 2);
    EXPECT_FALSE(World::FindObject("CollectionBookScreen/Panel/Race"));

    // Set by hand instead of driving to a win, so that leaving the race leads back to the book.
    Parameter<bool>("RivalRaceCompleteAnimation").SetValue(true);
    Container::Root().Find<Race::Rival::RivalRaces>()->Leave();
    Play(5);
    EXPECT_TRUE(World::FindObject("CollectionBookScreen/Panel/Race"));
}

}  // namespace
