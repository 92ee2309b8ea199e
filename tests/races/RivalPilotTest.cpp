/*
 * Tests rival races that run on the main road, where the rival is a car beside the player's and
 * its progress is kept in shared parameters. Some tests put the rival on the road themselves and
 * raise the race events by hand; others let the game builder set up the whole race. Distances come
 * from the path followers of the two cars, and the pilot's decisions are read from its throttle
 * and the power of its car. The last test builds a race against the clock, which has no rival at
 * all.
 */
#include <cmath>

#include "GameTest.h"
#include "core/hub/events/OpenScreens.h"
#include "core/hub/events/Races.h"
#include "core/interfaces/ICurrentLevelProvider.h"
#include "core/interfaces/IRivalFunnelDataProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Races.h"
#include "core/vocabulary/Screens.h"
#include "driving/ICarContext.h"
#include "driving/ICarParameterProvider.h"
#include "driving/path/PathFollower.h"
#include "races/entry/RivalRaces.h"
#include "races/road/RivalStamina.h"
#include "startup/world/GameBuilder.h"
#include "startup/world/TrafficBuilder.h"

namespace Hub = Managers::EventManager;

namespace {

// On the main road, where the settings don't send him.
TEST_F(GameTest, ARivalHurriesAfterThePlayerAndThenLetsHimGo) {
    PlayToTheRoad();
    auto& throttle = Get<GenericParameter<bool>>("RivalThrottleInput");
    auto& progress = Get<GenericParameter<float>>("RivalRaceProgress");
    Mechanic::Path::PathFollower& player = *Get<Mechanic::Car::ICarContext>("Player").PathFollower;
    // The car comes asynchronously and nobody waits for the result, so half a second is played
    // before it is looked up.
    World::Find<TrafficBuilder>()->CreateRivalCar().Forget();
    Play(0.5);
    auto& place = *Get<Mechanic::Car::ICarContext>("Rival").PathFollower;
    auto& car = *place.GetComponent<Mechanic::Car::ICarParameterProvider>();
    // Puts the player the given metres ahead of the rival, or behind him if negative. With the
    // player at 100, the rival at 120 and 51 asked for, he is moved by 51 - 100 + 120 = 71, to
    // 171.
    const auto lead = [&](double metres) {
        player.AddDeltaPosition(static_cast<float>(metres - player.GetTotalDistanceTravelled() +
                                                   place.GetTotalDistanceTravelled()));
        // Setting the value it already has still tells its listeners. The pilot thus answers at
        // once, and the checks that follow need no frame in between, in which the distance would
        // change.
        progress.SetValue(progress.Value());
    };

    Hub::RaceStarted(1000);
    const float power = car.Power;  // of a race that is easy for this car
    EXPECT_GE(power, 0.7f);
    EXPECT_LT(power, 0.97f);
    lead(0);
    Play(1.1);
    // However long he waits, he doesn't drive before the launch.
    EXPECT_FALSE(throttle.Value());
    Hub::RaceLaunch = true;
    Play(0.1);
    EXPECT_TRUE(throttle.Value());
    lead(51);
    // More than his usual power when 51 metres behind, the usual again at 11, and less once he
    // leads by 60.
    EXPECT_EQ(car.Power, 1.25f);
    lead(11);
    EXPECT_EQ(car.Power, power);
    EXPECT_FALSE(throttle.Value());
    lead(-60);
    EXPECT_EQ(car.Power, 0.92f);
    EXPECT_TRUE(throttle.Value());
}

TEST_F(GameTest, OnTheMainRoadTheFirstOneAtTheLineWins) {
    PlayToTheRoad();
    auto& races = Get<Race::RivalFunnel::Interface::IRivalFunnelDataProvider>();
    // The lost race comes first and leaves the ladder as it was; the won one then completes the
    // same race.
    for (const bool wins : {false, true}) {
        Get<GenericParameter<RaceMode>>("RaceMode").SetValue(RaceMode::Rivalry);
        // Set by hand, because this race doesn't go through the regular entry.
        Hub::CachedLevelData = Get<Interfaces::ICurrentLevelProvider>().GetCurrentLevelData();
        World::Find<TrafficBuilder>()->CreateRivalCar().Forget();
        Play(0.5);
        const int race = races.GetRaceFunnelId();
        Get<GenericParameter<bool>>("RaceActive").SetValue(true);
        Hub::RaceStarted(500);
        Hub::RaceLaunched();
        auto& first = *Get<Mechanic::Car::ICarContext>(wins ? "Player" : "Rival").PathFollower;
        // Half of the 500 metres, hence a progress of 0.5. The tolerance covers what the car rolls
        // in the tenth of a second. The second half brings it over the line.
        first.AddDeltaPosition(250);
        Play(0.1);
        const char* progress = wins ? "RaceProgress" : "RivalRaceProgress";
        EXPECT_NEAR(Get<GenericParameter<float>>(progress).Value(), 0.5, 0.03);
        first.AddDeltaPosition(250);
        Play(0.1);
        EXPECT_EQ(Hub::RecentMainScreen, wins ? ScreenType::RaceWinScreen : ScreenType::RaceFailScreen);
        EXPECT_EQ(races.RaceCompleted(race), wins);
        Get<Race::Rival::RivalRaces>().Leave();
        Play(5);
        EXPECT_EQ(Hub::RecentMainScreen, ScreenType::Idle);
    }
}

TEST_F(GameTest, OnTheMainRoadWhoHasRacedBeforeCanGiveUp) {
    PlayToTheRoad();
    auto& races = Get<Race::Rival::RivalRaces>();
    // Counts as having come back from a race once, before the one that is given up.
    races.ReturnToGarage();
    Get<GenericParameter<RaceMode>>("RaceMode").SetValue(RaceMode::Rivalry);
    Get<GameBuilder>().BuildForRace();
    Play(3);
    races.Abandon();
    Play(5);
    EXPECT_EQ(Hub::RecentMainScreen, ScreenType::Idle);
}

TEST_F(GameTest, ARivalsStaminaCanLastLongerInARaceThatGoesWithoutIt) {
    PlayToTheRoad();
    World::Find<TrafficBuilder>()->CreateRivalCar().Forget();
    Play(0.5);
    auto& throttle = Get<GenericParameter<bool>>("RivalThrottleInput");
    auto& stamina = Get<GenericParameter<float>>("RivalStamina");
    // Starts from half, so the stamina has room to fall and to rise, and gives the size of the
    // change in a fifth of a second.
    const auto gauge = [&](RaceMode mode, bool isPressed) {
        Get<GenericParameter<RaceMode>>("RaceMode").SetValue(mode);
        stamina.SetValue(0.5f);
        throttle.SetValue(isPressed);
        Play(0.2);
        return std::abs(stamina.Value() - 0.5f);
    };
    // Dividing by the change without a race mode leaves only the multipliers. At 2 the stamina
    // drains half as fast while he presses, and at 4 it fills four times as fast while he rests.
    World::Find<Race::Rival::RivalStamina>()->SetStaminaFillSpeedMultiplier(2, 4);
    for (const bool isPressed : {true, false}) {
        const float usual = gauge(RaceMode::None, isPressed), other = gauge(RaceMode::Rivalry, isPressed);
        EXPECT_NEAR(other / usual, isPressed ? 0.5f : 4, 0.2f);
    }
}

double LeadOfRival() {
    const auto travelled = [](const char* car) {
        return Get<Mechanic::Car::ICarContext>(car).PathFollower->GetTotalDistanceTravelled();
    };
    return travelled("Rival") - travelled("Player");
}

TEST_F(GameTest, ARivalRaceCanRunOnTheMainRoad) {
    PlayToTheRoad();
    Get<GenericParameter<RaceMode>>("RaceMode").SetValue(RaceMode::Rivalry);
    // Static because the listeners are plain function pointers and can't capture anything.
    static double lead = 0;
    static float distance = 0;
    // Measured just before the start, since the gap changes as soon as the cars move. The rival
    // stands eight metres ahead.
    Hub::PreStartGame.Add(+[] { lead = LeadOfRival(); });
    Hub::RaceStarted.Add(+[](float metres) { distance = metres; });
    Get<GameBuilder>().BuildForRace();
    Play(3);
    EXPECT_TRUE(Hub::IsScreenActive(ScreenType::RaceScreen));
    EXPECT_NEAR(lead, 8, 0.01);
    EXPECT_EQ(distance,
              Get<Race::RivalFunnel::Interface::IRivalFunnelDataProvider>().GetCurrentRaceDistance());
    const auto& throttle = Get<GenericParameter<bool>>("RivalThrottleInput");
    Hub::RaceLaunched();
    Play(0.3);
    EXPECT_FALSE(throttle.Value());  // he needs a moment
    // 1.1 seconds after the launch in all, by which time he has to be driving.
    Play(0.8);
    EXPECT_TRUE(throttle.Value());
    Play(5);
    EXPECT_GT(LeadOfRival(), 20);  // of a player who only rolls
}

TEST_F(GameTest, ARaceAgainstTheClockCanBeBuiltInTheSceneOfRivals) {
    PlayToTheRoad();
    Get<GenericParameter<RaceMode>>("RaceMode").SetValue(RaceMode::TimeAgainst);
    auto& place = Get<GenericParameter<std::string>>("timeRacePlace");
    place.SetValue("");
    Get<GameBuilder>().BuildForRaceMechanics();
    Play(4);
    EXPECT_TRUE(Hub::IsScreenActive(ScreenType::RaceScreenMechanics));
    // The scene is the one of the rivals, but the context of the rival stays without a car.
    EXPECT_FALSE(Get<Mechanic::Car::ICarContext>("Rival").Car);
    EXPECT_EQ(place.Value(), "idle");
}

}  // namespace
