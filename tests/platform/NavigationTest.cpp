/*
 * Sends an agent through a walled hall and checks its way, speed and stopping place. The fixture
 * builds the ground and the agent afresh for each test and runs a frame before the test begins.
 * Paths are followed as frames pass, whereas Move shifts the agent directly, without a
 * destination.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <glm/geometric.hpp>

#include "platform/app/Frame.h"
#include "platform/drawing/ModelView.h"
#include "platform/navigation/NavigationAgent.h"
#include "platform/navigation/NavigationMesh.h"
#include "platform/objects/World.h"

namespace {
/// A hall of 20 by 20 m. A wall across its middle leaves 3 m open on the right.
struct NavigationTest : testing::Test {
    SceneObject& hall = SceneObject::New("Hall");
    NavigationMesh& ground = hall.AddComponent<NavigationMesh>();
    NavigationAgent& agent = SceneObject::New("Driver").AddComponent<NavigationAgent>();

    NavigationTest() {
        auto model = std::make_shared<ModelAsset>();
        // The floor's upper side lies at y = 0. The wall is centred at x = -1.5 and 17 m wide, so
        // it covers -10 to 7 and leaves 7 to 10 open.
        model->shapes = {{.size = {20, 0.2f, 20}, .at = {0, -0.1f, 0}},
                         {.size = {17, 3, 0.4f}, .at = {-1.5f, 1.5f, 0}}};
        hall.AddComponent<ModelView>().model = model;
        agent.Place().SetPosition({0, 0, -5});
        Frame::Run(0.01);
    }
    ~NavigationTest() override { World::Quit(); }
    glm::vec3 Position() const { return agent.Place().Position(); }
};
}  // namespace

TEST_F(NavigationTest, WalksAroundWallsAndStopsWhereItShall) {
    agent.speed = 2;
    agent.stoppingDistance = 0.5f;
    ASSERT_TRUE(agent.SetDestination({0, 0, 5}));
    // Straight through the wall it would be 10 m. Around its end at x = 7 it is twice the root of
    // 7² + 5², about 17.2 m.
    const float way = agent.RemainingDistance();
    EXPECT_GT(way, 16);
    EXPECT_LT(way, 20);
    Frame::RunFor(3);
    EXPECT_NEAR(glm::length(agent.velocity), 2, 0.01);
    EXPECT_GT(glm::dot(agent.Place().Forward(), glm::normalize(agent.velocity)), 0.99f);
    // At 2 m/s, 3 seconds make 6 m. Speeding up evenly over the first quarter of a second covers
    // 0.25 m instead of 0.5.
    EXPECT_NEAR(way - agent.RemainingDistance(), 6 - 0.25,
                0.1);  // it needed a quarter of a second to get going
    // The limit of 600 frames, or 10 seconds, keeps an agent that never arrives from hanging the
    // test.
    for (int i = 0; i < 600 && agent.RemainingDistance() > agent.stoppingDistance; i++) {
        Frame::Run(1.0 / 60);
        const glm::vec3 at = Position();
        ASSERT_FALSE(at.x < 7 && std::abs(at.z) < 0.2f) << "in the wall";
    }
    EXPECT_NEAR(glm::distance(Position(), {0, 0, 5}), 0.5, 0.1);
    Frame::RunFor(1);
    EXPECT_EQ(agent.velocity, glm::vec3(0));
    EXPECT_NEAR(Position().y, 0, 0.1);
}

TEST_F(NavigationTest, ChangesItsMindAndWakesUpElsewhere) {
    ASSERT_TRUE(agent.SetDestination({0, 0, -9}));
    Frame::RunFor(0.5);
    // Stopping keeps the destination, which is why the agent sets off again below without a new
    // one.
    agent.isStopped = true;
    Frame::RunFor(1);
    const glm::vec3 stop = Position();
    Frame::RunFor(1);
    EXPECT_EQ(Position(), stop);
    agent.isStopped = false;
    agent.Place().JumpTo({0, 0, 8});  // behind the wall: it finds its way from there
    Frame::RunFor(1);
    EXPECT_GT(Position().x, 1);
    agent.ClearPath();
    EXPECT_EQ(agent.RemainingDistance(), 0);
    Frame::RunFor(1);
    EXPECT_EQ(agent.velocity, glm::vec3(0));

    EXPECT_FALSE(agent.SetDestination({500, 0, 0}));
    // Destroy takes effect with the next frame. With the ground gone, even a point that lay inside
    // the hall is refused.
    World::Destroy(&hall);
    Frame::Run(0.01);
    EXPECT_FALSE(agent.SetDestination({0, 0, 0}));
}

TEST_F(NavigationTest, AStepEndsAtAWall) {
    // Unhindered, the steps would add up to 2 m in x and 10 m in z. The wall takes away the z part
    // and lets x go on.
    for (int i = 0; i < 100; i++) agent.Move({0.02f, 0, 0.1f});
    EXPECT_NEAR(Position().x, 2, 0.1);  // along it
    EXPECT_NEAR(Position().z, -0.6, 0.15);
}
