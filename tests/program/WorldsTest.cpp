/*
 * Sends the player of car 40 through races, the dungeon, the hall, a weekend event and other
 * garages, and checks that he gets back to the car he left. The fixture's constructor saves the
 * car number and restarts, so both tests begin on the road in a reloaded game. A visit leaves the
 * game on its way back; Arrive then brings up the idle screen, and Expect compares car, garage and
 * place with a Car. The steps share one running game and one clock, so a step begins where the
 * last one ended and their order matters.
 */
#include "LiveEvent.h"
#include "LongTimePlayer.h"
#include "Tuning.h"
#include "collection/CollectionBookFunnel.h"
#include "core/data/tables/rows/LevelData.h"
#include "core/data/tables/rows/Races.h"
#include "core/hub/events/Currencies.h"
#include "core/hub/events/Dungeon.h"
#include "core/hub/events/Garages.h"
#include "core/hub/events/LiveEvents.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Screens.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/IRivalFunnelDataProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/save/SaveSystem.h"
#include "core/time/Orrick.h"
#include "core/vocabulary/Levels.h"
#include "core/vocabulary/Races.h"
#include "core/vocabulary/Screens.h"
#include "driving/ICarContext.h"
#include "dungeon/DungeonRewards.h"
#include "hall/HallDoor.h"
#include "hall/world/ArcadeGarageCarPoint.h"
#include "platform/storage/Preferences.h"
#include "races/entry/RivalRaces.h"
#include "races/entry/TimeRaces.h"

namespace Hub = Managers::EventManager;
using OrrickSDK::Orrick;

namespace {

/// The player of the 40th customer's car goes everywhere, and back.
struct WorldsTest : LongTimePlayerTest {
    WorldsTest() {
        PlayToTheRoad();
        // The number has to be saved before Restart, or the restarted game would have nothing to
        // read it back from. The date is moved to a GermanAutobahn weekend before that too, since
        // both tests enter this event.
        Get<GenericParameter<int>>("CustomerGarageLevelID").SetValue(40);
        Managers::SaveSystem::SaveCommonParameterAssets();
        date = NextWeekendOf(EventTypes::GermanAutobahn, date);
        Restart();
        PlayToTheRoad();
        Arrive();
    }
    /// On the road, with nothing in the way.
    void Arrive() {
        Play(8);
        Hub::ChangeScreen(ScreenType::Idle);
        Play(1);
        // A failed ASSERT leaves just this method; the caller still goes on with its next step.
        ASSERT_TRUE(Hub::GameStarted);
    }
    void Press(const std::string& button) {
        EXPECT_TRUE(Taps::Press(Find(button))) << button;
        Play(2);
    }

    static void CompleteCar() {
        CompleteTuning();
        Hub::OnPanelChanged(PanelType::Upgrade);
    }

    /// What he has to find wherever he comes from.
    struct Car {
        int number;
        std::string model, garage;
    };
    // Has to be called on the idle screen and ends there again, after a trip through the car's
    // garage. The model is compared on the road and once more with the garage open, so a garage
    // that swaps the car is noticed.
    void Expect(const Car& car) {
        const auto shown = [] { return Get<Mechanic::Car::ICarContext>("Player").Car->name; };
        EXPECT_EQ(Get<Interfaces::ICurrentLevelProvider>().GetCurrentLevelID(), car.number);
        EXPECT_EQ(shown(), car.model + "(Clone)");
        EXPECT_TRUE(World::FindObject("Idle/Panel/TuningButton/Open"));
        // The garage's name decides what is expected: with "EventGarage" the race button must be
        // missing and gamePlace must be "germanEvent"; with "Garage" or "CustomerGarage" the
        // button is there and the place is "idle".
        const bool isAtHome = car.garage != "EventGarage";
        EXPECT_EQ(World::FindObject("Idle/Panel/RaceButton") != nullptr, isAtHome);
        EXPECT_EQ(Get<GenericParameter<std::string>>("gamePlace").Value(), isAtHome ? "idle" : "germanEvent");
        Press("Idle/Panel/GarageButton");
        EXPECT_EQ(TextOf(car.garage + "/Panel/Card/Name"), "CAR " + std::to_string(car.number));
        EXPECT_FALSE(World::FindObject(car.garage + "/Panel/Card/Locked"));
        // Of the cars used here this concerns 40 and 41; for car 1 the league isn't looked at.
        if (car.number > 24) EXPECT_EQ(TextOf(car.garage + "/Panel/Card/League"), "MASTER LEAGUE");
        EXPECT_EQ(shown(), car.model + "(Clone)");
        Press(car.garage + "/Panel/Drive");
        Arrive();
    }

    void EnterTheWeekend() {
        Hub::ChangeScreen(ScreenType::EventPopup);
        Play(1);
        Press("EventPopup/Panel/Column/Footer/WeekendFooter(Clone)/Enter");
        Arrive();
    }

    // Where he can go from any of them.

    void RaceForMoney() {
        // No time is played after Leave, so the caller has to Arrive before it looks at anything.
        // The same holds for the visits to the ladder and the book.
        Get<Race::TimeRaces>().Enter();
        Play(8);
        Get<Race::TimeRaces>().Leave();
    }
    // Kept apart from the leaving, so that a test can look at parameters during the race or let
    // the weekend end in the middle of it.
    void BeginRaceOnTheLadder() {
        auto& races = Get<Race::Rival::RivalRaces>();
        races.Enter(*races.RaceCar());
        Play(8);
    }
    void RaceOnTheLadder() {
        BeginRaceOnTheLadder();
        Get<Race::Rival::RivalRaces>().Leave();
    }
    void BeginRaceFromTheBook() {
        using CollectionBook::CollectionEntryPoint;
        const auto& book = Get<CollectionBook::CollectionBookFunnel>();
        auto& races = Get<Race::Rival::RivalRaces>();
        // Takes the first rival of level 5 without a check, so the book must have at least one
        // there.
        races.EnterFromBook(
            CollectionEntryPoint::MainFunnel, 5,
            book.GetDataForEntryPoint(CollectionEntryPoint::MainFunnel).GetRivalsForLevel(5)[0]);
        Play(8);
        EXPECT_EQ(Get<Interfaces::ICurrentLevelProvider>().GetWorld(), GameWorld::CollectionBook);
    }
    void RaceFromTheBook() {
        BeginRaceFromTheBook();
        Get<Race::Rival::RivalRaces>().Leave();
    }
    void EnterTheDungeon() {
        // A key is added on each visit, so that a round with several visits doesn't depend on keys
        // left over.
        Hub::AddDungeonKey(1);
        Hub::ChangeScreen(ScreenType::DungeonMenu);
        Play(1);
        Press("DungeonMenu/Panel/Enter");
        Play(6);
        EXPECT_EQ(Get<Interfaces::ICurrentLevelProvider>().GetWorld(), GameWorld::Dungeon);
    }
    /// It waits under its cover.
    void LookAtTheNextCar() {
        // Stops in the garage with the unlock flag still set. The midnight test needs this state,
        // to see that the way home clears it.
        CompleteCar();
        Press("Idle/Panel/TuningButton/NextCar");
        EXPECT_TRUE(Hub::GarageOpenedForUnlock);
    }
    void VisitTheDungeon() {
        EnterTheDungeon();
        LeaveDungeon();
        Hub::ExitDungeon();
    }
    void VisitTheHall() {
        Get<HallDoor>().Enter();
        Play(8);
        // The expected model comes from the level that the game reports in the hall, not from the
        // Car of the round: "PC_", the name of its type, then "(Clone)".
        const LevelData& car = *Get<Interfaces::ICurrentLevelProvider>().GetCurrentLevelData();
        EXPECT_EQ(Get<Mechanic::Car::ICarContext>("Player").Car->name,
                  "PC_" + std::string(NameOf(car.CarType)) + "(Clone)");
        Hub::ChangeScreen(ScreenType::Hall);
        Play(1);
        Press("Hall/Panel/Road");
    }
    /// With another car than he came with.
    void RaceFromTheHall() {
        Get<HallDoor>().Enter();
        Play(8);
        // The result of the search is used at once, so the hall must have a stand for level 3.
        // That level differs from 40, which lets the test see whether the borrowed car sticks.
        const auto stands = World::FindAll<ArcadeGarageCarPoint>();
        (*std::ranges::find(stands, 3, &ArcadeGarageCarPoint::LevelID))->Select();
        Play(2);
        Press("HallCar/Panel/Race");
        RaceForMoney();
    }
    void GoRoundFrom(const Car& car) {
        const struct {
            const char* name;
            void (WorldsTest::*visit)();
        } ways[] = {{"a race for money", &WorldsTest::RaceForMoney},
                    {"the ladder", &WorldsTest::RaceOnTheLadder},
                    {"the book", &WorldsTest::RaceFromTheBook},
                    {"the dungeon", &WorldsTest::VisitTheDungeon},
                    {"the hall", &WorldsTest::VisitTheHall}};
        Expect(car);
        for (const auto& [name, visit] : ways) {
            // These two ways are left out during the weekend, where the ladder, the book and the
            // dungeon remain. Expect thus runs four times from "EventGarage" and six times from
            // another garage, counting the one before the first visit.
            const bool isAtHome = visit == &WorldsTest::RaceForMoney || visit == &WorldsTest::VisitTheHall;
            if (isAtHome && car.garage == "EventGarage") continue;
            SCOPED_TRACE(car.model + ", back from " + name);
            (this->*visit)();
            Arrive();
            Expect(car);
        }
    }
};

TEST_F(WorldsTest, WhoComesBackFindsHisCarAndTheWayOn) {
    const Car customers{40, "PC_L007", "CustomerGarage"};
    GoRoundFrom(customers);
    // A reference to the live parameter, while the next line keeps a copy: after a race with car 3
    // from the hall both must still agree.
    const auto& ownCar = Get<GenericParameter<int>>("CurrentLevelID");
    const int before = ownCar.Value();
    RaceFromTheHall();
    Arrive();
    Expect(customers);
    EXPECT_EQ(ownCar.Value(), before);
    Get<HallDoor>().Enter();
    Play(8);
    Restart();  // he left the game there
    PlayToTheRoad();
    Arrive();
    Expect(customers);

    EnterTheWeekend();
    GoRoundFrom({1, "EC_E001", "EventGarage"});
    // A complete event car counts as unlocked in the book, yet the event's garage goes on showing
    // car 1.
    CompleteCar();
    EXPECT_TRUE(Get<CollectionBook::CollectionBookFunnel>().IsLevelUnlocked(
        CollectionBook::CollectionEntryPoint::EventGermanAutobahn, 1));
    Press("Idle/Panel/GarageButton");
    EXPECT_EQ(TextOf("EventGarage/Panel/Card/Name"), "CAR 1");
    EXPECT_TRUE(World::FindObject("EventGarage/Panel/Leave"));
    Press("EventGarage/Panel/Drive");
    Arrive();
    // The flag is taken down by hand before the exit is announced, and the customer's car must be
    // back without any change of date.
    Hub::WeekendEventLoaded = false;
    Hub::ExitWeekendEvent();
    Arrive();
    Expect(customers);

    // Remembered in the customer's garage and compared after a stay in another one, so that a
    // change of garage can't alter what is earned offline.
    const float whileAway = Get<Interfaces::IGameSettingsProvider>().GetOfflineEarningMultiplier();
    Press("Idle/Panel/GarageButton");
    Press("CustomerGarage/Panel/Garages/Open");
    // The list is used by position: the first entry leads to "Garage", and the fourth, further
    // down, back to "CustomerGarage".
    Taps::Press(*Find("CustomerGarage/Panel/Garages/List").Children()[0]);
    Play(5);
    Press("Garage/Panel/Drive");
    Arrive();
    GoRoundFrom({1, "PC_L001", "Garage"});
    Press("Idle/Panel/GarageButton");
    Press("Garage/Panel/Garages/Open");
    Taps::Press(*Find("Garage/Panel/Garages/List").Children()[3]);
    Play(5);
    Press("CustomerGarage/Panel/Drive");
    Arrive();
    Expect(customers);
    EXPECT_EQ(Get<Interfaces::IGameSettingsProvider>().GetOfflineEarningMultiplier(), whileAway);
    // Not the same number as the level: car 40 is in play, yet 24 is expected here, on the ladder
    // as well as in the dungeon.
    const auto& carTold = Get<GenericParameter<int>>("carID");
    BeginRaceOnTheLadder();
    EXPECT_EQ(carTold.Value(), 24);  // not the old one
    Get<Race::Rival::RivalRaces>().Leave();
    Arrive();
    EnterTheDungeon();
    EXPECT_EQ(carTold.Value(), 24);
    LeaveDungeon();
    Hub::ExitDungeon();
    Arrive();

    CompleteCar();
    Press("Idle/Panel/TuningButton/NextCar");
    Play(3);
    Press("CustomerGarage/Panel/Unlock");
    Play(5);  // it drives by itself
    Arrive();
    Expect({41, "PC_M004", "CustomerGarage"});
    // After the unlock, stored keys of this garage have to name car 41; one still naming car 40
    // fails here.
    for (const std::string& key : Preferences::KeysWith("_CustomerGarage_"))
        EXPECT_NE(key.find("_CustomerGarage_41"), key.npos) << key;  // nobody comes back to the others
}

TEST_F(WorldsTest, MidnightBringsHimHomeFromWhereverAWeekendHasLedHim) {
    // The four visits run in one game, a week apart, and stop halfway, so that the date changes
    // during a race, in the dungeon or before a covered car.
    for (void (WorldsTest::*visit)() : {&WorldsTest::BeginRaceOnTheLadder, &WorldsTest::BeginRaceFromTheBook,
                                        &WorldsTest::EnterTheDungeon, &WorldsTest::LookAtTheNextCar}) {
        EnterTheWeekend();
        (this->*visit)();
        // Read before the date moves, since it decides the rest of the round: in the dungeon the
        // weekend stays loaded until he has left, elsewhere it must be gone after eight seconds.
        const bool isInDungeon = Hub::DungeonModeActive;
        if (isInDungeon) Hub::ChangeScreen(ScreenType::DungeonRewards);
        Orrick::AddDay(2);
        Play(8);
        EXPECT_EQ(Hub::WeekendEventLoaded, isInDungeon);
        if (isInDungeon) {
            EXPECT_TRUE(World::FindObject("DungeonRewards")) << "he would be given all again";
            LeaveDungeon();
            Hub::ExitDungeon();
            Play(8);
        }
        Arrive();
        EXPECT_FALSE(Hub::GarageOpenedForUnlock) << "the garage's camera would rest";
        Expect({40, "PC_L007", "CustomerGarage"});
        // Two days before and five now make seven, so the next round starts on the same day of the
        // week, with the event open again.
        Orrick::AddDay(5);
        Arrive();
    }
}

}  // namespace
