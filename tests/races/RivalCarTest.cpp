/*
 * Drives the player's own car in a race against a rival, with a finger that moves in shares of the
 * screen. Begin() builds a race and finds the player's car in it; it can be called again for a
 * further race, after which the old car must not be used. The tests measure lanes, drift, braking
 * and crashes by the car's position and speed, and check that nothing of one race is left over in
 * the next.
 */
#include <cmath>

#include "GameTest.h"
#include "core/hub/RaceEventManager.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Races.h"
#include "driving/ICarContext.h"
#include "platform/app/Frame.h"
#include "platform/injection/Container.h"
#include "platform/input/Input.h"
#include "races/rival/car/CarController.h"
#include "races/rival/car/CarPartReferenceHolder.h"
#include "races/rival/opponent/AIDriver.h"
#include "races/rival/road/Road.h"

namespace Hub = Managers::EventManager;
using RaceHub = RaceMechanics::Scripts::Managers::EventManager;
using RaceMechanics::Scripts::Car::CarController;
using RaceMechanics::Scripts::Car::CarPartReferenceHolder;
using RaceMechanics::Scripts::Car::Actors::AIDriver;
using RaceMechanics::Scripts::Roads::Road;

namespace {

/// In a race against a rival without traffic, with a finger on the middle of the screen.
struct RivalCarTest : GameTest {
    RivalCarTest() {
        PlayToTheRoad();
        Begin();
    }
    void Begin() {
        Container::Root().Find<GenericParameter<RaceMode>>("RaceMode")->SetValue(RaceMode::Rivalry);
        // The flag is static and may still be set from the race before, which would end the wait
        // below at once.
        RaceHub::RaceStartedBool = false;
        Hub::BuildRace();
        for (int i = 0; !RaceHub::RaceStartedBool && i < 100; i++) Play(0.1);
        // ASSERT_TRUE returns from its function and so needs one that returns void; that is why
        // this isn't in the constructor. A failure leaves Begin(), but the test itself goes on.
        ASSERT_TRUE(RaceHub::RaceStartedBool);
        Find("Traffic/Rivals").SetActive(false);
        // Cleared first, so that a car of the previous race can't pass the check below.
        car = nullptr;
        for (auto* one : World::FindAll<CarController>())
            if (one->IsPlayer) car = one;
        ASSERT_TRUE(car);
    }
    static void Finger(TouchPhase phase, float x = 0.5f) {
        // Here x is a share of the width, from 0 at the left to 1; the height stays the same.
        Input::TouchChanged(1, phase, Input::ScreenSize() * glm::vec2(x, 0.3f));
    }
    /// Moves the finger there within 0.15 seconds.
    void Swipe(float from, float to) {
        for (int step = 1; step <= 9; step++) {
            // The first step already leaves the starting point, and the ninth lands exactly on the
            // target.
            Finger(TouchPhase::Moved, std::lerp(from, to, static_cast<float>(step) / 9));
            Play(1.0 / 60);
        }
    }
    float X() const { return car->Place().Position().x; }
    float Z() const { return car->Place().Position().z; }

    Ref<CarController> car;
};

TEST_F(RivalCarTest, TheThumbChangesLanesAndTheCarComesBackStraight) {
    World::Find<AIDriver>()->Object().SetActive(false);  // nobody is in its way
    Finger(TouchPhase::Began);
    Play(3);
    EXPECT_NEAR(X(), -1.2f, 0.01f);
    Finger(TouchPhase::Moved, 0.52f);
    Frame::RunFor(2.0 / 60);
    EXPECT_GT(X(), -1.15f);  // it answers within two frames
    // Together with the small move above, the finger has gone from 0.5 to 0.65.
    Swipe(0.52f, 0.65f);
    Play(0.15);
    EXPECT_GT(car->GetDriftAngle(), 5);  // into the turn
    Play(0.25);
    EXPECT_NEAR(X(), 1.2f, 0.2f);  // 15 % of the screen is a lane
    Play(1.5);
    EXPECT_NEAR(car->GetDriftAngle(), 0, 1);

    Swipe(0.65f, 0.54f);  // not quite a lane
    Play(1.5);
    // The way back is 11 % of the screen, about 1.8 of the 2.4 between these lanes. That leaves
    // the car near -0.6, closer to the left lane, where it settles.
    EXPECT_NEAR(X(), -1.2f, 0.1f);
    // 49 % is more than three lanes, yet the car stops at the edge.
    Swipe(0.54f, 0.05f);
    Play(1);
    EXPECT_NEAR(X(), -3.5f, 0.02f);  // the outermost one
}

TEST_F(RivalCarTest, ItBrakesAsFastAtAnyFrameRate) {
    const auto& levels = *Container::Root().Find<Interfaces::ILevelSettingsProvider>();
    for (const int frames : {30, 60, 120}) {
        // Each frame rate starts from the same place and gets twelve seconds to reach top speed.
        car->Place().JumpTo({-1.2f, 0, 0});
        Finger(TouchPhase::Began);
        Play(12);
        ASSERT_NEAR(car->GetForwardSpeed(), levels.GetTopSpeedLimit(), 0.1f);
        Finger(TouchPhase::Ended);
        Frame::Run(1.0 / frames);  // in which the throttle is let go
        double seconds = 0;
        // The limit of 20 seconds ends the loop if the car never slows down.
        for (; car->GetForwardSpeed() > levels.GetIdleSpeed() && seconds < 20; seconds += 1.0 / frames)
            Frame::Run(1.0 / frames);
        // The tolerance is about two frames: 0.07 seconds at 30 frames per second, but 0.0175 at
        // 120.
        EXPECT_NEAR(seconds, levels.GetBrakeTime(), 2.1 / frames) << frames;
    }
}

TEST_F(RivalCarTest, ACrashCostsAMomentAndTheThumbStillHolds) {
    Finger(TouchPhase::Began);
    Play(4);
    const float place = Z();
    car->ObstacleCrash(car->Place().Position());
    car->ObstacleCrash(car->Place().Position());  // at once again: the same crash
    // 1.4 seconds after the hit the car still stands, and at 1.6 it is free again; the second hit
    // hasn't made that longer.
    Play(1.4);
    EXPECT_TRUE(car->IsCrashed && RaceHub::IsPlayerCrashed);
    EXPECT_FLOAT_EQ(Z(), place);
    Play(0.2);
    EXPECT_FALSE(car->IsCrashed || RaceHub::IsPlayerCrashed);
    // The car comes back about 20 behind the place of the crash.
    EXPECT_NEAR(Z(), place - 20, 3);
    Play(1);
    // The finger was never lifted, so the car speeds up again without a new touch.
    EXPECT_GT(car->GetForwardSpeed(),
              Container::Root().Find<Interfaces::ILevelSettingsProvider>()->GetIdleSpeed() + 10);
}

TEST_F(RivalCarTest, EachRaceHasItsOwnRoadAndCars) {
    // Checks the extent of the road and that there are two cars, and returns the number of road
    // pieces for comparing the races.
    const auto look = [&] {
        std::vector<float> places;
        for (const Road* road : World::FindAll<Road>()) places.push_back(road->Place().Position().z);
        std::ranges::sort(places);
        EXPECT_EQ(places.front(), -210);
        EXPECT_GE(places.back(), 1680);
        EXPECT_EQ(World::FindAll<CarPartReferenceHolder>().size(), 2);
        EXPECT_EQ(World::FindAll<CarController>().size(), 2);
        return places.size();
    };
    const size_t pieces = look();
    auto& stamina = *Container::Root().Find<GenericParameter<float>>("StaminaValue");
    // Set to something other than zero, so that the zero below shows a reset.
    stamina.SetValue(0.5f);
    Hub::StartIdleWithNewCar();
    EXPECT_EQ(stamina.Value(), 0);
    Play(3);
    EXPECT_TRUE(World::FindAll<CarController>().empty());
    // The container outlives the race, so its context must let go of the rival's car.
    EXPECT_FALSE(Container::Root().Find<Mechanic::Car::ICarContext>("Rival")->Car);
    // The second pass doesn't go through the idle game, so cars left behind would make more than
    // two.
    for (int race = 0; race < 2; race++) {  // the second right out of the first
        Begin();
        EXPECT_EQ(look(), pieces);
    }
    Finger(TouchPhase::Began);
    Play(3);
    // Begin() has found the new car, and it must answer the finger as the first one did.
    EXPECT_GT(Z(), 50);
}

}  // namespace
