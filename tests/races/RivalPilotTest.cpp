#include "GameTest.h"
#include "core/hub/events/Races.h"
#include "core/parameters/GenericParameter.h"
#include "driving/ICarContext.h"
#include "driving/ICarParameterProvider.h"
#include "driving/path/PathFollower.h"
#include "startup/world/TrafficBuilder.h"

namespace Hub = Managers::EventManager;

namespace {

// On the main road, where the settings don't send him.
TEST_F(GameTest, ARivalHurriesAfterThePlayerAndThenLetsHimGo) {
    PlayToTheRoad();
    auto& throttle = Get<GenericParameter<bool>>("RivalThrottleInput");
    auto& progress = Get<GenericParameter<float>>("RivalRaceProgress");
    Mechanic::Path::PathFollower& player = *Get<Mechanic::Car::ICarContext>("Player").PathFollower;
    World::Find<TrafficBuilder>()->CreateRivalCar().Forget();
    Play(0.5);
    auto& place = *Get<Mechanic::Car::ICarContext>("Rival").PathFollower;
    auto& car = *place.GetComponent<Mechanic::Car::ICarParameterProvider>();
    const auto lead = [&](double metres) {
        player.AddDeltaPosition(static_cast<float>(metres - player.GetTotalDistanceTravelled() +
                                                   place.GetTotalDistanceTravelled()));
        progress.SetValue(progress.Value());
    };

    Hub::RaceStarted(1000);
    const float power = car.Power;  // of a race that is easy for this car
    EXPECT_GE(power, 0.7f);
    EXPECT_LT(power, 0.97f);
    lead(0);
    Play(1.1);
    EXPECT_FALSE(throttle.Value());
    Hub::RaceLaunch = true;
    Play(0.1);
    EXPECT_TRUE(throttle.Value());
    lead(51);
    EXPECT_EQ(car.Power, 1.25f);
    lead(11);
    EXPECT_EQ(car.Power, power);
    EXPECT_FALSE(throttle.Value());
    lead(-60);
    EXPECT_EQ(car.Power, 0.92f);
    EXPECT_TRUE(throttle.Value());
}

}  // namespace
