/*
 * Checks how path followers measure and cover distance on a looped road. Loop number, position
 * within the loop and total distance must agree across the road's seam. A plain follower stands
 * still unless it is ticked, while the rival runs by itself from named speed and drift parameters.
 * Game events start, pause and stop them.
 */
#include "core/hub/events/Driving.h"
#include "core/hub/events/GameFlow.h"
#include "core/hub/events/Pause.h"
#include "driving/DrivingTest.h"
#include "driving/path/PathProperties.h"
#include "driving/path/RivalPathFollower.h"

namespace Hub = Managers::EventManager;
using namespace Mechanic::Path;

TEST_F(DrivingTest, ADistanceHoldsAcrossTheSeamOfTheRoad) {
    auto& follower = Make<PathFollower>("Follower");
    follower.Initialize();
    follower.SetLoopId(3);
    follower.SetAbsolutePosition(150);
    // The total is loop times road length plus position: 3 * 2000 + 150 = 6150.
    EXPECT_NEAR(follower.GetTotalDistanceTravelled(), 6150, 0.01);

    follower.SetLoopId(0);
    follower.SetAbsolutePosition(-5);
    // A negative position borrows a loop: -5 in loop 0 becomes loop -1, while the total stays -5.
    EXPECT_EQ(follower.GetLoopId(), -1);
    EXPECT_NEAR(follower.GetTotalDistanceTravelled(), -5, 0.01);
    follower.AddDeltaPosition(5 + Get<Interfaces::IPathSettingsProvider>().GetLength());
    EXPECT_EQ(follower.GetLoopId(), 1);
    EXPECT_NEAR(follower.GetAbsolutePosition(), 0, 0.01);

    follower.ApplyPathProperties({.absolutePosition = 1990, .absolutePositionOffset = 30, .loopId = 1});
    // The offset carries the total past the seam, 2000 + 1990 + 30, but the target distance leaves
    // it out.
    EXPECT_NEAR(follower.GetTotalDistanceTravelled(), 4020, 0.01);
    EXPECT_NEAR(follower.GetTargetDistanceTravelled(), 3990, 0.01);
}

TEST_F(DrivingTest, AFollowerMovesWhenItIsTickedAndRollsOut) {
    auto& follower = Make<PathFollower>("Follower");
    Hub::StartGame();
    const auto secondsOfTicks = [&](double seconds) {
        const double start = follower.GetTotalDistanceTravelled();
        for (int i = 0; i < seconds * 60; i++) Play(1.0 / 60), follower.Tick();
        return follower.GetTotalDistanceTravelled() - start;
    };
    // Frames alone, without Tick, must leave the follower where it is.
    Play(1);
    EXPECT_EQ(follower.GetTotalDistanceTravelled(), 0);
    EXPECT_NEAR(secondsOfTicks(2), 2 * 60 * 0.277, 0.01);
    const glm::vec3 onRoad = follower.Place().Position();
    follower.SetLanePosition(LaneType::Lane3);
    follower.SplineManualUpdate();
    EXPECT_NEAR(glm::dot(follower.Place().Position() - onRoad, follower.Place().Right()), 3.75, 0.01);

    Hub::StopAllCars();
    EXPECT_GT(secondsOfTicks(3.1), 5);
    EXPECT_EQ(secondsOfTicks(1), 0);
    follower.ForceIdleSpeed();
    EXPECT_NEAR(secondsOfTicks(1), 60 * 0.277, 0.01);
}

TEST_F(DrivingTest, ADriftCostsSpeedWhenTheCarIsFast) {
    auto& rival = Make<RivalPathFollower>("Rival");
    auto& context = Get<Mechanic::Car::ICarContext>("Rival");
    context.TargetPathFollower = &Make<PathFollower>("Target");
    context.SpeedTargetPathFollower = &Make<PathFollower>("SpeedTarget");
    Hub::GameStarted = true;
    Hub::StartGame();
    Set("RivalSpeed", 100.0f);
    // The expected cost reaches 0.45 of the speed and does not depend on the drift's side. At 200
    // an angle of 25 costs half of that, 0.225; so does 50 at a target speed of 140, midway
    // between 80 and 200.
    const struct {
        float targetSpeed, angle, share;
    } cases[] = {{80, -60, 1}, {200, 0, 1}, {200, -60, 0.55f}, {200, 25, 0.775f}, {140, 50, 0.775f}};
    for (const auto& [targetSpeed, angle, share] : cases) {
        Set("RivalTargetSpeed", targetSpeed);
        Set("RivalDriftAngle", angle);
        Play(3);
        EXPECT_NEAR(rival.GetSpeedMetersPerSecond(), 27.7f * share, 0.01f) << targetSpeed << ", " << angle;
    }

    Hub::PauseGame();
    const double distance = rival.GetTotalDistanceTravelled();
    Play(1);
    EXPECT_EQ(rival.GetTotalDistanceTravelled(), distance);
    Hub::ResumeGame();
    Hub::StopAllCars();
    Play(2.1);
    EXPECT_EQ(rival.GetSpeedMetersPerSecond(), 0);
}
