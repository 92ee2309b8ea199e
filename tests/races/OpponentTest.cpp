/*
 * Puts the player in a race against a computer-driven rival and checks how that rival drives,
 * keeps the race close and gives way on contact. The fixture plays to the road, builds the race
 * and keeps the rival's car controller, which the tests then move or command directly. Most
 * measurements are taken over short stretches of play, because positions and limits change as
 * frames run.
 */
#include "GameTest.h"
#include "core/hub/AttributesTriggerManager.h"
#include "core/hub/RaceEventManager.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
#include "core/vocabulary/Items.h"
#include "core/vocabulary/Races.h"
#include "platform/injection/Container.h"
#include "races/rival/car/CarController.h"
#include "races/rival/collisions/CarCollisionBase.h"
#include "races/rival/opponent/AIDriver.h"
#include "races/rival/opponent/PlayerActor.h"

using RaceHub = RaceMechanics::Scripts::Managers::EventManager;
using RaceMechanics::Scripts::Car::CarCollisionBase;
using RaceMechanics::Scripts::Car::CarController;
using RaceMechanics::Scripts::Car::Actors::AIDriver;
using RaceMechanics::Scripts::Car::Actors::PlayerActor;

namespace {

/// In a race against a rival.
struct OpponentTest : GameTest {
    OpponentTest() {
        PlayToTheRoad();
        // The mode has to be set before the race is built.
        Container::Root().Find<GenericParameter<RaceMode>>("RaceMode")->SetValue(RaceMode::Rivalry);
        Managers::EventManager::BuildRace();
        // Waits up to ten seconds for the start, in steps of 0.1.
        for (int i = 0; !RaceHub::RaceStartedBool && i < 100; i++) Play(0.1);
        rival = World::Find<AIDriver>()->GetComponent<CarController>();
    }
    glm::vec3 Place() const { return rival->Place().Position(); }

    Ref<CarController> rival;
};

TEST_F(OpponentTest, ARivalDrivesAndChangesLanes) {
    const float lane = Place().x;
    const float topSpeed = Container::Root().Find<Interfaces::ILevelSettingsProvider>()->GetTopSpeedLimit();
    float widest = 0, fastest = 0;
    for (int i = 0; i < 100; i++) {
        Play(0.1);
        widest = std::max(widest, std::abs(Place().x - lane));
        fastest = std::max(fastest, rival->GetForwardSpeed());
    }
    // Neighbouring lanes lie a little over 2 apart, so this much sideways means a change of lane,
    // not a wobble.
    EXPECT_GT(widest, 2);
    EXPECT_GT(fastest, 0.6f * topSpeed);
}

TEST_F(OpponentTest, TheRaceStaysClose) {
    auto* player = World::Find<PlayerActor>();
    const auto* bumper = rival->Object().GetComponentInChildren<CarCollisionBase>();
    Play(0.5);
    struct Case {
        float ahead;  // metres
        bool pushesThrough;
    };
    // Higher than the first limit, so that the first case passes; after that each limit must be
    // below the one before.
    float slower = 1000;
    // From 50 metres behind to 60 ahead the rival's limit falls step by step. He pushes through
    // from 30 metres behind or more, but no longer at 10.
    for (const Case& place : {Case{-50, true}, {-30, true}, {-10, false}, {60, false}}) {
        // The player drives on between the cases, so his place is read anew each time.
        rival->Place().JumpTo({3.5f, 0, player->Place().Position().z + place.ahead});
        Play(0.05);
        EXPECT_LT(rival->GetTopSpeedLimit(), slower) << place.ahead;
        EXPECT_EQ(bumper->DontCrash, place.pushesThrough) << place.ahead;
        slower = rival->GetTopSpeedLimit();
    }
}

// Also two that have crashed, the one while it changed lanes: it goes one way aside, and doesn't jump.
TEST_F(OpponentTest, CarsThatTouchPushEachOtherApart) {
    auto* player = World::Find<PlayerActor>()->GetComponent<CarController>();
    for (const bool crashed : {false, true}) {
        Play(2);
        const glm::vec3 beside = player->Place().Position() + glm::vec3(1, 0, 0);
        rival->Place().JumpTo(beside);
        // He stands 1 to the right of the player and is sent to the left edge, so his way leads
        // through the player's car.
        rival->MoveHorizontal(-3.5f, {});
        if (crashed)
            for (CarController* car : {player, rival.Get()}) car->ObstacleCrash(car->Place().Position());
        float apart = 0, widest = 0;
        // Within 45 frames, or 0.75 seconds, two things count: the gap after 16 frames, which must
        // have grown from 1 to over 1.7, and the largest sideways step in a single frame, which
        // shows a jump.
        for (int frame = 0; frame < 45; frame++) {
            const float x = Place().x;
            Play(1.0 / 60);
            widest = std::max(widest, std::abs(Place().x - x));
            if (frame == 15) apart = std::abs(Place().x - player->Place().Position().x);
        }
        EXPECT_GT(apart, 1.7f) << crashed;
        EXPECT_LT(widest, 0.5f) << crashed;
    }
}

// His driver waits for its end, and until then turns the wheel.
TEST_F(OpponentTest, WhileThePlayerIsPushedTheRivalChangesLanes) {
    auto* player = World::Find<PlayerActor>()->GetComponent<CarController>();
    // Without traffic, nothing else can hold up the change of lane.
    Find("Traffic/Rivals").SetActive(false);
    Play(0.5);
    // 30 metres ahead, so that the two cars don't touch.
    rival->Place().JumpTo(player->Place().Position() + glm::vec3(0, 0, 30));
    player->HittingRacer = true;
    bool hasArrived = false;
    // The callback writes to a local variable, which lives until the end of the test.
    rival->MoveHorizontal(-3.5f, [&] { hasArrived = true; });
    Play(1);
    EXPECT_TRUE(hasArrived);
}

TEST_F(OpponentTest, WhatTheDriverWearsForSpeedHelpsHere) {
    auto* player = World::Find<PlayerActor>()->GetComponent<CarController>();
    const float before = player->GetTopSpeedLimit();
    InventorySystem::AttributesTriggerManager::OnAttributeTriggered(
        {InventorySystem::StaticAttributeType::TopSpeedBoost, 5});
    // The limit must be higher at once: no frame is played after the trigger.
    EXPECT_GT(player->GetTopSpeedLimit(), before);
}

}  // namespace
