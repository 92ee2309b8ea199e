#include "GameTest.h"
#include "core/hub/events/Races.h"
#include "platform/assets/Template.h"

namespace EventManager = Managers::EventManager;

namespace {

int launches = 0;
void Launched() { launches++; }

TEST_F(GameTest, ARaceIsCountedDownOnceHoweverOftenItIsAskedFor) {
    PlayToTheRoad();
    EventManager::RaceLaunched.Add(Launched);
    SceneObject& counter = Copy(Assets::Load<Template>("screens/Countdown")->Root(), &Find("Idle/Panel"));
    EventManager::RaceStarted(400);
    Play(2);
    EventManager::RaceStarted(400);
    Play(4.05);
    EXPECT_EQ(launches, 0);
    Play(0.1);
    EXPECT_EQ(launches, 1);
    Play(3);
    EXPECT_EQ(launches, 1);
    EXPECT_FALSE(counter.Find("Area")->IsActive());
    EventManager::RaceLaunched.Remove(Launched);
}

}  // namespace
