#include "GameTest.h"
#include "core/hub/RaceEventManager.h"
#include "core/hub/events/Worlds.h"
#include "core/interfaces/ILevelSettingsProvider.h"
#include "core/parameters/GenericParameter.h"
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
        Container::Root().Find<GenericParameter<RaceMode>>("RaceMode")->SetValue(RaceMode::Rivalry);
        Managers::EventManager::BuildRace();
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
    EXPECT_GT(widest, 2);
    EXPECT_GT(fastest, 0.7f * topSpeed);
}

TEST_F(OpponentTest, TheRaceStaysClose) {
    auto* player = World::Find<PlayerActor>();
    const auto* bumper = rival->Object().GetComponentInChildren<CarCollisionBase>();
    Play(0.5);
    struct Case {
        float ahead;  // metres
        bool pushesThrough;
    };
    float slower = 1000;
    for (const Case& place : {Case{-50, true}, {-30, true}, {-10, false}, {60, false}}) {
        rival->Place().JumpTo({3.5f, 0, player->Place().Position().z + place.ahead});
        Play(0.05);
        EXPECT_LT(rival->GetTopSpeedLimit(), slower) << place.ahead;
        EXPECT_EQ(bumper->DontCrash, place.pushesThrough) << place.ahead;
        slower = rival->GetTopSpeedLimit();
    }
}

}  // namespace
