#include "driving/DrivingTest.h"
#include "driving/path/PathProperties.h"

using Managers::EventManager;
using Mechanic::Path::PathFollower;

TEST_F(DrivingTest, ADistanceHoldsAcrossTheSeamOfTheRoad) {
    auto& follower = Make<PathFollower>("Follower");
    follower.Initialize();
    follower.SetLoopId(3);
    follower.SetAbsolutePosition(150);
    EXPECT_NEAR(follower.GetTotalDistanceTravelled(), 6150, 0.01);

    follower.SetLoopId(0);
    follower.SetAbsolutePosition(-5);
    EXPECT_EQ(follower.GetLoopId(), -1);
    EXPECT_NEAR(follower.GetTotalDistanceTravelled(), -5, 0.01);
    follower.AddDeltaPosition(5 + Get<Interfaces::IPathSettingsProvider>().GetLength());
    EXPECT_EQ(follower.GetLoopId(), 1);
    EXPECT_NEAR(follower.GetAbsolutePosition(), 0, 0.01);

    follower.ApplyPathProperties({.absolutePosition = 1990, .absolutePositionOffset = 30, .loopId = 1});
    EXPECT_NEAR(follower.GetTotalDistanceTravelled(), 4020, 0.01);
    EXPECT_NEAR(follower.GetTargetDistanceTravelled(), 3990, 0.01);
}

TEST_F(DrivingTest, AFollowerMovesWhenItIsTickedAndRollsOut) {
    auto& follower = Make<PathFollower>("Follower");
    EventManager::StartGame();
    const auto secondsOfTicks = [&](double seconds) {
        const double start = follower.GetTotalDistanceTravelled();
        for (int i = 0; i < seconds * 60; i++) Play(1.0 / 60), follower.Tick();
        return follower.GetTotalDistanceTravelled() - start;
    };
    Play(1);
    EXPECT_EQ(follower.GetTotalDistanceTravelled(), 0);
    EXPECT_NEAR(secondsOfTicks(2), 2 * 60 * 0.277, 0.01);
    const glm::vec3 onRoad = follower.Place().Position();
    follower.SetLanePosition(LaneType::Lane3);
    follower.SplineManualUpdate();
    EXPECT_NEAR(glm::dot(follower.Place().Position() - onRoad, follower.Place().Right()), 3.75, 0.01);

    EventManager::StopAllCars();
    EXPECT_GT(secondsOfTicks(3.1), 5);
    EXPECT_EQ(secondsOfTicks(1), 0);
    follower.ForceIdleSpeed();
    EXPECT_NEAR(secondsOfTicks(1), 60 * 0.277, 0.01);
}
